/*
 * Redraws its component at each tick while a start time is set.
 */
import { useEffect, useState } from 'react'

const TICK_MS = 200

/** Milliseconds since `startedAt`; 0 while it is null. */
export function useElapsedTime(startedAt: number | null): number {
  const [now, setNow] = useState(0)
  useEffect(() => {
    if (startedAt === null) return
    const tick = () => setNow(Date.now())
    tick()
    const timer = window.setInterval(tick, TICK_MS)
    return () => window.clearInterval(timer)
  }, [startedAt])
  // Until the first tick `now` is 0 or left from an earlier run, which would give a negative time.
  return startedAt === null ? 0 : Math.max(0, now - startedAt)
}
