import { isTextField } from './focusable.ts'

/** Presses that follow each other more slowly are meant, each for what it hits. */
const DOUBLE_PRESS_MS = 300

const CONTROLS = 'button, a, summary, label, input, select, textarea, [contenteditable="true"]'

/**
 * A press counts only for the control on which it began. What it does may put another one under the pointer or
 * the focus: the second click of a double click, or a key that is still held, must not press that, too.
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
}

function controlAt({ target }: Event): Element | null {
  return target instanceof Element ? target.closest(CONTROLS) : null
}

/** Nobody else hears of it, and nothing comes of it. */
export function drop(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}
