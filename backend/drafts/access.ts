import { weighDraft } from '../database/weights.ts'
import type { DraftKind } from '../documents/proposals.ts'
import { accessTo, inWorkspace } from '../http/access.ts'
import { draftFailure } from './failures.ts'
import { type Draft, findDraft, mayReview } from './queries.ts'

const isSubmitted = ({ isOpen, status }: Draft) => !isOpen || status === 'REVIEW_REQUESTED'

/** For routes with `:draftId`: who may write a draft, decide on it, or at least see it. */
export function draftAccess(kind: DraftKind) {
  const access = accessTo(
    'draft',
    (database, id) => findDraft(database, kind, id),
    weighDraft,
    () => draftFailure[kind]('DRAFT_NOT_FOUND'),
  )
  type Caller = Parameters<NonNullable<Parameters<typeof access>[2]>>[0]
  const writes = ({ draft, user, member }: Caller) =>
    member.role === 'ADMIN' || draft.authorId === user.id
  const decides = ({ draft, rights }: Caller) => mayReview(rights, draft)
  const forbidden = () => draftFailure[kind]('DRAFTS_FORBIDDEN')
  const notReviewer = () => draftFailure[kind]('REVIEW_FORBIDDEN')
  return {
    author: access('WORKER', forbidden, writes),
    reviewer: access('EDITOR', notReviewer, decides),
    reader: access(
      'WORKER',
      forbidden,
      // Reviewers see what was submitted, and its author alone what became of it since.
      (caller) => writes(caller) || (isSubmitted(caller.draft) && decides(caller)),
    ),
    /** Whoever may decide on anything in the workspace. */
    anyReviewer: inWorkspace('EDITOR', notReviewer, ({ rights }) => rights.anywhere('review')),
  }
}
