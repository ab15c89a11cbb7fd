import { useEffect, useState } from 'react'
import { motionDurationMs } from './motion.ts'

/** True while the content that `key` names makes its entrance. */
export function useContentMotion(key: string, fallbackMs = 420): boolean {
  const [movingKey, setMovingKey] = useState<string | null>(null)
  useEffect(() => {
    setMovingKey(null)
    const duration = motionDurationMs('--ui-motion-content', fallbackMs)
    if (duration === 0) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const frame = requestAnimationFrame(() => {
      setMovingKey(key)
      timer = setTimeout(() => setMovingKey(null), duration + 32)
    })
    return () => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
    }
  }, [key, fallbackMs])
  return movingKey === key
}
