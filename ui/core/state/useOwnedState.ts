import { useCallback, useEffectEvent, useLayoutEffect, useMemo } from 'react'
import type { ReadableState } from './useReadableState.ts'

/** State that belongs to one user, or to one user in one workspace, at a time. */
export interface Owned<Value> {
  readonly owner: string | null
  readonly value: Value
}

/**
 * The owner's part of `state`. A new owner starts with what `begin` gives; what an earlier one left
 * is never shown, and what arrives for one too late is dropped.
 */
export function useOwnedState<Value>(
  state: ReadableState<Owned<Value>>,
  owner: string | null,
  empty: Value,
  begin: (left: Value) => Value,
): ReadableState<Value> {
  const { value, read, update } = state
  const start = useEffectEvent(begin)

  // A screen that is mounted with its owner may report in its first effect, which runs after this.
  useLayoutEffect(() => {
    update((current) =>
      current.owner === owner ? current : { owner, value: start(current.value) },
    )
  }, [owner, update])

  const readOwn = useCallback(() => {
    const current = read()
    return current.owner === owner ? current.value : empty
  }, [read, owner, empty])
  const updateOwn = useCallback(
    (change: (value: Value) => Value) =>
      update((current) => {
        if (current.owner !== owner) return current
        const value = change(current.value)
        return value === current.value ? current : { owner, value }
      }),
    [update, owner],
  )
  const own = value.owner === owner ? value.value : empty
  return useMemo(
    () => ({ value: own, read: readOwn, update: updateOwn }),
    [own, readOwn, updateOwn],
  )
}
