/*
 * Maps the draft calls, first those for documents and then the matching ones for categories. Lists
 * and details come from the reviews module, and steps that change a draft, such as saving,
 * requesting a review, rejecting or merging, go to the writes module of its kind. The two halves
 * mirror each other, so a change to one usually has a counterpart in the other.
 */
import type { DraftCalls } from '../../contract/api/drafts.ts'
import * as reviews from '../answers/reviews.ts'
import * as categoryDrafts from '../writes/categoryDrafts.ts'
import * as drafts from '../writes/drafts.ts'
import type { AnswersTo } from './answersTo.ts'

/**
 * The review lists are the ordinary draft lists narrowed to REVIEW_REQUESTED, so a hidden draft is
 * missing from both. That filter runs on the finished answers and relies on stateOf passing the
 * status through unchanged. The processed lists do not draw on those lists: merging or rejecting a
 * draft adds nothing to them. The list functions are named directly because they take no arguments
 * and ignore what was sent.
 */
export const draftCalls: AnswersTo<DraftCalls> = {
  'POST /api/workspaces/:workspaceId/drafts/new': ({ query }) => drafts.createDemoDraft(query),
  'POST /api/documents/:documentId/drafts/start': ({ documentId }) =>
    drafts.startDemoDraft(documentId),
  'GET /api/workspaces/:workspaceId/drafts': reviews.demoDrafts,
  'GET /api/drafts/:draftId': ({ draftId }) => reviews.demoDraftDetail(draftId),
  'PUT /api/drafts/:draftId': ({ draftId, body }) => drafts.saveDemoDraft(draftId, body),
  'POST /api/drafts/:draftId/request-review': ({ draftId, body }) =>
    drafts.requestDemoReview(draftId, body),
  'POST /api/drafts/:draftId/cancel-review-request': ({ draftId }) =>
    drafts.cancelDemoReview(draftId),
  'POST /api/drafts/:draftId/reject': ({ draftId, body }) => drafts.rejectDemoDraft(draftId, body),
  'POST /api/drafts/:draftId/merge': ({ draftId }) => drafts.mergeDemoDraft(draftId),
  'DELETE /api/drafts/:draftId': ({ draftId }) => drafts.deleteDemoDraft(draftId),
  'POST /api/drafts/:draftId/hide-from-drafts': ({ draftId }) => drafts.hideDemoDraft(draftId),
  'GET /api/workspaces/:workspaceId/review-drafts': () =>
    reviews.demoDrafts().filter(reviews.isInReview),
  'GET /api/workspaces/:workspaceId/review-drafts/processed': ({ query }) =>
    reviews.demoProcessedReviews(query),

  'POST /api/categories/:categoryId/drafts/start': ({ categoryId }) =>
    categoryDrafts.startDemoCategoryDraft(categoryId),
  'GET /api/workspaces/:workspaceId/category-drafts': reviews.demoCategoryDrafts,
  'GET /api/category-drafts/:draftId': ({ draftId }) => reviews.demoCategoryDraftDetail(draftId),
  'PUT /api/category-drafts/:draftId': ({ draftId, body }) =>
    categoryDrafts.saveDemoCategoryDraft(draftId, body),
  'POST /api/category-drafts/:draftId/request-review': ({ draftId, body }) =>
    categoryDrafts.requestDemoCategoryReview(draftId, body),
  'POST /api/category-drafts/:draftId/cancel-review-request': ({ draftId }) =>
    categoryDrafts.cancelDemoCategoryReview(draftId),
  'POST /api/category-drafts/:draftId/reject': ({ draftId, body }) =>
    categoryDrafts.rejectDemoCategoryDraft(draftId, body),
  'POST /api/category-drafts/:draftId/merge': ({ draftId }) =>
    categoryDrafts.mergeDemoCategoryDraft(draftId),
  'DELETE /api/category-drafts/:draftId': ({ draftId }) =>
    categoryDrafts.removeDemoCategoryDraft(draftId),
  'POST /api/category-drafts/:draftId/hide-from-drafts': ({ draftId }) =>
    categoryDrafts.hideDemoCategoryDraft(draftId),
  'GET /api/workspaces/:workspaceId/category-review-drafts': () =>
    reviews.demoCategoryDrafts().filter(reviews.isInReview),
  'GET /api/workspaces/:workspaceId/category-review-drafts/processed': ({ query }) =>
    reviews.demoProcessedCategoryReviews(query),
}
