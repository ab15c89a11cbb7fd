import { useEffect, useRef } from 'react'
import { focusRegion } from '../../core/keyboard/focusRegion.ts'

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
