import { useCallback, useLayoutEffect, useRef, useState } from 'react'

export interface ExclusiveRun<Action> {
  /** The action that runs now. */
  readonly running: Action | null
  /**
   * Gives what the task gives, also its failure. After each wait the task asks `signal.aborted`,
   * which means "change nothing on the page".
   */
  readonly run: <Result>(
    action: Action,
    task: (signal: AbortSignal) => Promise<Result>,
  ) => Promise<Result>
  readonly cancel: () => void
}

/** One action at a time: a newer one, a cancel, another owner or the component's end aborts it. */
export function useExclusiveRun<Action>(
  owner: string | number | null = null,
): ExclusiveRun<Action> {
  const [running, setRunning] = useState<Action | null>(null)
  const latestRun = useRef<AbortController>(null)
  const presentOwner = useRef<typeof owner>(undefined)

  const cancel = useCallback(() => {
    latestRun.current?.abort()
    latestRun.current = null
    setRunning(null)
  }, [])

  useLayoutEffect(() => {
    presentOwner.current = owner
    return () => {
      presentOwner.current = undefined
      cancel()
    }
  }, [owner, cancel])

  const run: ExclusiveRun<Action>['run'] = useCallback(
    async (action, task) => {
      // A handler that waited for a question may come after its owner has gone.
      if (presentOwner.current !== owner) return task(AbortSignal.abort())
      const own = new AbortController()
      latestRun.current?.abort()
      latestRun.current = own
      setRunning(action)
      try {
        return await task(own.signal)
      } finally {
        if (latestRun.current === own) {
          latestRun.current = null
          setRunning(null)
        }
      }
    },
    [owner],
  )

  return { running, run, cancel }
}
