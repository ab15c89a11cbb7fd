import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { GitAutomationSummary } from '../../../contract/api/git.ts'
import { getGitAutomation } from '../../core/api/git.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { isApiRefusal } from '../../core/http/apiError.ts'
import { useIsScreenShown } from '../../core/screens/screenContext.ts'
import { pause } from '../pause.ts'
import { hasRunningJob } from './connectionFacts.ts'

export interface Summary {
  readonly value: GitAutomationSummary | null
  /** The first read, or one that the user asked for, is under way. */
  readonly isLoading: boolean
  /** Shows the answer, unless a read that began later has been shown. */
  readonly read: (signal?: AbortSignal) => Promise<GitAutomationSummary>
  /** For after a success, which a failed read must not turn into a failure. */
  readonly readQuietly: () => Promise<void>
  readonly reload: () => Promise<void>
  /** Shows what a write has answered; reads that began before it are dropped. */
  readonly change: (next: (summary: GitAutomationSummary) => GitAutomationSummary) => void
}

interface SummaryOptions {
  /** An action of the page polls by itself. */
  readonly isPolledElsewhere: boolean
  /** The outcome of the first read and of each `reload`: its failure, or null. */
  readonly onLoaded: (failure: unknown) => void
}

const REFRESH_INTERVAL_MS = 4000

/** The workspace's repositories, connections and jobs, kept current while the page is shown. */
export function useSummary(
  workspaceId: Id,
  { isPolledElsewhere, onLoaded }: SummaryOptions,
): Summary {
  const [value, setValue] = useState<GitAutomationSummary | null>(null)
  const [isLoading, setIsLoading] = useState(true)
  const turns = useRef({ begun: 0, shown: 0 })
  const isShown = useIsScreenShown()

  const read = useCallback(
    async (signal?: AbortSignal) => {
      const turn = ++turns.current.begun
      const show = (summary: GitAutomationSummary | null) => {
        if (signal?.aborted || turn < turns.current.shown) return
        turns.current.shown = turn
        setValue(summary)
      }
      try {
        const summary = await getGitAutomation(workspaceId, signal)
        show(summary)
        return summary
      } catch (failure) {
        if (isApiRefusal(failure)) show(null)
        throw failure
      }
    },
    [workspaceId],
  )
  const readQuietly = useCallback(
    (signal?: AbortSignal) => read(signal).then(ignore, ignore),
    [read],
  )

  async function load(signal?: AbortSignal): Promise<void> {
    setIsLoading(true)
    const failure = await read(signal).then(
      () => null,
      (reason: unknown) => reason,
    )
    if (signal?.aborted) return
    setIsLoading(false)
    onLoaded(failure)
  }

  const catchUp = useEffectEvent((signal: AbortSignal) =>
    value && !isLoading ? readQuietly(signal) : load(signal),
  )
  useEffect(() => {
    if (isShown) return untilCleanup((signal) => catchUp(signal))
  }, [isShown])
  useWorkspaceNews('workflow', () => void readQuietly())

  const followsJobs = isShown && !isPolledElsewhere && value?.connections.some(hasRunningJob)
  useEffect(() => {
    if (!followsJobs) return
    return untilCleanup(async (signal) => {
      for (;;) {
        await pause(REFRESH_INTERVAL_MS, signal)
        if (document.visibilityState === 'visible') await readQuietly(signal)
      }
    })
  }, [followsJobs, readQuietly])

  return {
    value,
    isLoading,
    read,
    readQuietly,
    reload: () => load(),
    change(next) {
      turns.current.shown = ++turns.current.begun
      setValue((shown) => shown && next(shown))
    },
  }
}

function untilCleanup(task: (signal: AbortSignal) => Promise<void>): () => void {
  const ending = new AbortController()
  task(ending.signal).catch(ignore)
  return () => ending.abort()
}

function ignore(): void {}
