import type { ProcessedReviewQuery } from '../../core/api/reviewQueries.ts'
import { seoulDateKey } from '../../core/display/dates.ts'

/** An empty text is no condition. */
export type ProcessedReviewFilter = Required<Omit<ProcessedReviewQuery, 'page' | 'size'>>

const PROCESSED_REVIEW_DEFAULT_DAYS = 3
/** Seoul has no summer time, so all its days are equally long. */
const DAY_MS = 24 * 60 * 60 * 1000

export function defaultProcessedReviewFilter(now = Date.now()): ProcessedReviewFilter {
  return {
    status: '',
    actorName: '',
    documentTitle: '',
    dateFrom: seoulDateKey(now - PROCESSED_REVIEW_DEFAULT_DAYS * DAY_MS),
    dateTo: seoulDateKey(now),
  }
}

export function hasProcessedReviewFilter(filter: ProcessedReviewFilter): boolean {
  return Object.values(filter).some((condition) => condition.trim() !== '')
}
