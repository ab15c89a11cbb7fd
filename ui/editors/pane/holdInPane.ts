const FRAMES_TO_SETTLE = 12

/**
 * Scrolls the pane until the element stands so far below its upper edge, and stays there: what was out
 * of sight has only an estimated height, and pushes the rest away as it is drawn.
 */
export function holdInPane(
  pane: Element,
  element: Element,
  top: number,
  framesLeft = FRAMES_TO_SETTLE,
): void {
  const drawn = drawnPartAround(element)
  const aim = drawn === element ? top : 0
  pane.scrollTop += drawn.getBoundingClientRect().top - pane.getBoundingClientRect().top - aim
  if (framesLeft > 0) requestAnimationFrame(() => holdInPane(pane, element, top, framesLeft - 1))
}

/** Inside a part that the browser passes over, an element has no place yet. */
function drawnPartAround(element: Element): Element {
  const isDrawn = element.checkVisibility?.({ contentVisibilityAuto: true }) ?? true
  return isDrawn || !element.parentElement ? element : drawnPartAround(element.parentElement)
}
