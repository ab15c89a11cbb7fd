import type { ReviewName, ReviewRequest } from './entries.ts'
import { REVIEW_KINDS } from './kinds.ts'

/** Null once the draft is its author's again: nobody has submitted what stands in it now. */
export async function readRequest(
  { kind, id }: ReviewName,
  signal: AbortSignal,
): Promise<ReviewRequest | null> {
  const request = await REVIEW_KINDS[kind].read(id, { signal, fresh: true })
  const { isOpen, status } = request.draft
  return isOpen && status !== 'REVIEW_REQUESTED' ? null : request
}
