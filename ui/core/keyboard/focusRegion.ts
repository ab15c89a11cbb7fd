import { takesText } from './focusable.ts'

/**
 * Lets the Tab key go on from the beginning of a region. The region takes the focus this once only:
 * otherwise every press on a blank spot would hand it the focus, and the keys would scroll nothing.
 */
export function focusRegion(region: HTMLElement | null | undefined): void {
  if (!region) return
  if (!region.hasAttribute('tabindex')) {
    region.tabIndex = -1
    region.addEventListener('blur', () => region.removeAttribute('tabindex'), { once: true })
  }
  region.focus({ preventScroll: true })
}

/**
 * Whether a part that comes later than the press that asked for it may take the focus. The region
 * around it got that at the press; whoever has gone on from there types elsewhere by now.
 */
export function isFocusWaitingFor(part: Element): boolean {
  const focused = document.activeElement
  const modal = part.closest('[aria-modal="true"]')
  // It takes the focus only with its next frame.
  if (modal && !modal.contains(focused)) return true
  return focused !== document.body && focused !== null && focused.contains(part)
}

/** Whether the caret stands in a field outside the region, where an answer that comes now leaves it. */
export function isTypingOutside(region: Element | null): boolean {
  const focused = document.activeElement
  return takesText(focused) && !region?.contains(focused)
}
