/** What drafts of documents and of categories have in common. */

import type { Id } from '../../contract/api/common.ts'
import type { DocumentDraft, ReviewRejectBody } from '../../contract/api/drafts.ts'
import { replacesInList } from '../answers/reviews.ts'
import type { AnyDraft } from '../records.ts'
import { VISITOR } from '../story/people.ts'

export function newDraftState(id: Id) {
  const now = new Date().toISOString()
  return {
    id,
    // Screens know the visitor's own drafts by the username.
    actorName: VISITOR.username,
    savedBy: null,
    status: 'WORKING',
    reviewComment: null,
    rejectionReason: null,
    changedSections: [],
    createdAt: now,
    updatedAt: now,
  } as const
}

/** Every save of a visit is the visitor's. */
export function saverOf({ actorName }: Pick<DocumentDraft, 'actorName'>) {
  return { savedBy: actorName === VISITOR.username ? null : VISITOR.username }
}

/** With those that would appear in its place. */
export function withHidden<Draft extends AnyDraft>(
  drafts: readonly Draft[],
  hidden: Draft,
): readonly Draft[] {
  return drafts.map((draft) =>
    draft === hidden || replacesInList(hidden, draft) ? { ...draft, isHidden: true } : draft,
  )
}

export function rejection({ reason }: ReviewRejectBody) {
  return { status: 'REJECTED', rejectionReason: reason } as const
}
