import type { CategoryDetail } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type {
  CategoryDraftBody,
  CategoryDraftDetail,
  ReviewRejectBody,
  ReviewRequestBody,
} from '../../contract/api/drafts.ts'
import { mergeCategory } from '../../contract/merge/mergeCategory.ts'
import { demoCategoryDetail } from '../answers/categories.ts'
import { demoCategoryDraftDetail, isInReview, isUnfinished } from '../answers/reviews.ts'
import type { StoredCategoryDraft } from '../records.ts'
import { refuse } from '../refusals.ts'
import { findDemoCategory, findDemoCategoryDraft, replaced, store, withId } from '../store.ts'
import { APPROVED_CATEGORY_DRAFT, copyOfCategory } from '../story/drafts.ts'
import { VISITOR } from '../story/people.ts'
import { settingsOf } from './creations.ts'
import { newDraftState, rejection, saverOf, withHidden } from './reviewSteps.ts'

/** Goes on with the visitor's open draft of the category, if there is one. */
export function startDemoCategoryDraft(categoryId: Id): CategoryDraftDetail {
  const category = withId(store.categories, categoryId) ?? refuse('SOURCE_NOT_FOUND')
  const own = store.categoryDrafts.filter(
    (draft) => draft.sourceCategoryId === categoryId && draft.actorName === VISITOR.username,
  )
  if (own.some(isInReview)) refuse('CATEGORY_REVIEW_PENDING')
  const open = own.find(isUnfinished)
  if (open) return demoCategoryDraftDetail(open.id)
  const draft = { ...copyOfCategory(category), ...newDraftState(takeId()) }
  store.categoryDrafts = [draft, ...store.categoryDrafts]
  return demoCategoryDraftDetail(draft.id)
}

export function saveDemoCategoryDraft(id: Id, sent: CategoryDraftBody): CategoryDraftDetail {
  const draft = findDemoCategoryDraft(id)
  if (!isUnfinished(draft)) refuse('CATEGORY_DRAFT_NOT_EDITABLE')
  const changedSections = ['카테고리 설정']
  const content = { name: sent.name, ...settingsOf(draft, sent) }
  return change(id, { ...content, ...saverOf(draft), changedSections })
}

export function requestDemoCategoryReview(
  id: Id,
  { comment }: ReviewRequestBody,
): CategoryDraftDetail {
  const draft = findDemoCategoryDraft(id)
  if (!isUnfinished(draft) || draft.changedSections.length === 0) refuse('NO_CHANGES')
  return change(id, { status: 'REVIEW_REQUESTED', reviewComment: comment })
}

export function cancelDemoCategoryReview(id: Id): CategoryDraftDetail {
  return change(id, { status: 'WORKING' })
}

export function rejectDemoCategoryDraft(id: Id, sent: ReviewRejectBody): CategoryDraftDetail {
  return change(id, rejection(sent))
}

export function mergeDemoCategoryDraft(id: Id): CategoryDetail {
  const draft = findDemoCategoryDraft(id)
  if (!isInReview(draft)) refuse('MERGE_NOT_REQUESTED')
  const category = findDemoCategory(draft.sourceCategoryId)
  const { name, baseUrl, headers, guideContent } = draft
  // A move made since the draft began stays.
  const approved = { ...category, name, baseUrl, headers, guideContent }
  store.categories = replaced(store.categories, approved)
  change(id, { status: 'MERGED' })
  for (const other of store.categoryDrafts) {
    if (other.sourceCategoryId !== category.id || other.status === 'MERGED') continue
    // Its approval must not undo this one.
    const { content } = mergeCategory(category, other, approved)
    change(other.id, {
      name: content.name,
      ...settingsOf(other, { ...content, baseUrl: content.baseUrl ?? '' }),
    })
  }
  return demoCategoryDetail(category.id)
}

export function removeDemoCategoryDraft(id: Id): void {
  const draft = findDemoCategoryDraft(id)
  store.categoryDrafts = store.categoryDrafts.filter((other) => other !== draft)
}

export function hideDemoCategoryDraft(id: Id): void {
  store.categoryDrafts = withHidden(store.categoryDrafts, findDemoCategoryDraft(id))
}

/** The id of the approved draft in the history lies among the new ones. */
function takeId(): Id {
  const id = store.nextCategoryDraftId++
  return id === APPROVED_CATEGORY_DRAFT.id ? takeId() : id
}

function change(id: Id, changes: Partial<StoredCategoryDraft>): CategoryDraftDetail {
  const draft = { ...findDemoCategoryDraft(id), ...changes, updatedAt: new Date().toISOString() }
  store.categoryDrafts = replaced(store.categoryDrafts, draft)
  return demoCategoryDraftDetail(id)
}
