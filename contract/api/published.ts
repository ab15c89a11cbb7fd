import type { GuideTrailEntry } from './categories.ts'
import type { CountResult, Id, Time } from './common.ts'
import type { DocumentBody, DocumentIdentity, DocumentVersionDetail } from './documents.ts'
import type { HeaderRow } from './rows.ts'

/** The version of a document that readers see now. */
export interface PublishedVersion {
  readonly sourceDocumentId: Id
  readonly sourceVersionId: Id
  readonly versionNumber: number
  readonly status: 'PUBLISHED'
  /** Names from the root; empty for an uncategorised document. */
  readonly categoryPath: readonly string[]
  readonly baseUrl: string | null
  readonly publishedAt: Time
}

export interface PublishedDocument extends PublishedVersion, DocumentIdentity {
  /** Stable for the life of the source document. */
  readonly id: Id
  readonly updatedAt: Time
  readonly hasUnseenUpdate: boolean
}

export interface PublishedDocumentDetail extends PublishedVersion, DocumentBody {
  readonly id: Id
  /** In its category, as it is now. */
  readonly sortOrder: number
  readonly guideContent: string
  readonly categoryGuides: readonly GuideTrailEntry[]
  readonly categoryHeaders: readonly HeaderRow[]
  /** The final request headers: those of the category and of the document merged. */
  readonly headers: readonly HeaderRow[]
}

export interface CategoryPreview {
  readonly categoryPath: readonly string[]
  readonly baseUrl: string | null
  readonly categoryHeaders: readonly HeaderRow[]
  readonly guideContent: string
  readonly categoryGuides: readonly GuideTrailEntry[]
  readonly publishedDocumentId?: Id
  readonly sourceWorkspaceId?: Id
}

export interface CategoryPathQuery {
  /** Names from the root; without one, what has no category. */
  readonly categoryPath?: readonly string[]
}

export interface CategoryQuery extends CategoryPathQuery {
  /** Which of several with this path; else the first. */
  readonly categoryId?: Id | undefined
}

export interface VersionComparison {
  readonly publishedDocumentId: Id
  readonly sourceDocumentId: Id
  /** Newest first. */
  readonly versions: readonly DocumentVersionDetail[]
  /** There are more than an answer can hold. */
  readonly hasOlderVersions?: true
  readonly currentVersionId: Id
  readonly currentVersionNumber: number
  readonly currentVersion: DocumentVersionDetail
  readonly previousVersionId: Id | null
  readonly previousVersionNumber: number | null
  readonly previousVersion: DocumentVersionDetail | null
}

/** Which version the caller saw that readers have; 0 for none. */
export interface ExpectedPublication {
  readonly expectedPublishedVersionNumber?: number | undefined
}

export interface PublishLatestBody {
  readonly sourceDocumentIds: readonly Id[]
  /** The version of each that the user confirmed, in the same order. */
  readonly versionNumbers: readonly number[]
}

export interface SeenDocumentsBody {
  readonly publishedDocumentIds: readonly Id[]
}

export interface BatchPublishItem {
  readonly sourceDocumentId: Id
  readonly publishedDocumentId: Id | null
  readonly title: string
  readonly versionNumber: number | null
  readonly status: 'PUBLISHED' | 'SKIPPED'
}

export interface BatchPublishResult {
  readonly requestedCount: number
  readonly publishedCount: number
  readonly skippedCount: number
  readonly items: readonly BatchPublishItem[]
}

export interface PublishedCalls {
  'POST /api/documents/:documentId/versions/:versionId/publish': {
    for: 'ADMIN'
    query: ExpectedPublication
    answer: PublishedDocumentDetail
    refusals: 'VERSION_CONFLICT'
  }
  'GET /api/workspaces/:workspaceId/shared-documents': {
    for: 'VIEWER'
    answer: readonly PublishedDocument[]
  }
  'GET /api/workspaces/:workspaceId/shared-documents/unseen-count': {
    for: 'VIEWER'
    answer: CountResult
  }
  /** Answers how many are still unseen. */
  'POST /api/workspaces/:workspaceId/shared-documents/seen': {
    for: 'VIEWER'
    body: SeenDocumentsBody
    answer: CountResult
  }
  'POST /api/workspaces/:workspaceId/shared-documents/publish-latest': {
    for: 'ADMIN'
    body: PublishLatestBody
    answer: BatchPublishResult
  }
  'GET /api/workspaces/:workspaceId/shared-documents/category-preview': {
    for: 'VIEWER'
    query: CategoryQuery
    answer: CategoryPreview
  }
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId': {
    for: 'VIEWER'
    answer: PublishedDocumentDetail
  }
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/category-preview': {
    for: 'VIEWER'
    answer: CategoryPreview
  }
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/version-comparison': {
    for: 'VIEWER'
    answer: VersionComparison
  }
}
