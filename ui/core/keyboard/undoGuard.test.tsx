import { beforeAll, expect, it, vi } from 'vitest'
import { installUndoGuard } from './undoGuard.ts'

beforeAll(() => {
  installUndoGuard()
  document.execCommand = () => false
})

it.each([
  ['#name', '#memo', false],
  ['#search', '#memo', false],
  ['#row', '#memo', false],
  ['#name', '#hidden', false],
  ['#name', '#name', true],
  ['#memo', '#url', true],
  ['#memo', '#search', false],
  ['#memo', '#hidden', false],
])('an undo from %s to %s is heard there, and done: %s', (from, to, isDone) => {
  document.body.innerHTML = `<input id="memo" /><input id="url" /><input id="hidden" />
    <input id="search" type="search" /><aside><input id="row" /></aside>
    <div role="dialog"><input id="name" /></div>`
  document.querySelector<HTMLElement>(from)?.focus()
  const field = document.querySelector(to) as HTMLElement
  field.checkVisibility = () => to !== '#hidden'
  const hear = vi.fn()
  field.addEventListener('beforeinput', hear)
  const undo = new InputEvent('beforeinput', {
    bubbles: true,
    cancelable: true,
    inputType: 'historyUndo',
  })
  expect(field.dispatchEvent(undo)).toBe(isDone)
  expect(hear.mock.calls.length > 0).toBe(isDone)
})
