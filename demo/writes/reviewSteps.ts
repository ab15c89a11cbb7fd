/** What drafts of documents and of categories have in common. */

import type { Id } from '../../contract/api/common.ts'
import type { DocumentDraft, ReviewRejectBody } from '../../contract/api/drafts.ts'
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

export function rejection({ reason }: ReviewRejectBody) {
  return { status: 'REJECTED', rejectionReason: reason } as const
}
