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

/** A menu that was opened from within another goes on with the focus that the former one took along. */
export function useFocusInNext(menu: string): void {
  const former = useRef(menu)
  useEffect(() => {
    if (former.current === menu) return
    former.current = menu
    const focused = document.activeElement
    // Beside the former menu there is only what holds them all.
    const isBetween = focused?.querySelector('.app-screen-layer') != null
    const isLost = isBetween || focused?.checkVisibility?.() === false
    if (isLost) focusContent()
  }, [menu])
}
