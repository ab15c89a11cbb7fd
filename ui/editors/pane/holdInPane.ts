const FRAMES_TO_SETTLE = 12

/**
 * Scrolls the pane until the element stands so far below its upper edge, and stays there: what was out
 * of sight has only an estimated height, and pushes the rest away as it is drawn. Whoever scrolls by
 * then has the pane to themselves.
 */
export function holdInPane(pane: Element, element: Element, top: number): void {
  const hold = new AbortController()
  const letGo = () => hold.abort()
  for (const gesture of ['wheel', 'pointerdown'])
    pane.addEventListener(gesture, letGo, { passive: true, signal: hold.signal })
  const settle = (framesLeft: number) => {
    if (hold.signal.aborted) return
    const drawn = drawnPartAround(element)
    const aim = drawn === element ? top : 0
    pane.scrollTop += drawn.getBoundingClientRect().top - pane.getBoundingClientRect().top - aim
    if (framesLeft > 0) requestAnimationFrame(() => settle(framesLeft - 1))
    else letGo()
  }
  settle(FRAMES_TO_SETTLE)
}

/** Inside a part that the browser passes over, an element has no place yet. */
function drawnPartAround(element: Element): Element {
  const isDrawn = element.checkVisibility?.({ contentVisibilityAuto: true }) ?? true
  return isDrawn || !element.parentElement ? element : drawnPartAround(element.parentElement)
}
