import { isTextField } from './focusable.ts'

/** Presses that follow each other more slowly are meant, each for what it hits. */
const DOUBLE_PRESS_MS = 300

const CONTROLS = 'button, a, summary, label, input, select, textarea, [contenteditable="true"]'

/** No undo goes from one of these into another text, or back. Code editors have the last one. */
const OWN_UNDO = '[role$="dialog"], form, [type="search"], aside input, .cm-search'

/**
 * A press counts only for the control on which it began. What it does may put another one under the pointer or
 * the focus: the second click of a double click, or a key that is still held, must not press that, too. Nor does
 * an undo rewrite what nobody is looking at.
 */
export function installPressGuard(): void {
  let pressed: Element | null = null
  let pressedAt = Number.NEGATIVE_INFINITY
  let isStray = false
  let keyedOn: Element | null = null

  window.addEventListener(
    'mousedown',
    (event) => {
      const control = controlAt(event)
      const isSecond = event.detail > 1 && event.timeStamp - pressedAt < DOUBLE_PRESS_MS
      pressedAt = event.timeStamp
      // In a text it chooses a word.
      isStray = isSecond && control !== pressed && !isTextField(control)
      if (isStray) drop(event)
      else pressed = control
    },
    true,
  )
  window.addEventListener(
    'click',
    (event) => {
      // Keys and scripts click without a press of the mouse.
      if (isStray && event.detail > 0) drop(event)
    },
    true,
  )
  window.addEventListener(
    'keydown',
    (event) => {
      if (event.key !== 'Enter' && event.key !== ' ') return
      const control = controlAt(event)
      if (!event.repeat) keyedOn = control
      else if (control !== keyedOn) drop(event)
    },
    true,
  )
  window.addEventListener(
    'beforeinput',
    (event) => {
      if (event.inputType.startsWith('history')) keepUndoInPlace(event)
    },
    true,
  )
}

/** The browser takes back the latest edit of the whole page, and tells only the field where that was. */
function keepUndoInPlace(event: InputEvent): void {
  const field = event.target
  const focused = document.activeElement
  if (!(field instanceof HTMLElement) || !focused) return
  const place = focused.closest(OWN_UNDO)
  const isShown = field.checkVisibility?.() ?? true
  const isBeside = isTextField(focused) && field.closest(OWN_UNDO) !== place
  // Dropped, it can still be taken back from where it was written.
  if (place && !place.contains(field)) drop(event)
  else if (!isShown || isBeside) passOver(event, field)
}

/** Leaves the text as it is, and the next undo to what was written before. */
function passOver(event: InputEvent, field: HTMLElement): void {
  // An editor would do it by itself.
  event.stopImmediatePropagation()
  field.inert = true
  setTimeout(() => {
    field.inert = false
  })
}

function controlAt({ target }: Event): Element | null {
  return target instanceof Element ? target.closest(CONTROLS) : null
}

function drop(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}
