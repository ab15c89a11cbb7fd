import { beforeAll, expect, it, vi } from 'vitest'
import { installUndoGuard } from './undoGuard.ts'

beforeAll(installUndoGuard)

it.each([
  ['#name', '#memo', false, false],
  ['#search', '#memo', false, false],
  ['#row', '#memo', false, false],
  ['#name', '#hidden', false, false],
  ['#name', '#name', true, true],
  ['#memo', '#url', true, true],
  // The browser passes over them; an editor there would not.
  ['#memo', '#search', false, true],
  ['#memo', '#hidden', false, true],
])('an undo from %s to %s is heard there: %s, and done: %s', (from, to, isHeard, isDone) => {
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
  expect(hear.mock.calls.length > 0).toBe(isHeard)
})
