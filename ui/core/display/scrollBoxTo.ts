/**
 * Brings the element into sight of the box that scrolls it, with some of what stands above it. Other
 * than `scrollIntoView` it moves nothing around the box, and leaves alone what is in sight.
 */
export function scrollBoxTo(box: Element, element: Element): void {
  const { top, bottom } = element.getBoundingClientRect()
  const frame = box.getBoundingClientRect()
  if (top >= frame.top && bottom <= frame.bottom) return
  box.scrollTop += top - frame.top - box.clientHeight / 4
}
