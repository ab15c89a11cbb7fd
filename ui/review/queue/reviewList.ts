import { errorText } from '../../core/errorText.ts'
import type { Loaded } from '../../core/state/useLoaded.ts'
import type { ReviewCounts } from '../entries.ts'
import type { ListedEntries } from './queueView.ts'

/** What the queue shows of either tab. */
export interface ReviewList extends ListedEntries {
  readonly counts: ReviewCounts
  readonly isLoading: boolean
  /** Why the last load failed; empty while the next one runs. */
  readonly failure: string
  readonly reload: () => void
}

export function failureOf(
  { failure, isLoading }: Pick<Loaded<unknown>, 'failure' | 'isLoading'>,
  otherwise: string,
): string {
  return failure === null || isLoading ? '' : errorText(failure, otherwise)
}
