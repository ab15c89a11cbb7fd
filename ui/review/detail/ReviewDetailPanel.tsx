import { ArrowLeft, GitPullRequestArrow } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import { scrollStop } from '../../core/keyboard/scrollStop.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { diffClassName } from '../../editors/comparison/diffColours.ts'
import { DiffScroll } from '../../editors/comparison/marks.tsx'
import { ReplacedSections } from '../../editors/strip/ReplacedSections.tsx'
import { formatReviewDateTime, type ReviewQueueEntry } from '../entries.ts'
import { authorAndMemo, isGitAutoSyncMerge } from '../gitApproval.ts'
import { REVIEW_KINDS } from '../kinds.ts'
import { ApprovedPreview } from '../preview/ApprovedPreview.tsx'
import { ReviewLoadingSkeleton } from '../ReviewLoadingSkeleton.tsx'
import type { ReviewDetail } from './useReviewDetail.ts'
import './ReviewDetailPanel.css'

interface ReviewDetailPanelProps {
  readonly entry: ReviewQueueEntry | undefined
  readonly detail: ReviewDetail
  readonly isLoading: boolean
  readonly onBack: () => void
  readonly footer: ReactNode
}

export function ReviewDetailPanel({
  entry,
  detail,
  isLoading,
  onBack,
  footer,
}: ReviewDetailPanelProps) {
  const t = useTranslator()
  const motion = useContentMotion(entry?.key ?? '')
  return (
    <section className="review-detail" aria-label={t('검토 요청 상세')}>
      {entry ? (
        <div key={entry.key} className={joinClassNames('review-detail-content', motion)}>
          <Heading entry={entry} onBack={onBack} />
          {/* The list knows them before the comparison is there, which they would push down. */}
          <Notes draft={(detail.proposal ?? entry).draft} />
          <DiffScroll className="review-detail-body">
            {detail.failure && (
              <ErrorPanel
                message={t(detail.failure)}
                reloadLabel={t('상세 다시 불러오기')}
                onReload={detail.reload}
              />
            )}
            {detail.proposal ? (
              <>
                <BaselineState detail={detail} />
                <ApprovedPreview proposal={detail.proposal} />
              </>
            ) : (
              !detail.failure && <ReviewLoadingSkeleton detail />
            )}
          </DiffScroll>
          {footer}
        </div>
      ) : detail.failure ? (
        <ErrorPanel
          message={t(detail.failure)}
          reloadLabel={t('상세 다시 불러오기')}
          onReload={detail.reload}
        />
      ) : (
        <EmptyState
          className="review-nothing"
          icon={GitPullRequestArrow}
          title={t(isLoading ? '검토 요청을 불러오고 있습니다' : '검토할 요청을 선택하세요')}
        >
          {t('요청을 선택하면 변경 내용과 승인·반려 기능이 표시됩니다.')}
        </EmptyState>
      )}
    </section>
  )
}

function Heading({
  entry: { kind, title, draft },
  onBack,
}: {
  readonly entry: ReviewQueueEntry
  readonly onBack: () => void
}) {
  const t = useTranslator()
  return (
    <header className="review-detail-heading">
      <Button kind="ghost" icon={ArrowLeft} className="review-detail-back" onClick={onBack}>
        {t('요청 목록으로')}
      </Button>
      <p className="review-detail-origin">
        <span>
          {t(REVIEW_KINDS[kind].heading)} / {authorAndMemo(draft).author}
        </span>
        <time dateTime={draft.updatedAt}>{formatReviewDateTime(draft.updatedAt)}</time>
      </p>
      <h2 title={title}>{title || t(REVIEW_KINDS[kind].name)}</h2>
      <p className="review-detail-marks">
        {t('변경 영역')}
        {draft.changedSections.map((section) => (
          <Badge key={section}>{t(section)}</Badge>
        ))}
      </p>
    </header>
  )
}

/** Always in sight: the comparison below opens at its first change, which may be far down. */
function Notes({ draft }: Pick<ReviewQueueEntry, 'draft'>) {
  const t = useTranslator()
  const { memo } = authorAndMemo(draft)
  return (
    <div ref={scrollStop} className="review-detail-notes">
      {memo && (
        <dl className="review-detail-note">
          <dt>{t(isGitAutoSyncMerge(draft) ? 'Git 자동 반영 · 커밋 정보' : '요청 메모')}</dt>
          <dd>{memo}</dd>
        </dl>
      )}
      {draft.rejectionReason && (
        <dl className="review-detail-note is-rejection">
          <dt>{t('반려 사유')}</dt>
          <dd>{draft.rejectionReason}</dd>
        </dl>
      )}
      <ReplacedSections sections={draft.replacedSections} />
    </div>
  )
}

function BaselineState({ detail }: { readonly detail: ReviewDetail }) {
  const t = useTranslator()
  if (detail.baselineFailure) {
    return (
      <ErrorPanel
        message={t(detail.baselineFailure)}
        reloadLabel={t('비교 다시 불러오기')}
        onReload={detail.reload}
      />
    )
  }
  if (detail.isBaselineLoading) {
    return (
      <p role="status" className="review-detail-marks">
        {t('비교할 기준 버전을 불러오는 중입니다.')}
      </p>
    )
  }
  return (
    <p className="review-detail-marks">
      {t('기준 버전과 비교')}
      <span className={joinClassNames('review-detail-legend', diffClassName('removed'))}>
        {t('− 삭제·변경 전')}
      </span>
      <span className={joinClassNames('review-detail-legend', diffClassName('added'))}>
        {t('+ 추가·변경 후')}
      </span>
    </p>
  )
}
