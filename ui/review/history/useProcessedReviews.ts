import { useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { searchProcessedWorkspaceCategoryReviewDrafts } from '../../core/api/categoryDrafts.ts'
import { searchProcessedWorkspaceReviewDrafts } from '../../core/api/documentDrafts.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import {
  NO_ENTRIES,
  type ReviewCounts,
  type ReviewQueueEntry,
  type ReviewTypeFilter,
  toEntries,
} from '../entries.ts'
import { failureOf } from '../failureOf.ts'
import type { ReviewList } from '../queue/reviewList.ts'
import {
  conditionsOf,
  defaultProcessedReviewFilter,
  type HistoryChoice,
  type HistoryFilter,
} from './historyFilter.ts'

export interface ProcessedReviews extends ReviewList {
  readonly filter: HistoryFilter
  /** From 0. */
  readonly page: number
  readonly pageCount: number
  readonly applyFilter: (chosen: HistoryChoice) => void
  readonly turnTo: (page: number) => void
}

/** Of each kind: a page shows up to twice as many. */
const PROCESSED_REVIEW_PAGE_SIZE = 20

interface HistoryPage {
  /** That found them. */
  readonly filter?: HistoryFilter
  readonly entries: readonly ReviewQueueEntry[]
  readonly counts: ReviewCounts
}

interface Search {
  readonly chosen: HistoryChoice
  readonly page: number
  /** Grows with every reason to ask anew. */
  readonly round: number
  /** What shows until the answer: the pager stays in its place while a page is turned. */
  readonly meanwhile: HistoryPage
}

const NOTHING: HistoryPage = {
  entries: NO_ENTRIES,
  counts: { all: 0, documents: 0, categories: 0 },
}

/** The decided requests. They are asked for only while shown, and again only for a reason. */
export function useProcessedReviews(
  workspaceId: Id,
  isShown: boolean,
  typeFilter: ReviewTypeFilter,
): ProcessedReviews {
  const [search, setSearch] = useState<Search>(() => ({
    chosen: {},
    page: 0,
    round: 0,
    meanwhile: NOTHING,
  }))
  const [askedRound, setAskedRound] = useState<number | null>(null)
  if (isShown && askedRound !== search.round) setAskedRound(search.round)

  const loaded = useLoaded(
    askedRound === search.round ? `${workspaceId}:${askedRound}` : null,
    (signal) => loadProcessedReviewHistory(workspaceId, search, signal),
    search.meanwhile,
  )
  const { entries, counts, filter = filterOf(search) } = loaded.value
  const askAnew = (changes: Partial<Search>) =>
    setSearch((last) => ({ ...last, meanwhile: NOTHING, ...changes, round: last.round + 1 }))
  const turnTo = (page: number) => askAnew({ page, meanwhile: { entries: NO_ENTRIES, counts } })

  const pageCount = countPages(counts, typeFilter)
  if (isShown && counts[typeFilter] > 0 && search.page >= pageCount) turnTo(pageCount - 1)

  const [wasShown, setWasShown] = useState(isShown)
  if (wasShown !== isShown) {
    setWasShown(isShown)
    if (isShown && loaded.failure !== null) loaded.reload()
  }

  return {
    entries,
    counts,
    isLoaded: loaded.isLoaded,
    isLoading: loaded.isLoading,
    failure: failureOf(loaded, '처리된 검토 이력을 불러오지 못했습니다.'),
    reload: isShown ? loaded.reload : () => askAnew({}),
    filter,
    page: search.page,
    pageCount,
    applyFilter: (chosen) => askAnew({ chosen, page: 0 }),
    turnTo,
  }
}

function countPages(counts: ReviewCounts, typeFilter: ReviewTypeFilter): number {
  const longest =
    typeFilter === 'all' ? Math.max(counts.documents, counts.categories) : counts[typeFilter]
  return Math.max(1, Math.ceil(longest / PROCESSED_REVIEW_PAGE_SIZE))
}

function filterOf({ chosen }: Search): HistoryFilter {
  return { ...defaultProcessedReviewFilter(), ...chosen }
}

async function loadProcessedReviewHistory(
  workspaceId: Id,
  search: Search,
  signal: AbortSignal,
): Promise<HistoryPage> {
  const filter = filterOf(search)
  const { documentTitle, ...conditions } = conditionsOf(filter)
  const query = { ...conditions, page: search.page, size: PROCESSED_REVIEW_PAGE_SIZE }
  const ofCategories = { ...query, categoryName: documentTitle }
  const [documents, categories] = await Promise.all([
    searchProcessedWorkspaceReviewDrafts(workspaceId, { ...query, documentTitle }, { signal }),
    searchProcessedWorkspaceCategoryReviewDrafts(workspaceId, ofCategories, { signal }),
  ])
  return {
    filter,
    entries: toEntries(documents.items, categories.items),
    counts: {
      all: documents.totalCount + categories.totalCount,
      documents: documents.totalCount,
      categories: categories.totalCount,
    },
  }
}
