import { type RefObject, useEffect, useRef } from 'react'
import { useIsScreenShown } from '../screens/screenContext.ts'

/**
 * Brings the current row into sight whenever the occasion is another one, and when a search ends:
 * its beginning shows what was found from the first row.
 */
export function useScrollToCurrent(
  body: RefObject<HTMLElement | null>,
  occasion: string | null,
  isSearching = false,
): void {
  const isShown = useIsScreenShown()
  const done = useRef({ occasion: null as string | null, isSearching: false })
  useEffect(() => {
    if (!isShown) return
    const last = done.current
    if (occasion === last.occasion && (isSearching || !last.isSearching)) {
      done.current = { occasion, isSearching }
      return
    }
    // What the same occasion opens is drawn by the second frame.
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        done.current = { occasion, isSearching }
        body.current?.querySelector('[aria-current]')?.scrollIntoView?.({ block: 'nearest' })
      })
    })
    return () => cancelAnimationFrame(frame)
  }, [body, occasion, isSearching, isShown])
}
