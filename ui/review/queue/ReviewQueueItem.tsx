import { Badge } from '../../core/components/Badge.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { ColleagueName } from '../../core/display/ColleagueName.tsx'
import { draftReviewStateLabel } from '../../core/display/documentLabels.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { draftStatusTone } from '../../editors/strip/statusBadges.ts'
import { formatReviewDateTime, formatReviewRowTime, type ReviewQueueEntry } from '../entries.ts'
import { authorAndMemo, isGitAutoSyncMerge } from '../gitApproval.ts'
import './ReviewQueueItem.css'

interface ReviewQueueItemProps {
  readonly entry: ReviewQueueEntry
  readonly active: boolean
  readonly disabled: boolean
  readonly recentlyAdded: boolean
  readonly onClick: () => void
}

export function ReviewQueueItem({
  entry,
  active,
  disabled,
  recentlyAdded,
  onClick,
}: ReviewQueueItemProps) {
  const t = useTranslator()
  const { updatedAt, changedSections } = entry.draft
  const { author } = authorAndMemo(entry.draft)
  return (
    <button
      type="button"
      className={joinClassNames('review-queue-item', recentlyAdded && 'ui-list-item-new')}
      aria-pressed={active}
      aria-current={active}
      disabled={disabled}
      onClick={onClick}
    >
      <span className="review-queue-item-head">
        <span className="review-queue-item-marks">
          <KindMark entry={entry} />
          <StateMark entry={entry} />
        </span>
        <time dateTime={updatedAt} title={formatReviewDateTime(updatedAt)}>
          {formatReviewRowTime(updatedAt)}
        </time>
      </span>
      <strong title={entry.title}>{entry.title}</strong>
      <span className="review-queue-item-foot">
        <span title={author}>
          <ColleagueName username={author} />
        </span>
        <span>{t('변경 {0}개 영역', { 0: changedSections.length })}</span>
      </span>
    </button>
  )
}

function KindMark({ entry }: { readonly entry: ReviewQueueEntry }) {
  const t = useTranslator()
  if (entry.kind === 'categories') return <span>{t('카테고리')}</span>
  const { documentType, method } = entry.draft
  return <DocumentKindMark size="text" documentType={documentType} method={method} />
}

function StateMark({ entry }: { readonly entry: ReviewQueueEntry }) {
  const t = useTranslator()
  const { status } = entry.draft
  if (status !== 'REVIEW_REQUESTED') {
    return (
      <Badge size="xs" tone={draftStatusTone(status)}>
        {isGitAutoSyncMerge(entry.draft) ? t('Git 자동 반영') : draftReviewStateLabel(status)}
      </Badge>
    )
  }
  const isNew = entry.kind === 'documents' && entry.draft.sourceDocumentId === null
  return isNew && <span className="review-queue-item-new">{t('새 문서')}</span>
}
