import { act, renderHook } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { jsonToFieldRows } from '../../model/bodyFields.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { useBodyEditing } from './useBodyEditing.ts'

const REQUEST = { type: 'request' } as const

it.each([
  ['an object', { data: { id: 1 } }, ['data', '.id', '']],
  ['a list', [{ id: 1 }], ['[]', '.id', '.']],
  ['a list of lists', [[{ id: 1 }]], ['[]', '.[]', '..id', '..']],
  ['nothing', {}, ['']],
])('adds the last field of %s at its own level', (_, sample, rows) => {
  const { result } = renderHook(() => {
    const requestBodyFields = jsonToFieldRows(sample, 'body')
    const [form, change] = useState(() => aDocumentForm({ requestBodyFields }))
    return useBodyEditing(REQUEST, form.requestBodyFields, change)
  })
  act(() => result.current.addLastField())
  expect(result.current.fields.map(({ depth, name }) => '.'.repeat(depth) + name)).toEqual(rows)
})
