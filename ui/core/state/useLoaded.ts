import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'

export interface Loaded<Value> {
  readonly value: Value
  readonly isLoading: boolean
  readonly failure: unknown
  /** Changes what was loaded for the present key. */
  readonly change: (next: (value: Value) => Value) => void
  /** Takes what `load` would give, where it arrived without asking. */
  readonly replace: (value: Value) => void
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
  const latestRun = useRef(0)
  const runLoad = useEffectEvent(load)
  const getEmpty = useEffectEvent(() => empty)

  const endRuns = useCallback(() => {
    latestRun.current += 1
    setIsLoading(false)
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request to reload is a change
  useEffect(() => {
    if (key === null) return
    latestRun.current += 1
    const run = latestRun.current
    const show = (value: Value, failure: unknown) => {
      if (run !== latestRun.current) return
      setState({ key, value, failure })
      setIsLoading(false)
    }
    setIsLoading(true)
    runLoad().then(
      (value) => show(value, null),
      (failure) => show(getEmpty(), failure),
    )
    return endRuns
  }, [key, reloadCount, endRuns])

  const change = useCallback(
    (next: (value: Value) => Value) =>
      setState((current) =>
        key !== null && current.key === key ? { ...current, value: next(current.value) } : current,
      ),
    [key],
  )
  const replace = useCallback(
    (value: Value) => {
      // A load under way began earlier and may know less.
      endRuns()
      setState({ key, value, failure: null })
    },
    [key, endRuns],
  )
  const reload = useCallback(() => setReloadCount((count) => count + 1), [])
  const isOwn = key !== null && state.key === key
  return {
    value: isOwn ? state.value : empty,
    failure: isOwn ? state.failure : null,
    isLoading,
    change,
    replace,
    reload,
  }
}
