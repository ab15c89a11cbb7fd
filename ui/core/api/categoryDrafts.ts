import type { Id } from '../../../contract/api/common.ts'
import type {
  CategoryDraftBody,
  ExpectedDraft,
  ExpectedReview,
  ExpectedText,
  ProcessedReviewFilter,
  ReviewRejectBody,
  ReviewRequestBody,
} from '../../../contract/api/drafts.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'

export function listCategoryDrafts(workspaceId: Id, options?: ApiRequestOptions) {
  return call('GET /api/workspaces/:workspaceId/category-drafts', { workspaceId }, options)
}

export function startCategoryDraft(categoryId: Id) {
  return call('POST /api/categories/:categoryId/drafts/start', { categoryId })
}

export function getCategoryDraft(draftId: Id, options?: ApiRequestOptions) {
  return call('GET /api/category-drafts/:draftId', { draftId }, options)
}

export function updateCategoryDraft(draftId: Id, body: CategoryDraftBody, query?: ExpectedText) {
  return call('PUT /api/category-drafts/:draftId', { draftId, query, body })
}

export function requestCategoryDraftReview(
  draftId: Id,
  body: ReviewRequestBody,
  query?: ExpectedDraft,
) {
  return call('POST /api/category-drafts/:draftId/request-review', { draftId, query, body })
}

export function cancelCategoryDraftReviewRequest(draftId: Id, query?: ExpectedDraft) {
  return call('POST /api/category-drafts/:draftId/cancel-review-request', { draftId, query })
}

export function rejectCategoryDraft(draftId: Id, body: ReviewRejectBody, query?: ExpectedReview) {
  return call('POST /api/category-drafts/:draftId/reject', { draftId, query, body })
}

/** Approves the draft; the answer is the official category. */
export function mergeCategoryDraft(draftId: Id, query?: ExpectedReview) {
  return call('POST /api/category-drafts/:draftId/merge', { draftId, query })
}

export function deleteCategoryDraft(draftId: Id, query?: ExpectedDraft) {
  return call('DELETE /api/category-drafts/:draftId', { draftId, query })
}

export function hideCategoryDraftFromDrafts(draftId: Id) {
  return call('POST /api/category-drafts/:draftId/hide-from-drafts', { draftId })
}

export function listWorkspaceCategoryReviewDrafts(
  workspaceId: Id,
  scope: 'pending' | 'all' = 'pending',
  options?: ApiRequestOptions,
) {
  const sent = { workspaceId, query: { scope } }
  return call('GET /api/workspaces/:workspaceId/category-review-drafts', sent, options)
}

export function searchProcessedWorkspaceCategoryReviewDrafts(
  workspaceId: Id,
  query: ProcessedReviewFilter,
  options?: ApiRequestOptions,
) {
  const sent = { workspaceId, query }
  return call('GET /api/workspaces/:workspaceId/category-review-drafts/processed', sent, options)
}
