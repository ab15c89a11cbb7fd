import { startTransition, useEffect, useState } from 'react'
import { nextPaint } from '../display/nextPaint.ts'

/** Follows the value once all else that shows it is painted: no key waits for what is slow to draw. */
export function usePaintedValue<Value extends object>(value: Value): Value {
  const [painted, setPainted] = useState(value)
  useEffect(() => {
    let isLatest = true
    void nextPaint().then(() => {
      if (isLatest) startTransition(() => setPainted(value))
    })
    return () => {
      isLatest = false
    }
  }, [value])
  return painted
}
