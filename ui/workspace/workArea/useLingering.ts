import { useEffect, useState } from 'react'

/** As long as the skeleton is held back. */
const LINGER_MS = 200

/** The value; once it `isPassing`, the one before it for a moment longer. */
export function useLingering<Value>(value: Value, isPassing: boolean): Value {
  const [former, setFormer] = useState<Value | null>(null)
  if (!isPassing && former !== value) setFormer(value)
  useEffect(() => {
    if (!isPassing) return
    const timer = setTimeout(() => setFormer(null), LINGER_MS)
    return () => clearTimeout(timer)
  }, [isPassing])
  return isPassing ? (former ?? value) : value
}
