import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Proposal } from '../detail/useReviewDetail.ts'
import { entryKey } from '../entries.ts'
import { REVIEW_KINDS } from '../kinds.ts'
import { decisionTexts } from './decisionTexts.ts'
import type { ReviewDecisionInFlight } from './useDecisions.ts'
import './ReviewDecisionStrip.css'

interface ReviewDecisionStripProps {
  readonly proposal: Proposal
  /** Why approval has to wait; empty when it need not. */
  readonly mergeDisabledReason: string
  readonly inFlight: ReviewDecisionInFlight | null
  readonly onReject: () => void
  readonly onMerge: () => void
}

export function ReviewDecisionStrip({
  proposal,
  mergeDisabledReason,
  inFlight,
  onReject,
  onMerge,
}: ReviewDecisionStripProps) {
  const t = useTranslator()
  const { kind, draft } = proposal
  const { caption, text } = decisionTexts(proposal)
  const running = inFlight?.key === entryKey(kind, draft.id) ? inFlight.type : null
  return (
    <footer className="review-decision">
      <p>
        <strong>{caption}</strong>
        {text}
      </p>
      {draft.status === 'REVIEW_REQUESTED' && (
        <>
          <Button
            size="md"
            busy={running === 'reject'}
            busyText={t('반려 중...')}
            disabled={inFlight !== null}
            onClick={onReject}
          >
            {t('반려')}
          </Button>
          <Button
            size="md"
            kind="primary"
            busy={running === 'merge'}
            busyText={t('승인 중...')}
            disabled={inFlight !== null || mergeDisabledReason !== ''}
            title={mergeDisabledReason || undefined}
            onClick={onMerge}
          >
            {t(REVIEW_KINDS[kind].approveButton)}
          </Button>
        </>
      )}
    </footer>
  )
}
