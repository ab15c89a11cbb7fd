import { use, useState } from 'react'
import { useWorkspaceNews } from '../core/events/useWorkspaceNews.ts'
import { tellWorkspaceNews } from '../core/events/workspaceNews.ts'
import { translate } from '../core/language/translate.ts'
import { PlaceContext } from '../core/screens/place.tsx'
import type { RecentWorkReport } from '../core/screens/recentWork.ts'
import { useScreenContext } from '../core/screens/screenContext.ts'
import { useReopening } from '../core/screens/useReopening.ts'
import { useLingering } from '../core/state/useLingering.ts'
import { useMessageAbout } from '../core/state/useMessageAbout.ts'
import { useDecisions } from './decision/useDecisions.ts'
import { useReviewDetail } from './detail/useReviewDetail.ts'
import type { ReviewQueueEntry } from './entries.ts'
import { useProcessedReviews } from './history/useProcessedReviews.ts'
import { REVIEW_KINDS, targetKeyOf } from './kinds.ts'
import {
  choose,
  FIRST_VIEW,
  nameToRestore,
  pin,
  type QueueView,
  settleView,
  unlistedName,
  visibleEntries,
} from './queue/queueView.ts'
import { usePendingReviews } from './queue/usePendingReviews.ts'
import { useUnlistedReview } from './queue/useUnlistedReview.ts'

export interface ReviewCenterInputs {
  /** Hears how many requests wait, after each load. */
  readonly onReviewDraftCountChange: (count: number) => void
}

/** Joins the two lists, the selection, its detail and the decisions. */
export function useReviewCenter(inputs: ReviewCenterInputs) {
  const { workspace } = useScreenContext()
  const [view, setView] = useState(FIRST_VIEW)
  const pending = usePendingReviews(workspace.id, inputs.onReviewDraftCountChange)
  const processed = useProcessedReviews(workspace.id, view.tab === 'processed', view.typeFilter)
  const lists = { pending, processed }

  const unlisted = useUnlistedReview(unlistedName(view, lists))
  const settled = settleView(view, lists, unlisted.entry)
  if (settled !== view) setView(settled)

  const visible = visibleEntries(view, lists)
  const found = [...visible, ...(unlisted.entry ? [unlisted.entry] : [])].find(
    ({ key }) => key === view.selectedKey,
  )
  const hasLeftList = !found && view.selectedKey !== null && unlisted.isLoading
  const selected = useLingering(found, hasLeftList)
  const detail = useReviewDetail(selected)
  const shown = selected ? toRecentWork(selected) : null
  const isUnknown = view.pinned !== null && !selected && !unlisted.isLost
  useReopening(isUnknown ? undefined : shown, (restore) => {
    setView((now) => pin(now, nameToRestore(restore)))
    return true
  })

  const refresh = () => {
    pending.reload()
    processed.reload()
    unlisted.reload()
    detail.reload()
  }
  useWorkspaceNews('review', refresh)
  // A restored version or a deleted source changes what the draft is compared with.
  useWorkspaceNews('workflow', detail.reload)

  const { onLost } = use(PlaceContext)
  const isWaiting = detail.proposal?.draft.status === 'REVIEW_REQUESTED'
  const { message, ...decisions } = useDecisions({
    waitingKey: selected && isWaiting ? selected.key : null,
    onRejected: ({ kind, draft: { id } }) => onLost(targetKeyOf({ kind, id }), 'deleted'),
    onDecided: ({ key }) => {
      pending.remove(key)
      tellWorkspaceNews(workspace.id, 'review')
      setView((now) =>
        now.selectedKey === key ? choose(now, { tab: 'pending', selectedKey: null }) : now,
      )
    },
    onOutdated: refresh,
  })

  const [stepCount, setStepCount] = useState(0)
  const waitsAgain = pending.entries.some(({ key }) => key === decisions.decided?.key)
  return {
    view,
    lists,
    visible,
    selected,
    detail: selected ? detail : { ...detail, failure: unlisted.failure, reload: unlisted.reload },
    isOpening: unlisted.isLoading,
    decisions,
    /** Of the last decision, until the reviewer's next step or until its request waits again. */
    message: useMessageAbout(message, `${stepCount}:${waitsAgain}`),
    refresh,
    choose: (choice: Partial<QueueView>) => {
      setStepCount((count) => count + 1)
      setView((now) => choose(now, choice))
    },
  }
}

function toRecentWork({ kind, title, draft }: ReviewQueueEntry): RecentWorkReport {
  return {
    menu: 'review-center',
    kind: 'review-draft',
    label: title || translate(REVIEW_KINDS[kind].heading),
    detail: '변경 검토',
    targetKey: targetKeyOf({ kind, id: draft.id }),
    restore: { reviewKind: kind, reviewItemId: draft.id },
  }
}
