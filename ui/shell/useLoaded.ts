import { useCallback, useEffect, useEffectEvent, useState } from 'react'

export interface Loaded<Value> {
  readonly value: Value
  readonly isLoading: boolean
  readonly failure: unknown
  readonly change: (next: (value: Value) => Value) => void
  readonly reload: () => void
}

/**
 * What `load` gives for the key, loaded anew with `reload`. A value of another key is never shown;
 * without a key, and after a failure, it is `empty`.
 */
export function useLoaded<Value>(
  key: string | null,
  load: () => Promise<Value>,
  empty: Value,
): Loaded<Value> {
  const [state, setState] = useState({ key, value: empty, failure: null as unknown })
  const [isLoading, setIsLoading] = useState(false)
  const [reloadCount, setReloadCount] = useState(0)
  const runLoad = useEffectEvent(load)
  const getEmpty = useEffectEvent(() => empty)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request to reload is a change
  useEffect(() => {
    if (key === null) return
    let isCurrent = true
    setIsLoading(true)
    runLoad()
      .then((value) => isCurrent && setState({ key, value, failure: null }))
      .catch((failure) => isCurrent && setState({ key, value: getEmpty(), failure }))
      .finally(() => isCurrent && setIsLoading(false))
    return () => {
      isCurrent = false
      setIsLoading(false)
    }
  }, [key, reloadCount])

  const change = useCallback(
    (next: (value: Value) => Value) =>
      setState((current) => ({ ...current, value: next(current.value) })),
    [],
  )
  const reload = useCallback(() => setReloadCount((count) => count + 1), [])
  const isOwn = key !== null && state.key === key
  return {
    value: isOwn ? state.value : empty,
    failure: isOwn ? state.failure : null,
    isLoading,
    change,
    reload,
  }
}
