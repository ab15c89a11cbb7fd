import type { Id } from '../../contract/api/common.ts'
import type {
  DraftStatus,
  ExpectedDraft,
  ExpectedReview,
  ExpectedText,
} from '../../contract/api/drafts.ts'
import type { ActivityKind } from '../activities/kinds.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Change } from '../base/change.ts'
import { hasCategory } from '../content/categories.ts'
import { list } from '../database/database.ts'
import {
  changedSections,
  nextUpdate,
  type Proposal,
  writeProposal,
} from '../documents/proposals.ts'
import { rebaseDraft, returnToVersion } from '../documents/rebase.ts'
import type { Membership } from '../http/access.ts'
import { draftConflict, draftFailure } from './failures.ts'
import { type Draft, readDraft } from './queries.ts'

type Actor = Change & Pick<Membership, 'user' | 'member'>

export function saveDraft(change: Actor, draft: Draft, proposal: Proposal, seen: ExpectedText) {
  requireEditable(draft)
  requireAsSeen(draft, seen)
  const sourceFingerprint = fingerprintBelow(change, draft, seen.sourceVersionId)
  const updatedAt = nextUpdate(draft, change.now)
  writeProposal(change, { ...draft, sourceFingerprint, updatedAt }, proposal)
  const savedBy = change.user.id === draft.authorId ? null : change.user.id
  change.database.run`
    UPDATE drafts SET saved_by = ${savedBy} WHERE id = ${draft.id} AND saved_by IS NOT ${savedBy}`
  record(change, { ...draft, title: proposal.title }, 'DRAFT_SAVED')
  tellAuthorAndAdmins(change, draft)
}

/** Of the version that a text was written on: the draft may have been opened on a later one since. */
function fingerprintBelow(change: Change, draft: Draft, versionId = draft.sourceVersionId) {
  if (versionId === draft.sourceVersionId || versionId === null) return draft.sourceFingerprint
  const fingerprint = returnToVersion(change, draft, versionId)
  if (fingerprint === null) throw draftConflict[draft.kind]()
  return fingerprint
}

/** Says where a new document will lie; drafts of existing ones stay where those are. */
export function placeDraft(
  { database, rights }: Change & Pick<Membership, 'rights'>,
  draft: Draft,
  wantedId: Id | null,
) {
  const isGone = !hasCategory(database, draft.workspaceId, wantedId)
  const categoryId = isGone ? null : wantedId
  if (draft.sourceId !== null || categoryId === draft.categoryId) return
  if (!rights.onDocument('edit', { id: null, categoryId })) {
    // A category that was deleted meanwhile must not keep the author from saving.
    if (isGone) return
    throw draftFailure.DOCUMENT('DRAFTS_FORBIDDEN')
  }
  database.run`UPDATE drafts SET category_id = ${categoryId} WHERE id = ${draft.id}`
}

/** Nobody overwrites or decides on what they never saw. What the caller does not tell is not compared. */
export function requireAsSeen(draft: Draft, seen: ExpectedReview) {
  const updatedAt = seen.expectedUpdatedAt ?? draft.updatedAt
  const baselineVersionId = seen.expectedBaselineVersionId ?? draft.baselineVersionId
  if (updatedAt !== draft.updatedAt || baselineVersionId !== draft.baselineVersionId) {
    throw draftConflict[draft.kind]()
  }
}

/** A draft as it reads on top of the latest official version. */
export function onLatestVersion(change: Change, draft: Draft): Draft {
  if (draft.sourceVersionId === draft.baselineVersionId) return draft
  rebaseDraft(change, draft.id)
  tellAuthorAndAdmins(change, draft)
  return readDraft(change.database, draft.id)
}

export function requestReview(change: Actor, written: Draft, comment: string, seen: ExpectedDraft) {
  if (comment === '') throw draftFailure[written.kind]('COMMENT_REQUIRED')
  requireEditable(written)
  requireAsSeen(written, seen)
  const draft = onLatestVersion(change, written)
  if (changedSections(draft).length === 0) throw draftFailure[draft.kind]('NO_CHANGES')
  setStatus(change, { ...draft, reviewComment: comment }, 'REVIEW_REQUESTED')
  record(change, draft, 'REVIEW_REQUESTED')
  tellReviewers(change, draft)
}

export function cancelReview(change: Actor, draft: Draft, seen: ExpectedDraft) {
  if (draft.status !== 'REVIEW_REQUESTED') throw draftFailure[draft.kind]('NOT_REQUESTED')
  requireAsSeen(draft, seen)
  setStatus(change, draft, 'WORKING')
  record(change, draft, 'REVIEW_CANCELED')
  tellReviewers(change, draft)
}

export function deleteDraft(change: Actor, draft: Draft, seen: ExpectedDraft) {
  if (!draft.isOpen) throw draftFailure[draft.kind]('DRAFT_MERGED')
  requireAsSeen(draft, seen)
  change.database.run`DELETE FROM drafts WHERE id = ${draft.id}`
  if (draft.status === 'REVIEW_REQUESTED') {
    record(change, draft, 'REVIEW_CANCELED')
    tellReviewers(change, draft)
  } else tellAuthorAndAdmins(change, draft)
}

/**
 * Takes an approved draft off the list of drafts, with the older ones that would appear in its place; the review history
 * keeps them.
 */
export function hideDraft(change: Actor, draft: Draft) {
  const { database, user, member } = change
  const { id, workspaceId, kind, sourceId, updatedAt } = draft
  if (draft.status !== 'MERGED') throw draftFailure[kind]('DRAFT_NOT_MERGED')
  const hidden = database.all<Pick<Draft, 'authorId'>>`
    UPDATE drafts SET hidden = 1
    WHERE hidden = 0 AND (id = ${id} OR (result_id = ${sourceId} AND kind = ${kind}
      AND status = 'MERGED' AND updated_at <= ${updatedAt}
      AND (${member.role === 'ADMIN'} OR author_user_id = ${user.id})))
    RETURNING author_user_id AS authorId`
  tellAuthorsAndAdmins(change, workspaceId, hidden)
}

/** With what was said about it. One statement, because each writes the whole content anew. */
export function setStatus({ database, now }: Change, draft: Draft, status: DraftStatus) {
  database.run`
    UPDATE drafts SET status = ${status}, updated_at = ${nextUpdate(draft, now)},
      review_comment = ${draft.reviewComment}, rejection_reason = ${draft.rejectionReason}
    WHERE id = ${draft.id}`
}

/** The log can't name a category, so what happens to one stands there without its draft. */
export function record(
  change: Actor,
  draft: Pick<Draft, 'id' | 'kind' | 'workspaceId' | 'title' | 'sourceId' | 'authorName'>,
  kind: ActivityKind,
  versionId?: Id,
) {
  recordActivity(change, draft.workspaceId, change, {
    kind,
    title: draft.title,
    aboutDraftId: draft.id,
    ...(draft.kind === 'DOCUMENT' && {
      documentId: draft.sourceId,
      draftId: draft.id,
      draftAuthorName: draft.authorName,
      ...(versionId !== undefined && { versionId }),
    }),
  })
}

export function tellReviewers({ send }: Change, { workspaceId }: Pick<Draft, 'workspaceId'>) {
  send.toTeam('review-updated', { workspaceId })
  send.toTeam('team-workflow-updated', { workspaceId })
}

export function tellAuthorAndAdmins(
  change: Change,
  { workspaceId, authorId }: Pick<Draft, 'workspaceId' | 'authorId'>,
) {
  tellAuthorsAndAdmins(change, workspaceId, [{ authorId }])
}

function tellAuthorsAndAdmins(
  { database, send }: Change,
  workspaceId: Id,
  drafts: readonly Pick<Draft, 'authorId'>[],
) {
  const authorIds = drafts.flatMap(({ authorId }) => authorId ?? [])
  const concerned = database.all<{ userId: Id }>`
    SELECT user_id AS userId FROM members
    WHERE workspace_id = ${workspaceId}
      AND (role = 'ADMIN' OR user_id IN (SELECT value FROM json_each(${list(authorIds)})))
    ORDER BY id`
  send.toUsers(
    concerned.map((row) => row.userId),
    'team-workflow-updated',
    { workspaceId },
  )
}

function requireEditable(draft: Draft) {
  const isWaiting = draft.status === 'REVIEW_REQUESTED'
  if (!draft.isOpen || isWaiting) {
    throw draftFailure[draft.kind]('DRAFT_NOT_EDITABLE')
  }
}
