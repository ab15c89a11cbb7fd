import { seoulDateKey } from '../../core/display/dates.ts'

/** An empty text is no condition. */
export interface HistoryFilter {
  readonly status: 'MERGED' | 'REJECTED' | ''
  readonly actorName: string
  /** The title of the document, or the name of the category. */
  readonly documentTitle: string
  /** Days in Seoul, 'YYYY-MM-DD'. */
  readonly dateFrom: string
  readonly dateTo: string
}

/** What somebody has chosen. All else follows the day of each search. */
export type HistoryChoice = Partial<HistoryFilter>

const PROCESSED_REVIEW_DEFAULT_DAYS = 3
/** Seoul has no summer time, so all its days are equally long. */
const DAY_MS = 24 * 60 * 60 * 1000

export function defaultProcessedReviewFilter(now = Date.now()): HistoryFilter {
  return {
    status: '',
    actorName: '',
    documentTitle: '',
    dateFrom: seoulDateKey(now - PROCESSED_REVIEW_DEFAULT_DAYS * DAY_MS),
    dateTo: seoulDateKey(now),
  }
}

export function hasProcessedReviewFilter(filter: HistoryFilter): boolean {
  return Object.values(filter).some((condition) => condition.trim() !== '')
}

/** What the filter asks for, without its empty texts. */
export function conditionsOf(filter: HistoryFilter) {
  return {
    status: filter.status || undefined,
    actorName: filter.actorName.trim() || undefined,
    documentTitle: filter.documentTitle.trim() || undefined,
    dateFrom: filter.dateFrom || undefined,
    dateTo: filter.dateTo || undefined,
  }
}
