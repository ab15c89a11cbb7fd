/*
 * Turns stored document and category drafts into the list, detail and processed-review answers.
 * The lists leave out hidden drafts and approved ones that a newer approved draft of the same
 * source replaces; the detail functions apply no such filter. Both kinds take their common fields
 * from stateOf, and listedDraft and listedCategoryDraft add the rest, also for the details. The
 * processed reviews come from two fixed story drafts and not from the store.
 */
import type { Id } from '../../contract/api/common.ts'
import type {
  CategoryDraft,
  CategoryDraftDetail,
  DocumentDraft,
  DocumentDraftDetail,
  DraftStatus,
  ProcessedReviewFilter,
  ProcessedReviewPage,
} from '../../contract/api/drafts.ts'
import type { AnyDraft, StoredCategoryDraft, StoredDraft } from '../records.ts'
import { findDemoCategory, findDemoCategoryDraft, findDemoDraft, store } from '../store.ts'
import { APPROVED_CATEGORY_DRAFT, APPROVED_DRAFT } from '../story/drafts.ts'

export function demoDrafts(): readonly DocumentDraft[] {
  return withoutReplaced(store.documentDrafts).map(listedDraft)
}

export function demoCategoryDrafts(): readonly CategoryDraft[] {
  return withoutReplaced(store.categoryDrafts).map(listedCategoryDraft)
}

/**
 * Hidden drafts go first, so a hidden approved draft no longer pushes an older one of its source
 * out of the list.
 */
function withoutReplaced<Draft extends AnyDraft>(drafts: readonly Draft[]): readonly Draft[] {
  const listed = drafts.filter(({ isHidden }) => !isHidden)
  // A draft never replaces itself, since neither its time nor its id is greater than its own. Of
  // three approved drafts of one source with equal times and the ids 1, 2 and 3, just 3 stays.
  return listed.filter((draft) => !listed.some((other) => replacesInList(other, draft)))
}

/** Of the approved drafts of one source the newest is listed. */
export function replacesInList(newer: AnyDraft, older: AnyDraft): boolean {
  // A draft without a source has null here. Without the null check below, two unrelated new
  // documents would count as drafts of one source.
  const sourceId = sourceOf(older)
  return (
    sourceId !== null &&
    sourceId === sourceOf(newer) &&
    [newer, older].every(({ status }) => status === 'MERGED') &&
    (newer.updatedAt > older.updatedAt ||
      (newer.updatedAt === older.updatedAt && newer.id > older.id))
  )
}

function sourceOf(draft: AnyDraft): Id | null {
  // Tells the kinds apart by the presence of the key, so a document draft whose source is null is
  // still recognised. The id comes back without its kind: compare drafts of one kind, or document
  // 5 and category 5 would look like the same source.
  return 'sourceDocumentId' in draft ? draft.sourceDocumentId : draft.sourceCategoryId
}

export function isInReview({ status }: { readonly status: DraftStatus }): boolean {
  return status === 'REVIEW_REQUESTED'
}

/** Whether its author still has to do something. */
export function isUnfinished({ status }: { readonly status: DraftStatus }): boolean {
  return status === 'WORKING' || status === 'REJECTED'
}

export function demoDraftDetail(id: Id): DocumentDraftDetail {
  // The id that demoProcessedReviews hands out is answered from the constant, so opening that
  // entry does not depend on the store. The destructuring keeps isHidden out of the answer.
  const { isHidden: _, ...draft } = id === APPROVED_DRAFT.id ? APPROVED_DRAFT : findDemoDraft(id)
  // The listed view is spread last, so its derived fields win over stored ones of the same name.
  return { ...draft, ...listedDraft(draft), documentHeaders: draft.headers }
}

export function demoCategoryDraftDetail(id: Id): CategoryDraftDetail {
  const isHistory = id === APPROVED_CATEGORY_DRAFT.id
  const { isHidden: _, ...draft } = isHistory ? APPROVED_CATEGORY_DRAFT : findDemoCategoryDraft(id)
  return { ...draft, ...listedCategoryDraft(draft) }
}

/** The history is that of the story: the visitor's own decisions never join it. */
export function demoProcessedReviews(
  query?: ProcessedReviewFilter,
): ProcessedReviewPage<DocumentDraft> {
  return pageOf(listedDraft(APPROVED_DRAFT), query)
}

export function demoProcessedCategoryReviews(
  query?: ProcessedReviewFilter,
): ProcessedReviewPage<CategoryDraft> {
  return pageOf(listedCategoryDraft(APPROVED_CATEGORY_DRAFT), query)
}

function pageOf<Draft>(
  item: Draft,
  { size = 20 }: ProcessedReviewFilter = {},
): ProcessedReviewPage<Draft> {
  // The one item is the whole history, so the counts and the page are fixed. Only size is read
  // from the query and echoed, or 20 when it is left out.
  return { items: [item], totalCount: 1, overallCount: 1, page: 0, size, hasNext: false }
}

function listedDraft(draft: StoredDraft): DocumentDraft {
  const { sourceDocumentId, title, documentType, method, endpoint, categoryId } = draft
  // The title is the draft's own and needs no lookup of the document, which also suits a draft
  // without a source.
  return {
    ...stateOf(draft),
    sourceDocumentId,
    sourceDocumentTitle: title,
    documentType,
    method,
    endpoint,
    categoryId,
  }
}

function listedCategoryDraft(draft: StoredCategoryDraft): CategoryDraft {
  const { sourceCategoryId, name, parentId, sortOrder } = draft
  // Looked up from the category itself, so a draft that renames it shows the current name beside
  // the proposed one.
  const sourceCategoryName = findDemoCategory(sourceCategoryId).name
  return { ...stateOf(draft), sourceCategoryId, sourceCategoryName, name, parentId, sortOrder }
}

function stateOf(draft: AnyDraft) {
  // A rejected draft still counts as open; only MERGED closes one.
  return {
    id: draft.id,
    sourceVersionId: draft.sourceVersionId,
    actorName: draft.actorName,
    savedBy: draft.savedBy,
    status: draft.status,
    isOpen: draft.status !== 'MERGED',
    reviewComment: draft.reviewComment,
    rejectionReason: draft.rejectionReason,
    changedSections: draft.changedSections,
    // Nobody else changes anything during a visit.
    replacedSections: [],
    createdAt: draft.createdAt,
    updatedAt: draft.updatedAt,
  }
}
