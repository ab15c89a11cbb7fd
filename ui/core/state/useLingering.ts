import { useLayoutEffect, useRef } from 'react'

/** The value, or the one before it for as long as the new one `isAwaited`. */
export function useLingering<Value>(value: Value, isAwaited: boolean): Value {
  const settled = useRef<Value>(null)
  useLayoutEffect(() => {
    if (!isAwaited) settled.current = value
  })
  return isAwaited ? (settled.current ?? value) : value
}
