import type { CategoryContent } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type { ExpectedReview } from '../../contract/api/drafts.ts'
import { assignActivities } from '../activities/rules.ts'
import { type Change, teamOf } from '../base/change.ts'
import { failure } from '../base/errors.ts'
import { replaceCategory } from '../categories/rules.ts'
import { fromStored, type StoredContent, toStored } from '../content/stored.ts'
import { takeImportBaseOfDraft } from '../documents/importBases.ts'
import { takeOriginOfDraft } from '../documents/origin.ts'
import { nextUpdate } from '../documents/proposals.ts'
import { latestVersion } from '../documents/queries.ts'
import { addSavedDocument, addVersion, type SavedVersion } from '../documents/rules.ts'
import type { Membership } from '../http/access.ts'
import { notify } from '../notifications/rules.ts'
import { draftFailure } from './failures.ts'
import { type Draft, readContent } from './queries.ts'
import { record, requireAsSeen, setStatus, tellReviewers } from './rules.ts'

type Reviewer = Change & Pick<Membership, 'user' | 'member'>

/** Makes what was proposed the latest version. Answers the document's id. */
export function mergeDocumentDraft(reviewer: Reviewer, draft: Draft, seen: ExpectedReview): Id {
  requireRequested(draft)
  requireAsSeen(draft, seen)
  const stored = toStored(fromStored(readContent(reviewer.database, draft.id)))
  approve(reviewer, draft)
  const { workspaceId, sourceId, categoryId, reviewComment } = draft
  const version =
    sourceId === null
      ? addSavedDocument(reviewer, workspaceId, categoryId, stored, reviewComment)
      : (findSame(reviewer, sourceId, stored) ??
        addVersion(reviewer, sourceId, stored, reviewComment))
  const { documentId } = version
  reviewer.database.run`
    UPDATE drafts SET result_id = ${documentId} WHERE id = ${draft.id} AND source_id IS NULL`
  takeOriginOfDraft(reviewer, documentId, draft.id)
  takeImportBaseOfDraft(reviewer, documentId, draft.id)
  record(reviewer, { ...draft, sourceId: documentId }, 'REVIEW_APPROVED', version.id)
  assignActivities(reviewer, draft.id, documentId)
  tellReviewers(reviewer, draft)
  tellAuthor(reviewer, draft, version)
  return documentId
}

/** Somebody else may have saved the same since: readers would be told of a version in which nothing is new. */
function findSame({ database }: Reviewer, documentId: Id, { fingerprint }: StoredContent) {
  const latest = latestVersion(database, documentId)
  return latest?.fingerprint === fingerprint ? { ...latest, documentId } : undefined
}

export function mergeCategoryDraft(reviewer: Reviewer, draft: Draft, seen: ExpectedReview): Id {
  requireRequested(draft)
  requireAsSeen(draft, seen)
  if (draft.sourceId === null) throw failure('CATEGORY_NOT_FOUND')
  const content: CategoryContent = JSON.parse(readContent(reviewer.database, draft.id))
  approve(reviewer, draft)
  replaceCategory(reviewer, draft.sourceId, content)
  record(reviewer, draft, 'REVIEW_APPROVED')
  tellReviewers(reviewer, draft)
  return draft.sourceId
}

function requireRequested(draft: Draft) {
  if (draft.status !== 'REVIEW_REQUESTED') throw draftFailure[draft.kind]('MERGE_NOT_REQUESTED')
}

/** Gives the draft back to its author. */
export function rejectDraft(
  reviewer: Reviewer,
  draft: Draft,
  reason: string,
  seen: ExpectedReview,
) {
  if (reason === '') throw draftFailure[draft.kind]('REASON_REQUIRED')
  if (draft.status !== 'REVIEW_REQUESTED') throw draftFailure[draft.kind]('REJECT_NOT_REQUESTED')
  requireAsSeen(draft, seen)
  setStatus(reviewer, { ...draft, rejectionReason: reason }, 'REJECTED')
  keepAsRejected(reviewer, draft)
  record(reviewer, draft, 'REVIEW_REJECTED')
  tellReviewers(reviewer, draft)
}

/** The history shows what was decided on, so it gets a copy that no later save reaches. */
function keepAsRejected({ database }: Reviewer, { id, baselineVersionId }: Draft) {
  const copyId = database.insert`
    INSERT INTO drafts (workspace_id, kind, author_user_id, status, hidden, source_id,
      source_version_id, source_fingerprint, baseline_version_id, category_id, review_comment,
      rejection_reason, created_at, updated_at, document_type, method, endpoint, title, fingerprint,
      content)
    SELECT workspace_id, kind, author_user_id, status, 1, source_id, source_version_id,
      source_fingerprint, ${baselineVersionId}, category_id, review_comment, rejection_reason,
      created_at, updated_at, document_type, method, endpoint, title, fingerprint, content
    FROM drafts WHERE id = ${id}`
  database.run`
    INSERT INTO replaced_sections (draft_id, section, version_number)
    SELECT ${copyId}, section, version_number FROM replaced_sections WHERE draft_id = ${id}`
}

/**
 * What the reviewer compared with stays beside the draft, whatever the source becomes later. Comes before the new
 * version, on top of which all open requests are put.
 */
function approve({ database, now }: Reviewer, draft: Draft) {
  database.run`
    UPDATE drafts SET status = 'MERGED', updated_at = ${nextUpdate(draft, now)},
      baseline_version_id = ${draft.baselineVersionId}, result_id = source_id, rejection_reason = NULL
    WHERE id = ${draft.id}`
}

function tellAuthor(
  reviewer: Reviewer,
  { id, workspaceId, authorId, title }: Draft,
  { documentId, versionNumber }: SavedVersion,
) {
  if (authorId === null || authorId === reviewer.user.id) return
  if (!teamOf(reviewer.database, workspaceId).includes(authorId)) return
  notify(reviewer, [authorId], {
    subject: `draft:${id}`,
    type: 'DOCUMENT_APPROVED',
    title,
    message: '이 검토 요청은 승인되어 문서함 최신 공식 문서에 반영되었습니다.',
    targetWorkspaceId: workspaceId,
    sourceDocumentId: documentId,
    publishedDocumentId: null,
    versionNumber,
    publishedAt: reviewer.now,
  })
}
