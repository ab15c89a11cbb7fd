import type { KeyboardEvent } from 'react'
import { isComposing } from '../../core/keyboard/isComposing.ts'
import { focusFirstOf } from '../../core/keyboard/listKeys.ts'

/** All in the rows of a table that takes the focus. Handles are for the pointer. */
export const ROW_CONTROLS =
  '[data-row-id] :is(input, select, textarea, button):not([draggable="true"])'

/** The row, marked by `data-row-id`, that holds the element. */
export function rowOf(target: EventTarget | null): HTMLElement | null {
  return target instanceof Element ? target.closest<HTMLElement>('[data-row-id]') : null
}

/**
 * For a table that is one stop for the Tab key, however many rows it has: all other controls have a
 * `tabIndex` of -1, so the way through a row is led here. At its ends the browser leaves the table.
 */
export function tabThroughRow(event: KeyboardEvent<HTMLElement>): void {
  const { key, target, shiftKey, altKey, ctrlKey, metaKey } = event
  if (key !== 'Tab' || altKey || ctrlKey || metaKey || isComposing(event)) return
  const controls = [...(rowOf(target)?.querySelectorAll<HTMLElement>(ROW_CONTROLS) ?? [])]
  const place = controls.indexOf(target as HTMLElement)
  const next = focusFirstOf(
    shiftKey ? controls.slice(0, Math.max(place, 0)).toReversed() : controls.slice(place + 1),
  )
  if (next) {
    event.preventDefault()
    // A cell with keys of its own holds a name, which is typed anew; a longer text is not.
    const isName = next instanceof HTMLTextAreaElement && next.dataset.keyboardRow !== undefined
    if (next instanceof HTMLInputElement || isName) next.select()
  } else {
    // The browser goes on from here, and later comes back to it, not to the button that deletes.
    focusFirstOf(controls.filter((control) => !control.matches('button')))
  }
}
