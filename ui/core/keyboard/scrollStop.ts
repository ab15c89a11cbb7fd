import { listFocusable } from './focusable.ts'

/**
 * The `ref` of a box that may scroll. While it holds more than it shows, and nothing in it takes the
 * focus, it is a Tab stop itself: the keys would reach the rest in no other way.
 */
export function scrollStop(box: HTMLElement | null): (() => void) | undefined {
  if (!box) return
  const update = () => {
    const isCut = box.scrollWidth > box.clientWidth || box.scrollHeight > box.clientHeight
    const isNeeded = isCut && listFocusable(box).length === 0
    if (isNeeded) box.tabIndex = 0
    else box.removeAttribute('tabindex')
  }
  const observer = new ResizeObserver(update)
  for (const part of [box, ...box.children]) observer.observe(part)
  return () => observer.disconnect()
}
