import { type RefObject, useEffect, useRef } from 'react'
import { useIsScreenShown } from '../screens/screenContext.ts'

/** Brings the current row into sight whenever the occasion is another one. */
export function useScrollToCurrent(
  body: RefObject<HTMLElement | null>,
  occasion: string | null,
): void {
  const isShown = useIsScreenShown()
  const done = useRef<string>(null)
  useEffect(() => {
    if (!isShown || occasion === done.current) return
    // What the same occasion opens is drawn by the second frame.
    let frame = requestAnimationFrame(() => {
      frame = requestAnimationFrame(() => {
        done.current = occasion
        body.current?.querySelector('[aria-current]')?.scrollIntoView?.({ block: 'nearest' })
      })
    })
    return () => cancelAnimationFrame(frame)
  }, [body, occasion, isShown])
}
