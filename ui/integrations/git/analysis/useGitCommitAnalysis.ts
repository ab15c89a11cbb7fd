import { useEffect, useEffectEvent, useState } from 'react'
import type { GitSyncConnection } from '../../../../contract/api/git.ts'
import { applyGitAiResult } from '../../../core/api/git.ts'
import { useAskedFirst } from '../../../core/dialogs/unsavedWork.ts'
import { trackRequest } from '../../../core/http/requestActivity.ts'
import { translate } from '../../../core/language/translate.ts'
import { useLingering } from '../../../core/state/useLingering.ts'
import { useLocalAiAccountId, useLocalAiProvider } from '../../agent/providerStore.ts'
import type { GitPage } from '../useGitPage.ts'
import { announceChangedDocuments } from '../waitForSync.ts'
import { analyzeCommit, type GitAiReview } from './analyzeCommit.ts'

export interface CommitAnalysis {
  /** The Korean text of what the analysis is doing; null when none runs. */
  readonly phase: string | null
  readonly review: GitAiReview | null
  readonly analyze: (connection: GitSyncConnection) => Promise<void>
  /** A refusal leaves the review standing. */
  readonly apply: () => Promise<void>
  /** Ends the analysis or drops its review. The commit goes on waiting. */
  readonly cancel: () => void
}

export function useGitCommitAnalysis(page: GitPage): CommitAnalysis {
  const [phase, setPhase] = useState('')
  const [review, setReview] = useState<GitAiReview | null>(null)
  const { workspaceId } = page
  const isAnalysing = page.isRunning('ai')
  useAskedFirst(isAnalysing || review !== null, 'workspace')

  function cancel(): void {
    if (isAnalysing) page.cancel()
    setReview(null)
  }

  const accountId = useLocalAiAccountId()
  // The review waits for who comes back to a session that has ended.
  const agent = useLingering(`${accountId}:${useLocalAiProvider()}`, accountId === null)
  const onAgentChange = useEffectEvent(cancel)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another agent is the event
  useEffect(() => onAgentChange(), [agent])

  async function analyze(connection: GitSyncConnection): Promise<void> {
    const found = await page.act({ kind: 'ai', id: connection.id }, (signal) => {
      setReview(null)
      return analyzeCommit(workspaceId, connection, { signal, onPhase: setPhase })
    })
    if (found) setReview(found)
  }

  async function apply(): Promise<void> {
    if (!review) return
    await page.act({ kind: 'ai-apply' }, async () => {
      const { created, updated } = await trackRequest(
        () => applyGitAiResult(workspaceId, review.connectionId, review.request),
        {
          label: translate('AI 분석 결과를 문서에 반영하고 있어요'),
          detail: translate('기존 문서와 버전 이력을 이어서 저장합니다.'),
        },
      )
      announceChangedDocuments(workspaceId)
      await page.summary.readQuietly()
      setReview(null)
      page.showNotice(
        translate('AI 분석 결과를 반영했습니다. 신규 {0}개 · 기존 문서 수정 {1}개', {
          0: created,
          1: updated,
        }),
      )
    })
  }

  return { phase: isAnalysing ? phase : null, review, analyze, apply, cancel }
}
