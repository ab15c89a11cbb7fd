import { useCallback, useEffect, useState } from 'react'
import { readStoredJson, writeStoredJson } from '../storage.ts'

const LAYOUT_PREFERENCE_EVENT = 'quorvane-layout-preference'

declare global {
  interface WindowEventMap {
    [LAYOUT_PREFERENCE_EVENT]: CustomEvent<{ readonly key: string; readonly value: unknown }>
  }
}

/**
 * A value that this device keeps, the same in every component and window that uses its key.
 *
 * `parse` makes any stored or given value valid. Pass a function that stays the same between
 * renders, and a default that does.
 */
export function useLayoutPreference<Value>(
  key: string,
  defaultValue: Value,
  parse: (value: unknown) => Value,
): readonly [Value, (next: Value) => void] {
  const [value, setValue] = useState(() => readLayoutPreference(key, defaultValue, parse))

  useEffect(() => {
    const readAgain = () => setValue(() => readLayoutPreference(key, defaultValue, parse))
    const handleChange = ({ detail }: WindowEventMap[typeof LAYOUT_PREFERENCE_EVENT]) => {
      if (detail.key === key) setValue(() => parse(detail.value))
    }
    const handleStorage = (event: StorageEvent) => {
      if (event.key === key || event.key === null) readAgain()
    }
    readAgain()
    window.addEventListener(LAYOUT_PREFERENCE_EVENT, handleChange)
    window.addEventListener('storage', handleStorage)
    return () => {
      window.removeEventListener(LAYOUT_PREFERENCE_EVENT, handleChange)
      window.removeEventListener('storage', handleStorage)
    }
  }, [key, defaultValue, parse])

  const change = useCallback(
    (next: Value) => {
      const valid = parse(next)
      writeStoredJson(key, valid)
      // Reaches this component as well.
      const detail = { key, value: valid }
      window.dispatchEvent(new CustomEvent(LAYOUT_PREFERENCE_EVENT, { detail }))
    },
    [key, parse],
  )
  return [value, change]
}

function readLayoutPreference<Value>(
  key: string,
  defaultValue: Value,
  parse: (value: unknown) => Value,
): Value {
  const stored = readStoredJson(key)
  if (stored === undefined) return defaultValue
  try {
    return parse(stored)
  } catch {
    return defaultValue
  }
}
