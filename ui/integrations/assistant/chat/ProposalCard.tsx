import { Check } from 'lucide-react'
import { type RefObject, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import type { DocumentDraftDetail } from '../../../../contract/api/drafts.ts'
import type { Workspace } from '../../../../contract/api/workspaces.ts'
import { Button } from '../../../core/components/Button.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useQuestion } from '../../../core/dialogs/useQuestion.ts'
import { dispatchWorkspaceDocumentsUpdated } from '../../../core/events/workspaceEvents.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { useExclusiveRun } from '../../../core/state/useExclusiveRun.ts'
import { desktopErrorMessage } from '../../agent/bridgeErrors.ts'
import { currentLocalAiAccountId } from '../../agent/providerStore.ts'
import type { Proposals } from '../answers/message.ts'
import { type Applying, applyProposal, describeProposal } from '../answers/proposals.ts'

/** What the user writes, as the frame knows it. */
export interface OpenDrafts extends Pick<Applying, 'isBeingWritten'> {
  readonly onOpenDraft: (draft: DocumentDraftDetail) => void
}

interface ProposalCardProps {
  readonly proposals: Proposals
  readonly workspace: Workspace
  readonly accountId: Id | null
  readonly drafts: OpenDrafts
  /** An empty text clears the error line. */
  readonly onError: (message: string) => void
  readonly nextFocus: RefObject<HTMLElement | null>
}

/** The changes that an answer proposes. After a failure they go on from the first open one. */
export function ProposalCard({
  proposals: { actions, names, versions: proposedFor },
  workspace,
  accountId,
  drafts,
  onError,
  nextFocus,
}: ProposalCardProps) {
  const t = useTranslator()
  const confirm = useQuestion()
  const { running, run } = useExclusiveRun<'apply'>()
  const [appliedCount, setAppliedCount] = useState(0)
  const [versions] = useState(() => new Map(proposedFor))
  const open = actions.slice(appliedCount)
  const isApplied = open.length === 0

  async function applyOpen(signal: AbortSignal) {
    const requireOwner = () => {
      signal.throwIfAborted()
      if (currentLocalAiAccountId() === accountId) return
      throw new Error(t('AI 연결이 변경되었습니다. 다시 요청해 주세요.'))
    }
    let changed: DocumentDraftDetail | null = null
    for (const action of open) {
      const { isBeingWritten } = drafts
      const draft = await applyProposal(action, {
        workspace,
        requireOwner,
        isBeingWritten,
        versions,
      })
      changed = draft ?? changed
      setAppliedCount((count) => count + 1)
      dispatchWorkspaceDocumentsUpdated(workspace.id)
    }
    if (changed && !signal.aborted) drafts.onOpenDraft(changed)
  }

  async function applyProposals() {
    const question = t(
      'AI가 제안한 변경 {0}건을 적용할까요?\n적용 전 각 작업의 대상과 이유를 다시 확인해 주세요.',
      { 0: open.length },
    )
    if (!(await confirm(question))) return
    onError('')
    await run('apply', applyOpen).catch((failure) =>
      onError(desktopErrorMessage(failure) || 'AI 제안을 적용하지 못했습니다.'),
    )
  }

  return (
    <section className="ai-proposals">
      <h4>{t('변경 제안 {0}건', { 0: actions.length })}</h4>
      <ul>
        {actions.map((action, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
          <li key={index}>
            <span>
              <b>{describeProposal(action, names)}</b>
              <small>{action.reason}</small>
            </span>
            {index < appliedCount && <Check role="img" aria-label={t('적용 완료')} />}
          </li>
        ))}
      </ul>
      <Button
        kind="primary"
        size="md"
        className="ai-proposals-apply"
        icon={isApplied ? Check : undefined}
        busy={running !== null}
        disabled={isApplied}
        nextFocus={nextFocus}
        onClick={() => void applyProposals()}
      >
        {running && !isApplied && <Spinner />}
        {t(isApplied ? '적용 완료' : running ? '적용 중::busy' : '검토한 제안 적용')}
      </Button>
    </section>
  )
}
