import { type RefObject, useEffect, useRef, useState } from 'react'
import { isTextField, listFocusable } from '../keyboard/focusable.ts'
import { holdFocusPlace } from '../keyboard/focusPlace.ts'
import { isTypingOutside } from '../keyboard/focusRegion.ts'
import { consumeKey, useKeyLayer } from './keyLayers.ts'

/** A control, or the trapping element itself. */
export type InitialFocus = RefObject<HTMLElement | null> | 'panel'

interface FocusTrapOptions {
  readonly isActive: boolean
  readonly onEscape: () => void
  /**
   * What gets the focus on opening; else the first field, button or link. It goes to no button while
   * somebody types elsewhere.
   */
  readonly initialFocus?: InitialFocus
}

/** Earlier, nobody has read what has come up: the key was meant for something else. */
const READING_MS = 300
/** Whoever types a word has not seen it at all, and ends the word with Enter. */
const TYPING_MS = 1500

/**
 * Makes an element modal for the keyboard: the focus moves into it, stays there, and goes back to
 * where it was, or beside that, as soon as the element is no longer active.
 */
export function useFocusTrap(
  ref: RefObject<HTMLElement | null>,
  { isActive, onEscape, initialFocus }: FocusTrapOptions,
): void {
  const lastInside = useRef<HTMLElement | null>(null)
  const interrupts = useInterrupts(isActive)
  const openedAt = useRef(0)
  const typedAt = useRef(-TYPING_MS)
  const isUnread = useRef(false)

  useEffect(() => {
    const element = ref.current
    if (!isActive || !element) return
    openedAt.current = performance.now()
    const before = holdFocusPlace()
    const frame = requestAnimationFrame(() => {
      if (element.contains(document.activeElement)) return
      const wanted =
        initialFocus === 'panel'
          ? []
          : [lastInside.current, initialFocus?.current, listFocusable(element)[0]]
      const target = wanted.find(
        (control) =>
          control?.isConnected &&
          !control.matches(':disabled') &&
          (!interrupts || isTextField(control)),
      )
      ;(target ?? element).focus({ preventScroll: true })
    })
    return () => {
      cancelAnimationFrame(frame)
      const now = focusedElement()
      if (!now || element.contains(now)) {
        lastInside.current = now
        before?.giveBack()
      }
      before?.forget()
    }
  }, [ref, isActive, initialFocus, interrupts])

  useKeyLayer(ref, isActive, (event) => {
    const isOnAnswer = document.activeElement?.matches('[type="submit"]') ?? false
    if (isOnAnswer && isTyping(event)) typedAt.current = event.timeStamp
    if (event.key === 'Escape') {
      consumeKey(event)
      onEscape()
    } else if (event.key === 'Tab' && ref.current) {
      keepFocusInside(ref.current, event)
    } else if (event.key === 'Enter' || event.key === ' ') {
      // However long it is held, a key counts as of when it went down.
      if (!event.repeat) {
        isUnread.current =
          event.timeStamp - openedAt.current < READING_MS ||
          (isOnAnswer && event.timeStamp - typedAt.current < TYPING_MS)
      }
      if (isUnread.current && !isTextField(document.activeElement)) consumeKey(event)
    }
  })
}

/** Shift+Space changes to Korean letters. */
function isTyping({ key, shiftKey, ctrlKey, metaKey }: KeyboardEvent): boolean {
  return key.length === 1 && (key !== ' ' || shiftKey) && !ctrlKey && !metaKey
}

/** Whether it has opened while somebody was typing elsewhere, whose next key must not press a button in it. */
function useInterrupts(isActive: boolean): boolean {
  const [opening, setOpening] = useState({ isActive: false, interrupts: false })
  // Asked while drawing: with this very change the field may go, or get the caret back from another dialog.
  if (opening.isActive !== isActive) {
    setOpening({ isActive, interrupts: isActive && isTypingOutside(null) })
  }
  return opening.interrupts
}

function keepFocusInside(container: HTMLElement, event: KeyboardEvent): void {
  const focusable = listFocusable(container)
  const first = focusable[0]
  const last = focusable.at(-1)
  const focused = document.activeElement
  if (!first || !last) {
    consumeKey(event)
    container.focus()
  } else if (event.shiftKey && (focused === first || focused === container)) {
    consumeKey(event)
    last.focus()
  } else if (!container.contains(focused) || (!event.shiftKey && focused === last)) {
    consumeKey(event)
    first.focus()
  }
}

function focusedElement(): HTMLElement | null {
  const element = document.activeElement
  return element instanceof HTMLElement && element !== document.body ? element : null
}
