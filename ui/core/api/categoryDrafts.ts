import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type {
  CategoryDraft,
  CategoryDraftBody,
  CategoryDraftDetail,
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

export function listCategoryDrafts(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly CategoryDraft[]>,
): Promise<readonly CategoryDraft[]> {
  return request(`/api/workspaces/${workspaceId}/category-drafts`, options)
}

export function startCategoryDraft(categoryId: Id): Promise<CategoryDraftDetail> {
  return write('POST', `/api/categories/${categoryId}/drafts/start`)
}

export function getCategoryDraft(
  categoryDraftId: Id,
  options?: ApiRequestOptions<CategoryDraftDetail>,
): Promise<CategoryDraftDetail> {
  return request(`/api/category-drafts/${categoryDraftId}`, options)
}

export function updateCategoryDraft(
  categoryDraftId: Id,
  record: CategoryDraftBody,
  seen?: ExpectedDraft,
): Promise<CategoryDraftDetail> {
  return write('PUT', `/api/category-drafts/${categoryDraftId}${seenQuery(seen)}`, record)
}

export function requestCategoryDraftReview(
  categoryDraftId: Id,
  record: ReviewRequestBody,
  seen?: ExpectedDraft,
): Promise<CategoryDraftDetail> {
  const path = `/api/category-drafts/${categoryDraftId}/request-review${seenQuery(seen)}`
  return write('POST', path, record)
}

export function cancelCategoryDraftReviewRequest(
  categoryDraftId: Id,
  seen?: ExpectedDraft,
): Promise<CategoryDraftDetail> {
  const path = `/api/category-drafts/${categoryDraftId}/cancel-review-request${seenQuery(seen)}`
  return write('POST', path)
}

export function rejectCategoryDraft(
  categoryDraftId: Id,
  record: ReviewRejectBody,
  seen?: ExpectedReview,
): Promise<CategoryDraftDetail> {
  return write('POST', `/api/category-drafts/${categoryDraftId}/reject${seenQuery(seen)}`, record)
}

/** Approves the draft; the answer is the official category. */
export function mergeCategoryDraft(
  categoryDraftId: Id,
  seen?: ExpectedReview,
): Promise<CategoryDetail> {
  return write('POST', `/api/category-drafts/${categoryDraftId}/merge${seenQuery(seen)}`)
}

export function deleteCategoryDraft(categoryDraftId: Id, seen?: ExpectedDraft): Promise<void> {
  return write('DELETE', `/api/category-drafts/${categoryDraftId}${seenQuery(seen)}`)
}

export function hideCategoryDraftFromDrafts(categoryDraftId: Id): Promise<void> {
  return write('POST', `/api/category-drafts/${categoryDraftId}/hide-from-drafts`)
}

export function listWorkspaceCategoryReviewDrafts(
  workspaceId: Id,
  scope: ReviewScope = 'pending',
  options?: ApiRequestOptions<readonly CategoryDraft[]>,
): Promise<readonly CategoryDraft[]> {
  return request(`/api/workspaces/${workspaceId}/category-review-drafts?scope=${scope}`, options)
}

export function searchProcessedWorkspaceCategoryReviewDrafts(
  workspaceId: Id,
  filter: ProcessedReviewQuery,
  options?: ApiRequestOptions<ProcessedReviewPage<CategoryDraft>>,
): Promise<ProcessedReviewPage<CategoryDraft>> {
  const query = queryOf(processedReviewParameters(filter, 'categoryName'))
  return request(`/api/workspaces/${workspaceId}/category-review-drafts/processed${query}`, options)
}
