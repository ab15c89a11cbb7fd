import { useEffect, useState } from 'react'
import { motionDurationMs } from './motion.ts'

export type EntranceClass =
  'ui-page-enter' | 'ui-public-page-enter' | 'ui-detail-enter' | 'ui-detail-children-enter'

interface Motion {
  readonly key: string
  readonly durationMs: number
  readonly phase: 'new' | 'waiting' | 'moving' | 'done'
}

/**
 * The class for the content that `key` names while it makes its entrance. The motion of an element that
 * is new starts at once, but it starts anew only after a frame without its class; in that frame the
 * content waits where the motion begins, or it would jump.
 */
export function useContentMotion(
  key: string,
  entrance: EntranceClass = 'ui-detail-enter',
  fallbackMs = 420,
): string | undefined {
  const [motion, setMotion] = useState(() => begin(key, fallbackMs, 'new'))
  if (motion.key !== key) setMotion(begin(key, fallbackMs, 'waiting'))

  useEffect(() => {
    // A frame or timer that was due just as the key changed must not bring the old key back.
    const moveOn = (phase: Motion['phase']) =>
      setMotion((now) => (now === motion ? { ...now, phase } : now))
    if (motion.phase === 'new' || motion.phase === 'waiting') {
      const frame = requestAnimationFrame(() => moveOn('moving'))
      return () => cancelAnimationFrame(frame)
    }
    if (motion.phase === 'moving') {
      const timer = setTimeout(() => moveOn('done'), motion.durationMs + 32)
      return () => clearTimeout(timer)
    }
  }, [motion])

  return {
    new: entrance,
    waiting: `${entrance}-waiting`,
    moving: entrance,
    done: undefined,
  }[motion.phase]
}

function begin(key: string, fallbackMs: number, phase: Motion['phase']): Motion {
  const durationMs = motionDurationMs('--ui-motion-content', fallbackMs)
  return { key, durationMs, phase: durationMs === 0 ? 'done' : phase }
}
