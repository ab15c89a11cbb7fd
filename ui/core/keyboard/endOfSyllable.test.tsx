import { fireEvent } from '@testing-library/react'
import { expect, it } from 'vitest'
import { endOfSyllable, noteSyllables } from './endOfSyllable.ts'

it('waits for no syllable outside of the area, nor for one whose field was taken away', async () => {
  noteSyllables()
  document.body.innerHTML = '<input><main><input></main>'
  const compose = (selector: string) => {
    const field = document.querySelector<HTMLInputElement>(selector)
    field?.focus()
    if (field) fireEvent.compositionStart(field)
    return field
  }
  compose('input')
  await endOfSyllable('main')

  const field = compose('main input')
  const end = endOfSyllable('main')
  expect(await Promise.race([end, 'still composing'])).toBe('still composing')
  field?.remove()
  await end
})
