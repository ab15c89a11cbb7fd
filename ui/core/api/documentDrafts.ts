import type { Id } from '../../../contract/api/common.ts'
import type {
  DocumentDetail,
  DocumentPayload,
  DocumentType,
} from '../../../contract/api/documents.ts'
import type {
  DocumentDraft,
  DocumentDraftDetail,
  ExpectedDraft,
  ExpectedReview,
  ProcessedReviewPage,
  ReviewRejectBody,
  ReviewRequestBody,
} from '../../../contract/api/drafts.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { queryOf } from './query.ts'
import {
  type ProcessedReviewQuery,
  processedReviewParameters,
  type ReviewScope,
  seenQuery,
} from './reviewQueries.ts'
import { write } from './write.ts'

export function listDocumentDrafts(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly DocumentDraft[]>,
): Promise<readonly DocumentDraft[]> {
  return request(`/api/workspaces/${workspaceId}/drafts`, options)
}

/** Begins a draft of a document that does not exist yet. The backend puts a number behind its title. */
export function createWorkspaceDocumentDraft(
  workspaceId: Id,
  categoryId?: Id | null,
  documentType: DocumentType = 'API',
  title?: string,
): Promise<DocumentDraftDetail> {
  const query = queryOf({
    categoryId,
    documentType: documentType === 'API' ? null : documentType,
    title,
  })
  return write('POST', `/api/workspaces/${workspaceId}/drafts/new${query}`)
}

export function startDocumentDraft(documentId: Id): Promise<DocumentDraftDetail> {
  return write('POST', `/api/documents/${documentId}/drafts/start`)
}

export function getDocumentDraft(
  draftId: Id,
  options?: ApiRequestOptions<DocumentDraftDetail>,
): Promise<DocumentDraftDetail> {
  return request(`/api/drafts/${draftId}`, options)
}

export function updateDocumentDraft(
  draftId: Id,
  document: DocumentPayload,
  seen?: ExpectedDraft,
): Promise<DocumentDraftDetail> {
  return write('PUT', `/api/drafts/${draftId}${seenQuery(seen)}`, document, {
    progress: { detail: '문서를 저장하고 있습니다.' },
  })
}

export function requestDocumentDraftReview(
  draftId: Id,
  record: ReviewRequestBody,
  seen?: ExpectedDraft,
): Promise<DocumentDraftDetail> {
  return write('POST', `/api/drafts/${draftId}/request-review${seenQuery(seen)}`, record)
}

export function cancelDocumentDraftReviewRequest(
  draftId: Id,
  seen?: ExpectedDraft,
): Promise<DocumentDraftDetail> {
  return write('POST', `/api/drafts/${draftId}/cancel-review-request${seenQuery(seen)}`)
}

export function rejectDocumentDraft(
  draftId: Id,
  record: ReviewRejectBody,
  seen?: ExpectedReview,
): Promise<DocumentDraftDetail> {
  return write('POST', `/api/drafts/${draftId}/reject${seenQuery(seen)}`, record)
}

/** Approves the draft; the answer is the official document. */
export function mergeDocumentDraft(draftId: Id, seen?: ExpectedReview): Promise<DocumentDetail> {
  return write('POST', `/api/drafts/${draftId}/merge${seenQuery(seen)}`)
}

export function deleteDocumentDraft(draftId: Id, seen?: ExpectedDraft): Promise<void> {
  return write('DELETE', `/api/drafts/${draftId}${seenQuery(seen)}`)
}

export function hideDocumentDraftFromDrafts(draftId: Id): Promise<void> {
  return write('POST', `/api/drafts/${draftId}/hide-from-drafts`)
}

export function listWorkspaceReviewDrafts(
  workspaceId: Id,
  scope: ReviewScope = 'pending',
  options?: ApiRequestOptions<readonly DocumentDraft[]>,
): Promise<readonly DocumentDraft[]> {
  return request(`/api/workspaces/${workspaceId}/review-drafts?scope=${scope}`, options)
}

export function searchProcessedWorkspaceReviewDrafts(
  workspaceId: Id,
  filter: ProcessedReviewQuery,
  options?: ApiRequestOptions<ProcessedReviewPage<DocumentDraft>>,
): Promise<ProcessedReviewPage<DocumentDraft>> {
  const query = queryOf(processedReviewParameters(filter, 'documentTitle'))
  return request(`/api/workspaces/${workspaceId}/review-drafts/processed${query}`, options)
}
