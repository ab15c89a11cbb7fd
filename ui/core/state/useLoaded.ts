import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import { isApiRefusal, isPassingFailure } from '../http/apiError.ts'
import { useSecondTry } from './useSecondTry.ts'

export interface Loaded<Value> {
  readonly value: Value
  /** `value` is an answer. Until then it says nothing, least of all that nothing is there. */
  readonly isLoaded: boolean
  /** A load is under way, the first or a later one. */
  readonly isLoading: boolean
  /** Why the last load failed, or null. */
  readonly failure: unknown
  /** Changes what was loaded. A load that began before the change is repeated. */
  readonly change: (next: (value: Value) => Value) => void
  /** Takes what `load` would give, where it arrived without asking. */
  readonly replace: (value: Value) => void
  readonly reload: () => void
}

interface LoadOptions {
  /** For lists that have no place to tell of a failure. */
  readonly isEmptiedByAnyFailure?: boolean
}

interface Outcome<Value> {
  readonly key: string | null
  readonly answer: { readonly value: Value } | null
  readonly failure: unknown
}

const NO_OUTCOME: Outcome<never> = { key: null, answer: null, failure: null }

/**
 * What `load` gives for the key, loaded anew with `reload`. A value of another key is never shown;
 * without a key it is `empty`. What is shown outlives a failed reload, unless that was a refusal. A
 * load that got no answer is repeated without a sign of it.
 */
export function useLoaded<Value>(
  key: string | null,
  load: (signal: AbortSignal) => Promise<Value>,
  empty: Value,
  { isEmptiedByAnyFailure = false }: LoadOptions = {},
): Loaded<Value> {
  const [outcome, setOutcome] = useState<Outcome<Value>>(NO_OUTCOME)
  const [isRunning, setIsRunning] = useState(false)
  const [reloadCount, setReloadCount] = useState(0)
  const isQuiet = useRef(false)
  const underWay = useRef<AbortController>(null)
  const presentKey = useRef(key)
  const isOwn = key !== null && outcome.key === key
  const runLoad = useEffectEvent((signal: AbortSignal) => {
    // A new key is loading by itself: saying so would draw its screen a second time.
    if (isOwn && !isQuiet.current) setIsRunning(true)
    isQuiet.current = false
    return load(signal)
  })

  const endRun = useCallback(() => {
    if (!underWay.current) return
    underWay.current.abort()
    underWay.current = null
    setIsRunning(false)
  }, [])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a request to reload is a change
  useEffect(() => {
    presentKey.current = key
    if (key === null) return
    const run = new AbortController()
    const settle = (next: (shown: Outcome<Value>) => Outcome<Value>) => {
      if (run.signal.aborted) return
      underWay.current = null
      setOutcome(next)
      setIsRunning(false)
    }
    underWay.current = run
    runLoad(run.signal).then(
      (value) => settle(() => ({ key, answer: { value }, failure: null })),
      (failure) =>
        settle((shown) => {
          const isKept = shown.key === key && !isEmptiedByAnyFailure && !isApiRefusal(failure)
          return { key, answer: isKept ? shown.answer : null, failure }
        }),
    )
    return endRun
  }, [key, reloadCount, isEmptiedByAnyFailure, endRun])

  const reload = useCallback(() => setReloadCount((count) => count + 1), [])
  const change = useCallback(
    (next: (value: Value) => Value) => {
      if (key !== presentKey.current) return
      setOutcome((shown) =>
        shown.key === key && shown.answer
          ? { ...shown, answer: { value: next(shown.answer.value) } }
          : shown,
      )
      if (!underWay.current) return
      underWay.current.abort()
      reload()
    },
    [key, reload],
  )
  const replace = useCallback(
    (value: Value) => {
      if (key !== presentKey.current) return
      // A load under way began earlier and may know less.
      endRun()
      setOutcome({ key, answer: { value }, failure: null })
    },
    [key, endRun],
  )

  const { answer, failure } = isOwn ? outcome : NO_OUTCOME
  useSecondTry(failure !== null && isPassingFailure(failure), () => {
    if (underWay.current) return
    isQuiet.current = true
    reload()
  })
  return {
    value: answer ? answer.value : empty,
    isLoaded: answer !== null,
    isLoading: key !== null && (isRunning || !isOwn),
    failure,
    change,
    replace,
    reload,
  }
}
