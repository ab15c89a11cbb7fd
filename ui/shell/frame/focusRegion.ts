import { useEffect, useRef } from 'react'

export const CONTENT_ID = 'main-content'

/** The next Tab then reaches the first control of the open screen. */
export function focusContent(): void {
  focusRegion(document.getElementById(CONTENT_ID))
}

/** A page that replaces another, and with it what had the focus, is entered from its top. */
export function useFocusAtTop<Region extends HTMLElement>(isShown: boolean) {
  const region = useRef<Region>(null)
  useEffect(() => {
    if (isShown && document.activeElement === document.body) focusRegion(region.current)
  }, [isShown])
  return region
}

/**
 * Lets the Tab key go on from the beginning of a region. The region takes the focus this once only:
 * otherwise every press on a blank spot would hand it the focus, and the keys would scroll nothing.
 */
function focusRegion(region: HTMLElement | null): void {
  if (!region) return
  region.tabIndex = -1
  region.addEventListener('blur', () => region.removeAttribute('tabindex'), { once: true })
  region.focus({ preventScroll: true })
}
