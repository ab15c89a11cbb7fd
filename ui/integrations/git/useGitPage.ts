import { useLayoutEffect, useRef, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { isApiReadCancelled } from '../../core/http/apiError.ts'
import { useIsScreenShown } from '../../core/screens/screenContext.ts'
import { alertWhoBegan, whileSignedIn } from '../../core/session/whileSignedIn.ts'
import { type ExclusiveRun, useExclusiveRun } from '../../core/state/useExclusiveRun.ts'
import { desktopErrorMessage } from '../agent/bridgeErrors.ts'
import { useLocalAiAccountId } from '../agent/providerStore.ts'
import { type Summary, useSummary } from './useSummary.ts'

export interface GitAction {
  readonly kind:
    | 'auth'
    | 'local'
    | 'connect'
    | 'revoke'
    | 'sync'
    | 'category'
    | 'delete'
    | 'ai'
    | 'ai-apply'
  /** The connection or repository that it concerns. */
  readonly id?: Id
}

/** What the parts of the page share: the summary, the one running action and the two banners. */
export interface GitPage extends Pick<ExclusiveRun<GitAction>, 'running' | 'cancel'> {
  readonly workspaceId: Id
  readonly summary: Summary
  /** Some action runs, so no other may begin. */
  readonly isLocked: boolean
  readonly isRunning: (kind: GitAction['kind'], id?: Id) => boolean
  /**
   * Runs the action under cleared banners, and gives nothing when it failed or was aborted.
   * A failure goes to `showFailure`, by default the error banner.
   */
  readonly act: <Result>(
    action: GitAction,
    task: (signal: AbortSignal) => Promise<Result>,
    showFailure?: (failure: unknown) => void,
  ) => Promise<Result | undefined>
  readonly error: string
  readonly notice: string
  readonly showError: (text: string) => void
  readonly showNotice: (text: string) => void
}

/** These were sent and go on without the page, so their failure must find the user. */
const OUTLIVING: readonly GitAction['kind'][] = ['connect', 'sync', 'ai-apply']

export function useGitPage(workspaceId: Id): GitPage {
  const [error, showError] = useState('')
  const [notice, showNotice] = useState('')
  const { running, run, cancel } = useExclusiveRun<GitAction>(useLocalAiAccountId())
  const isRunning: GitPage['isRunning'] = (kind, id) =>
    running?.kind === kind && (id === undefined || running.id === id)
  const showInBanner = (failure: unknown) => showError(failure ? desktopErrorMessage(failure) : '')
  const summary = useSummary(workspaceId, {
    isPolledElsewhere: isRunning('connect') || isRunning('sync'),
    onLoaded: showInBanner,
  })

  const isShown = useIsScreenShown()
  const isShownNow = useRef(isShown)
  useLayoutEffect(() => {
    isShownNow.current = isShown
  })

  const act: GitPage['act'] = (action, task, showFailure = showInBanner) =>
    run(action, (signal) =>
      whileSignedIn(async (signedIn) => {
        if (signal.aborted) return
        showError('')
        showNotice('')
        try {
          const result = await task(signal)
          return signal.aborted ? undefined : result
        } catch (failure) {
          if (isApiReadCancelled(failure) || signedIn.aborted) return
          if (!signal.aborted) showFailure(failure)
          const isUnseen = signal.aborted
            ? OUTLIVING.includes(action.kind)
            : !isShownNow.current && [...OUTLIVING, 'ai'].includes(action.kind)
          if (isUnseen) await alertWhoBegan(signedIn, desktopErrorMessage(failure))
        }
      }),
    )

  return {
    workspaceId,
    summary,
    running,
    isLocked: running !== null,
    isRunning,
    act,
    cancel,
    error,
    notice,
    showError,
    showNotice,
  }
}
