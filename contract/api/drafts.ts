import type { Id, Time } from './common.ts'
import type { DocumentBody, DocumentIdentity, DocumentStatus } from './documents.ts'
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

export interface HeaderTemplate {
  readonly id: Id
  readonly name: string
  readonly headers: readonly HeaderRow[]
  readonly updatedAt: Time
}

export interface HeaderTemplateBody {
  readonly name: string
  readonly headers: readonly HeaderRowBody[]
}
