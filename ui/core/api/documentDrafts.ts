import type { Id } from '../../../contract/api/common.ts'
import type { DocumentPayload, DocumentType } from '../../../contract/api/documents.ts'
import type {
  ExpectedDraft,
  ExpectedReview,
  ExpectedText,
  ProcessedReviewFilter,
  ReviewRejectBody,
  ReviewRequestBody,
} from '../../../contract/api/drafts.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'

export function listDocumentDrafts(workspaceId: Id, options?: ApiRequestOptions) {
  return call('GET /api/workspaces/:workspaceId/drafts', { workspaceId }, options)
}

/** Begins a draft of a document that does not exist yet. The backend puts a number behind its title. */
export function createWorkspaceDocumentDraft(
  workspaceId: Id,
  categoryId?: Id | null,
  type: DocumentType = 'API',
  title?: string,
) {
  const documentType = type === 'API' ? undefined : type
  const sent = { workspaceId, query: { categoryId, documentType, title } }
  return call('POST /api/workspaces/:workspaceId/drafts/new', sent)
}

export function startDocumentDraft(documentId: Id) {
  return call('POST /api/documents/:documentId/drafts/start', { documentId })
}

export function getDocumentDraft(draftId: Id, options?: ApiRequestOptions) {
  return call('GET /api/drafts/:draftId', { draftId }, options)
}

export function updateDocumentDraft(draftId: Id, body: DocumentPayload, query?: ExpectedText) {
  const progress = { detail: '문서를 저장하고 있습니다.' }
  return call('PUT /api/drafts/:draftId', { draftId, query, body }, { progress })
}

export function requestDocumentDraftReview(
  draftId: Id,
  body: ReviewRequestBody,
  query?: ExpectedDraft,
) {
  return call('POST /api/drafts/:draftId/request-review', { draftId, query, body })
}

export function cancelDocumentDraftReviewRequest(draftId: Id, query?: ExpectedDraft) {
  return call('POST /api/drafts/:draftId/cancel-review-request', { draftId, query })
}

export function rejectDocumentDraft(draftId: Id, body: ReviewRejectBody, query?: ExpectedReview) {
  return call('POST /api/drafts/:draftId/reject', { draftId, query, body })
}

/** Approves the draft; the answer is the official document. */
export function mergeDocumentDraft(draftId: Id, query?: ExpectedReview) {
  return call('POST /api/drafts/:draftId/merge', { draftId, query })
}

export function deleteDocumentDraft(draftId: Id, query?: ExpectedDraft) {
  return call('DELETE /api/drafts/:draftId', { draftId, query })
}

export function hideDocumentDraftFromDrafts(draftId: Id) {
  return call('POST /api/drafts/:draftId/hide-from-drafts', { draftId })
}

export function listWorkspaceReviewDrafts(
  workspaceId: Id,
  scope: 'pending' | 'all' = 'pending',
  options?: ApiRequestOptions,
) {
  const sent = { workspaceId, query: { scope } }
  return call('GET /api/workspaces/:workspaceId/review-drafts', sent, options)
}

export function searchProcessedWorkspaceReviewDrafts(
  workspaceId: Id,
  query: ProcessedReviewFilter,
  options?: ApiRequestOptions,
) {
  const sent = { workspaceId, query }
  return call('GET /api/workspaces/:workspaceId/review-drafts/processed', sent, options)
}
