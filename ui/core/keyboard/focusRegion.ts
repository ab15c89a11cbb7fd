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
