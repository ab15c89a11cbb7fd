import { useEffect, useRef, useState } from 'react'

const NO_KEYS: ReadonlySet<string> = new Set()

/**
 * The keys that came into a list a moment ago; their rows carry `ui-list-item-new`. The first list
 * of a scope is the baseline, and one that is not `active` (still loading) is not looked at.
 */
export function useRecentlyAddedKeys(
  keys: readonly string[],
  durationMs = 1000,
  active = true,
  scopeKey?: unknown,
): ReadonlySet<string> {
  const [recent, setRecent] = useState(NO_KEYS)
  const known = useRef<ReadonlySet<string>>(null)
  const [timers] = useState(() => new Map<string, ReturnType<typeof setTimeout>>())

  // biome-ignore lint/correctness/useExhaustiveDependencies: another scope begins anew
  useEffect(() => {
    setRecent(NO_KEYS)
    return () => {
      known.current = null
      for (const timer of timers.values()) clearTimeout(timer)
      timers.clear()
    }
  }, [scopeKey, timers])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the same keys are a new scope's baseline
  useEffect(() => {
    if (!active) return
    const before = known.current
    known.current = new Set(keys)
    const added = before ? keys.filter((key) => !before.has(key)) : []
    if (added.length === 0) return

    // One timer for all of them: an import adds thousands.
    const timer = setTimeout(() => {
      for (const key of added) if (timers.get(key) === timer) timers.delete(key)
      setRecent(new Set(timers.keys()))
    }, durationMs)
    for (const key of added) timers.set(key, timer)
    setRecent(new Set(timers.keys()))
  }, [keys, durationMs, active, scopeKey, timers])

  return recent
}
