import { useLayoutEffect, useRef } from 'react'
import { flushSync } from 'react-dom'
import { earlySyllable } from '../keyboard/earlySyllable.ts'
import { takesText } from '../keyboard/focusable.ts'
import { focusRegion } from '../keyboard/focusRegion.ts'
import './TypeAhead.css'

/**
 * Stands in for an editor whose script is still loading: while the region around both has the focus,
 * it takes what is typed, and passes it on when the editor gets the focus. It is a real field, since
 * Korean is composed nowhere else.
 */
export function TypeAhead({ label }: { readonly label: string }) {
  const field = useRef<HTMLTextAreaElement>(null)
  useLayoutEffect(() => {
    const standIn = field.current
    const region = standIn?.parentElement
    if (!region) return
    const takeFocus = () => standIn.focus({ preventScroll: true })
    if (document.activeElement === region) takeFocus()
    region.addEventListener('focus', takeFocus)
    return () => {
      region.removeEventListener('focus', takeFocus)
      if (document.activeElement !== standIn) return
      focusRegion(region)
      if (standIn.value) passOn(standIn.value, region)
    }
  }, [])
  return (
    <textarea
      ref={field}
      className="app-type-ahead"
      tabIndex={-1}
      aria-label={label}
      {...earlySyllable}
      // Whole files would take minutes to be typed.
      onPaste={(event) => event.preventDefault()}
    />
  )
}

function passOn(text: string, region: HTMLElement): void {
  const handleLeaving = ({ relatedTarget }: FocusEvent) => {
    const isInside = relatedTarget instanceof HTMLElement && region.contains(relatedTarget)
    // On the button that loads the editor again, the text still waits for it.
    if (isInside && !takesText(relatedTarget)) return
    region.removeEventListener('blur', handleLeaving)
    if (isInside) void typeText(text, relatedTarget)
  }
  region.addEventListener('blur', handleLeaving)
}

/** Key by key, since editors complete brackets, and read each change only after it. */
async function typeText(text: string, field: HTMLElement): Promise<void> {
  for (const character of text) {
    await null
    // What is still to be drawn of the last key would undo the next one before the editor reads it.
    flushSync(() => {})
    // Editors have an Enter of their own. In a plain field, the key might send a form.
    if (character === '\n' && field.isContentEditable) field.dispatchEvent(pressOfEnter())
    else document.execCommand('insertText', false, character)
  }
}

const pressOfEnter = () =>
  new KeyboardEvent('keydown', { key: 'Enter', keyCode: 13, bubbles: true, cancelable: true })
