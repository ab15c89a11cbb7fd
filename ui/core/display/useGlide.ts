import { type RefObject, useLayoutEffect, useRef } from 'react'
import { motionDurationMs } from './motion.ts'

/** When a neighbour comes or goes, the element glides up or down to its new place. */
export function useGlide(ref: RefObject<HTMLElement | null>): void {
  const lastTop = useRef<number>(undefined)
  useLayoutEffect(() => {
    const element = ref.current
    if (!element) return
    const distance = (lastTop.current ?? element.offsetTop) - element.offsetTop
    lastTop.current = element.offsetTop
    if (distance === 0) return
    element.animate(
      { translate: [`0 ${distance}px`, '0 0'] },
      // Added up, so that a second change does not cut the first motion short.
      {
        duration: motionDurationMs('--ui-motion-disclosure', 200),
        easing: 'ease-out',
        composite: 'add',
        fill: 'backwards',
      },
    )
  })
}
