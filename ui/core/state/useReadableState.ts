import { useCallback, useRef, useState } from 'react'

export interface ReadableState<Value> {
  readonly value: Value
  /** The latest value, also in code that began before it changed. */
  readonly read: () => Value
  readonly update: (change: (value: Value) => Value) => void
}

/** State for handlers that wait for an answer and must then act on what is true by now. */
export function useReadableState<Value>(initial: Value | (() => Value)): ReadableState<Value> {
  const [value, setValue] = useState(initial)
  const latest = useRef(value)
  const read = useCallback(() => latest.current, [])
  const update = useCallback((change: (value: Value) => Value) => {
    latest.current = change(latest.current)
    setValue(latest.current)
  }, [])
  return { value, read, update }
}
