import { refusalOf } from '../core/http/refusalOf.ts'
import type { ReviewName, ReviewRequest } from './entries.ts'
import { REVIEW_KINDS } from './kinds.ts'

type ReadDraft = `GET /api/${'drafts' | 'category-drafts'}/:draftId`

/** Null once the draft is its author's again: nobody has submitted what stands in it now. */
export async function readRequest(
  { kind, id }: ReviewName,
  signal: AbortSignal,
): Promise<ReviewRequest | null> {
  try {
    const request = await REVIEW_KINDS[kind].read(id, { signal, fresh: true })
    const { isOpen, status } = request.draft
    return isOpen && status !== 'REVIEW_REQUESTED' ? null : request
  } catch (failure) {
    // Only administrators may still read it then.
    const isWithdrawn = refusalOf<ReadDraft, true>(failure, {
      DRAFTS_FORBIDDEN: true,
      CATEGORY_DRAFTS_FORBIDDEN: true,
    })
    if (isWithdrawn) return null
    throw failure
  }
}
