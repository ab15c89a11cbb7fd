import { useLayoutEffect, useState } from 'react'
import { motionDurationMs } from '../display/motion.ts'

export type MotionState = 'open' | 'closing'

export interface ExitPresence {
  /** Whether to draw the element: while it is open, and for the exit motion after that. */
  readonly isPresent: boolean
  readonly state: MotionState
}

/** How long a closing element stays drawn; 0 when it goes at once. */
export function exitTimeMs(): number {
  const motion = motionDurationMs('--ui-motion-exit', 320)
  // One frame and a half more, so that the last frame of the motion is never cut off.
  return motion > 0 ? motion + 24 : 0
}

export function useExitPresence(open: boolean): ExitPresence {
  const [isLeaving, setLeaving] = useState(open)
  if (open && !isLeaving) setLeaving(true)

  useLayoutEffect(() => {
    if (open) return
    const time = exitTimeMs()
    if (time === 0) {
      setLeaving(false)
      return
    }
    const timer = setTimeout(() => setLeaving(false), time)
    return () => clearTimeout(timer)
  }, [open])

  return { isPresent: open || isLeaving, state: open ? 'open' : 'closing' }
}

/** What an element carries for its motion: while it closes, nobody can reach it any more. */
export function motionProps(state: MotionState) {
  const isClosing = state === 'closing'
  return {
    'data-motion-state': state,
    'aria-hidden': isClosing || undefined,
    inert: isClosing,
  } as const
}
