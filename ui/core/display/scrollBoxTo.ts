/**
 * Brings the element into sight of the box that scrolls it, with some of what stands above it. Other
 * than `scrollIntoView` it moves nothing around the box, and leaves alone what is in sight.
 */
export function scrollBoxTo(box: Element, element: Element): void {
  if (isInSight(box, element)) return
  const { top } = element.getBoundingClientRect()
  box.scrollTop += top - box.getBoundingClientRect().top - box.clientHeight / 4
}

export function isInSight(box: Element, element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect()
  const frame = box.getBoundingClientRect()
  return top >= frame.top && bottom <= frame.bottom
}

export function isPartlyInSight(box: Element, element: Element): boolean {
  const { top, bottom } = element.getBoundingClientRect()
  const frame = box.getBoundingClientRect()
  return bottom > frame.top && top < frame.bottom
}

/** What scrolls the element up and down. */
export function scrollBoxOf(element: Element): HTMLElement | null {
  const parent = element.parentElement
  if (!parent) return null
  return /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollBoxOf(parent)
}
