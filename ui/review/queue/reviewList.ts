import type { ReviewCounts } from '../entries.ts'
import type { ListedEntries } from './queueView.ts'

/** What the queue shows of either tab. */
export interface ReviewList extends ListedEntries {
  readonly counts: ReviewCounts
  readonly isLoading: boolean
  readonly reload: () => void
}
