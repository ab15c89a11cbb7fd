import { act, cleanup, waitFor } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { aNavigation } from '../testing/aNavigation.tsx'
import { aRecord, PATHS, shownName, typeName } from '../testing/aPage.ts'
import { refresh } from './refresh.ts'

afterEach(cleanup)

it("shows a colleague's save once the edits that kept it out are taken back", async () => {
  const read = `GET ${PATHS.document}`
  const { backend, open, page } = await aNavigation({ [read]: aRecord('document', 'stored') })
  await open({ kind: 'document', id: 1 })
  act(() => typeName(page, 'mine'))
  backend.answers[read] = aRecord('document', 'theirs')
  await act(() => refresh(page))
  expect(shownName(page)).toBe('mine')

  act(() => typeName(page, 'stored'))
  await waitFor(() => expect(shownName(page)).toBe('theirs'))
})
