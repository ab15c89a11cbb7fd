import { GitPullRequestArrow } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { EmptyState } from '../core/components/EmptyState.tsx'
import { joinClassNames } from '../core/components/joinClassNames.ts'
import { StatusLine } from '../core/components/StatusLine.tsx'
import { DialogPortal } from '../core/dialogs/DialogPortal.tsx'
import { focusRegion } from '../core/keyboard/focusRegion.ts'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import { useScreenContext } from '../core/screens/screenContext.ts'
import { ReviewDecisionStrip } from './decision/ReviewDecisionStrip.tsx'
import { ReviewRejectDialog } from './decision/ReviewRejectDialog.tsx'
import { ReviewDetailPanel } from './detail/ReviewDetailPanel.tsx'
import type { Proposal } from './detail/useReviewDetail.ts'
import type { ReviewQueueEntry } from './entries.ts'
import { HistoryFilterForm } from './history/HistoryFilterForm.tsx'
import { HistoryFilterToggle } from './history/HistoryFilterToggle.tsx'
import { REVIEW_KINDS } from './kinds.ts'
import { ReviewQueue } from './queue/ReviewQueue.tsx'
import { type ReviewCenterInputs, useReviewCenter } from './useReviewCenter.ts'
import './ReviewCenterPage.css'

export function ReviewCenterPage(inputs: ReviewCenterInputs) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  if (workspace.scope === 'TEAM') return <TeamReviews {...inputs} />
  return (
    <div className="review-center">
      <EmptyState
        className="review-nothing"
        icon={GitPullRequestArrow}
        title={t('변경 검토는 팀 워크스페이스에서만 사용합니다.')}
      >
        {t('개인 워크스페이스 문서는 저장 즉시 문서함에 반영되므로 별도 승인 단계가 없습니다.')}
      </EmptyState>
    </div>
  )
}

/** A reason that is being written. */
interface Rejection {
  readonly entry: ReviewQueueEntry
  /** What its reviewer has read: the request may change meanwhile. */
  readonly shown: Proposal['draft']
  /** They have been told that it has, and decide on what the page shows by now. */
  readonly isToldOfChange: boolean
}

function TeamReviews(inputs: ReviewCenterInputs) {
  const t = useTranslator()
  const { view, lists, visible, selected, detail, isOpening, decisions, message, choose, refresh } =
    useReviewCenter(inputs)
  const { inFlight, decided } = decisions
  const { proposal } = detail
  const [isFilterOpen, setFilterOpen] = useState(false)
  const [rejection, setRejection] = useState<Rejection | null>(null)
  const shownPanel = selected ? view.narrowPanel : 'queue'
  const panels = useRef<HTMLDivElement>(null)

  // If another request opens, `catchLostFocus` takes the focus there. After the last one the list is next.
  const isEmpty = !selected
  useLayoutEffect(() => {
    const isFocusLost = document.activeElement === document.body
    if (message.text && isEmpty && !rejection && isFocusLost) focusRegion(panels.current)
  }, [message, isEmpty, rejection])

  // In a narrow window the pressed button is hidden with its panel.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the other panel shows
  useLayoutEffect(() => {
    if (document.activeElement?.checkVisibility?.() === false) focusRegion(panels.current)
  }, [shownPanel])

  return (
    <div className="review-center">
      <HistoryFilterForm
        isOpen={isFilterOpen && view.tab === 'processed'}
        applied={lists.processed.filter}
        typeFilter={view.typeFilter}
        onApply={lists.processed.applyFilter}
      />
      <div ref={panels} className="review-center-panels" data-narrow-panel={shownPanel}>
        <ReviewQueue
          {...{ view, lists, visible }}
          historyFilter={
            <HistoryFilterToggle
              applied={lists.processed.filter}
              isOpen={isFilterOpen}
              onToggle={() => setFilterOpen(!isFilterOpen)}
            />
          }
          disabled={inFlight !== null}
          onChoose={choose}
          onRefresh={refresh}
        />
        <StatusLine
          tone={message.tone}
          className={joinClassNames(
            'review-center-status',
            message.tone === 'error' && 'is-failure',
          )}
        >
          {message.text && decided && (
            <>
              {/* By name: the next request is open already. */}
              <strong>{decided.title || t(REVIEW_KINDS[decided.kind].name)}</strong>{' '}
              <span>{t(message.text)}</span>
            </>
          )}
        </StatusLine>
        <ReviewDetailPanel
          entry={selected}
          detail={detail}
          isLoading={isOpening || (lists[view.tab].isLoading && !lists[view.tab].isLoaded)}
          onBack={() => choose({ narrowPanel: 'queue' })}
          footer={
            selected &&
            proposal && (
              <ReviewDecisionStrip
                proposal={proposal}
                mergeDisabledReason={
                  detail.isBaselineLoading
                    ? t('비교 기준 버전을 확인 중입니다.')
                    : t(detail.baselineFailure)
                }
                inFlight={inFlight}
                onReject={() => {
                  choose({ selectedKey: selected.key })
                  setRejection({
                    entry: selected,
                    shown: proposal.draft,
                    isToldOfChange: false,
                  })
                }}
                onMerge={() => {
                  choose({ selectedKey: selected.key })
                  void decisions.approve(selected, proposal.draft)
                }}
              />
            )
          }
        />
      </div>
      {rejection && (
        <DialogPortal>
          <ReviewRejectDialog
            entry={rejection.entry}
            isRejecting={inFlight !== null}
            onReject={async (reason) => {
              const { entry, shown } = rejection
              const isStillOpen = proposal !== null && selected?.key === entry.key
              const decidedOn = rejection.isToldOfChange && isStillOpen ? proposal.draft : shown
              const { message: outcome, isOutdated } = await decisions.reject(
                entry,
                decidedOn,
                reason,
              )
              const isToldOfChange = rejection.isToldOfChange || isOutdated
              setRejection(outcome.tone === 'error' ? { ...rejection, isToldOfChange } : null)
              return outcome
            }}
            onClose={() => setRejection(null)}
          />
        </DialogPortal>
      )}
    </div>
  )
}
