import type { CategoryDetail } from './categories.ts'
import type { Id, Time } from './common.ts'
import type {
  DocumentBody,
  DocumentDetail,
  DocumentIdentity,
  DocumentPayload,
  DocumentStatus,
  DocumentType,
} from './documents.ts'
import type { HeaderRow, HeaderRowBody } from './rows.ts'

export type DraftStatus = 'WORKING' | 'REVIEW_REQUESTED' | 'REJECTED' | 'MERGED'

export interface ReplacedSection {
  /** Named as in `changedSections`. */
  readonly section: string
  /** The official version whose text is replaced. */
  readonly versionNumber: number
}

interface DraftState {
  readonly id: Id
  /** The author's username. */
  readonly actorName: string
  /** The username of the colleague who saved it last; null after its author did. */
  readonly savedBy: string | null
  readonly status: DraftStatus
  /** False for what the history keeps, as it was decided on. A rejected draft that is open is its author's. */
  readonly isOpen: boolean
  /** The memo of the last review request. */
  readonly reviewComment: string | null
  readonly rejectionReason: string | null
  /** Korean names of the changed sections; empty when nothing differs. */
  readonly changedSections: readonly string[]
  /** What colleagues changed meanwhile in the same sections: the draft's own text takes its place. */
  readonly replacedSections: readonly ReplacedSection[]
  readonly createdAt: Time
  readonly updatedAt: Time
}

export interface DocumentDraft extends DraftState, Omit<DocumentIdentity, 'title'> {
  /** Null for a draft of a new document, also after it was merged. */
  readonly sourceDocumentId: Id | null
  /** The official version the draft started from. */
  readonly sourceVersionId: Id | null
  /** The draft's own title. */
  readonly sourceDocumentTitle: string
  readonly categoryId: Id | null
}

export interface DocumentDraftDetail extends DocumentDraft, DocumentBody {
  readonly workspaceId: Id
  readonly sortOrder: number
  /** The same rows as `headers`. */
  readonly documentHeaders: readonly HeaderRow[]
  readonly documentStatus: DocumentStatus
  /** The version that the reviewer compares with. */
  readonly reviewBaselineVersionId: Id | null
}

export interface CategoryDraft extends DraftState {
  readonly sourceCategoryId: Id | null
  readonly sourceVersionId: Id | null
  readonly sourceCategoryName: string
  readonly name: string
  readonly parentId: Id | null
  readonly sortOrder: number
}

export interface CategoryDraftDetail extends CategoryDraft {
  readonly workspaceId: Id
  readonly reviewBaselineVersionId: Id | null
  readonly baseUrl: string | null
  readonly headers: readonly HeaderRow[]
  readonly guideContent: string
}

export interface CategoryDraftBody {
  readonly name: string
  readonly baseUrl: string
  readonly headers: readonly HeaderRowBody[]
  readonly guideContent: string
}

/** The draft as the caller saw it. When it has moved on since, the call is refused with 409. */
export interface ExpectedDraft {
  readonly expectedUpdatedAt?: Time | undefined
}

/** For a save also the official version that the text was written on. What was approved since is no conflict. */
export interface ExpectedText extends ExpectedDraft {
  readonly sourceVersionId?: Id | null | undefined
}

/** For a decision also the version that the reviewer compared it with. */
export interface ExpectedReview extends ExpectedDraft {
  readonly expectedBaselineVersionId?: Id | null | undefined
}

export interface ReviewRequestBody {
  readonly comment: string
}

export interface ReviewRejectBody {
  readonly reason: string
}

export interface ReviewListQuery {
  /** Only what waits for a decision, unless all are asked for. */
  readonly scope?: 'pending' | 'all'
}

/** Which of the decided requests. */
export interface ProcessedReviewFilter {
  readonly status?: 'MERGED' | 'REJECTED'
  readonly actorName?: string
  readonly documentTitle?: string
  readonly categoryName?: string
  /** Days in Seoul, 'YYYY-MM-DD'. */
  readonly dateFrom?: string
  readonly dateTo?: string
  /** From 0. */
  readonly page?: number
  readonly size?: number
}

export interface ProcessedReviewPage<Draft> {
  readonly items: readonly Draft[]
  /** How many match the filters. */
  readonly totalCount: number
  /** How many were decided at all. */
  readonly overallCount: number
  readonly page: number
  readonly size: number
  readonly hasNext: boolean
}

export interface NewDraftQuery {
  readonly categoryId?: Id | null
  readonly documentType?: DocumentType
  /** In the language of the author; a number follows it. */
  readonly title?: string
}

export interface DraftCalls {
  'POST /api/workspaces/:workspaceId/drafts/new': {
    for: 'WORKER'
    query: NewDraftQuery
    answer: DocumentDraftDetail
  }
  'POST /api/documents/:documentId/drafts/start': {
    for: 'WORKER'
    answer: DocumentDraftDetail
  }
  'GET /api/workspaces/:workspaceId/drafts': {
    for: 'VIEWER'
    answer: readonly DocumentDraft[]
  }
  'GET /api/drafts/:draftId': {
    for: 'WORKER'
    answer: DocumentDraftDetail
    refusals: 'DRAFTS_FORBIDDEN'
  }
  'PUT /api/drafts/:draftId': {
    for: 'WORKER'
    query: ExpectedText
    body: DocumentPayload
    answer: DocumentDraftDetail
    refusals: 'VERSION_CONFLICT'
  }
  'POST /api/drafts/:draftId/request-review': {
    for: 'WORKER'
    query: ExpectedDraft
    body: ReviewRequestBody
    answer: DocumentDraftDetail
  }
  'POST /api/drafts/:draftId/cancel-review-request': {
    for: 'WORKER'
    query: ExpectedDraft
    answer: DocumentDraftDetail
  }
  'POST /api/drafts/:draftId/reject': {
    for: 'EDITOR'
    query: ExpectedReview
    body: ReviewRejectBody
    answer: DocumentDraftDetail
    refusals: 'VERSION_CONFLICT' | 'REJECT_NOT_REQUESTED'
  }
  'POST /api/drafts/:draftId/merge': {
    for: 'EDITOR'
    query: ExpectedReview
    answer: DocumentDetail
    refusals: 'VERSION_CONFLICT' | 'MERGE_NOT_REQUESTED'
  }
  'DELETE /api/drafts/:draftId': {
    for: 'WORKER'
    query: ExpectedDraft
  }
  'POST /api/drafts/:draftId/hide-from-drafts': {
    for: 'WORKER'
  }
  'GET /api/workspaces/:workspaceId/review-drafts': {
    for: 'EDITOR'
    query: ReviewListQuery
    answer: readonly DocumentDraft[]
  }
  'GET /api/workspaces/:workspaceId/review-drafts/processed': {
    for: 'EDITOR'
    query: ProcessedReviewFilter
    answer: ProcessedReviewPage<DocumentDraft>
  }

  'POST /api/categories/:categoryId/drafts/start': {
    for: 'EDITOR'
    answer: CategoryDraftDetail
  }
  'GET /api/workspaces/:workspaceId/category-drafts': {
    for: 'VIEWER'
    answer: readonly CategoryDraft[]
  }
  'GET /api/category-drafts/:draftId': {
    for: 'WORKER'
    answer: CategoryDraftDetail
    refusals: 'CATEGORY_DRAFTS_FORBIDDEN'
  }
  'PUT /api/category-drafts/:draftId': {
    for: 'WORKER'
    query: ExpectedText
    body: CategoryDraftBody
    answer: CategoryDraftDetail
    refusals: 'CATEGORY_VERSION_CONFLICT'
  }
  'POST /api/category-drafts/:draftId/request-review': {
    for: 'WORKER'
    query: ExpectedDraft
    body: ReviewRequestBody
    answer: CategoryDraftDetail
  }
  'POST /api/category-drafts/:draftId/cancel-review-request': {
    for: 'WORKER'
    query: ExpectedDraft
    answer: CategoryDraftDetail
  }
  'POST /api/category-drafts/:draftId/reject': {
    for: 'EDITOR'
    query: ExpectedReview
    body: ReviewRejectBody
    answer: CategoryDraftDetail
    refusals: 'CATEGORY_VERSION_CONFLICT' | 'REJECT_NOT_REQUESTED'
  }
  'POST /api/category-drafts/:draftId/merge': {
    for: 'EDITOR'
    query: ExpectedReview
    answer: CategoryDetail
    refusals: 'CATEGORY_VERSION_CONFLICT' | 'MERGE_NOT_REQUESTED'
  }
  'DELETE /api/category-drafts/:draftId': {
    for: 'WORKER'
    query: ExpectedDraft
  }
  'POST /api/category-drafts/:draftId/hide-from-drafts': {
    for: 'WORKER'
  }
  'GET /api/workspaces/:workspaceId/category-review-drafts': {
    for: 'EDITOR'
    query: ReviewListQuery
    answer: readonly CategoryDraft[]
  }
  'GET /api/workspaces/:workspaceId/category-review-drafts/processed': {
    for: 'EDITOR'
    query: ProcessedReviewFilter
    answer: ProcessedReviewPage<CategoryDraft>
  }
}
