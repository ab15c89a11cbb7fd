import type { ExpectedReview } from '../../../contract/api/drafts.ts'
import { queryOf } from './query.ts'

/** Which review requests a list shows: the open ones or all. */
export type ReviewScope = 'pending' | 'all'

/** What a search among the decided review requests asks for; an empty text is no condition. */
export interface ProcessedReviewQuery {
  readonly status?: 'MERGED' | 'REJECTED' | ''
  readonly actorName?: string
  /** The title of the document, or the name of the category. */
  readonly documentTitle?: string
  /** Days in Seoul, 'YYYY-MM-DD'. */
  readonly dateFrom?: string
  readonly dateTo?: string
  /** From 0. */
  readonly page?: number
  readonly size?: number
}

/** The parameters as the server names them; `titleName` is its name for the title. */
export function processedReviewParameters(
  { status, actorName, documentTitle, dateFrom, dateTo, page, size }: ProcessedReviewQuery,
  titleName: 'documentTitle' | 'categoryName',
): Readonly<Record<string, string | number | undefined>> {
  return {
    status: status || undefined,
    actorName: actorName?.trim() || undefined,
    [titleName]: documentTitle?.trim() || undefined,
    dateFrom: dateFrom || undefined,
    dateTo: dateTo || undefined,
    page,
    size,
  }
}

/** Names the draft as the caller saw it. */
export function seenQuery({
  expectedUpdatedAt,
  expectedBaselineVersionId,
}: ExpectedReview = {}): string {
  return queryOf({ expectedUpdatedAt, expectedBaselineVersionId })
}
