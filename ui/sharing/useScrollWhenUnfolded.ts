import { type RefObject, useEffect } from 'react'
import { motionDurationMs } from '../core/display/motion.ts'

/** Brings the element into sight for each occasion, once the region around it has unfolded. */
export function useScrollWhenUnfolded(
  element: RefObject<HTMLElement | null>,
  occasion: string | number | null,
): void {
  useEffect(() => {
    if (occasion === null) return
    const timer = setTimeout(
      () => element.current?.scrollIntoView({ block: 'nearest' }),
      motionDurationMs('--ui-motion-disclosure', 360),
    )
    return () => clearTimeout(timer)
  }, [element, occasion])
}
