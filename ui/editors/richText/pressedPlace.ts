import type { MouseEvent } from 'react'

/** In a text that is shown until it is edited; none for a press of a key. */
export function pressedPlace({ detail, clientX, clientY }: MouseEvent, view?: Element | null) {
  if (detail === 0 || !(view instanceof HTMLElement)) return null
  // Nothing is found in what is inert.
  view.inert = false
  // Safari has had it since 2025 only.
  const place = document.caretPositionFromPoint?.(clientX, clientY)
  view.inert = true
  return place && view.contains(place.offsetNode) ? place : null
}
