import type { DeletionState, ExpectedDeletion, Id, Time } from './common.ts'
import type { HeaderRow, HeaderRowBody } from './rows.ts'

export interface Category {
  readonly id: Id
  readonly name: string
  readonly parentId: Id | null
  readonly sortOrder: number
  /** The category's own documents only. */
  readonly documentCount: number
}

/** What a category says itself: everything about it but its place. */
export interface CategoryContent {
  readonly name: string
  /** Null to inherit. */
  readonly baseUrl: string | null
  readonly headers: readonly HeaderRowBody[]
  readonly guideContent: string
}

export interface CategoryDetail extends Category {
  /** The category's own value; null when it inherits. */
  readonly baseUrl: string | null
  readonly effectiveBaseUrl: string | null
  readonly baseUrlInherited: boolean
  readonly baseUrlSourceCategoryId: Id | null
  readonly baseUrlSourceCategoryName: string | null
  readonly headers: readonly HeaderRow[]
  readonly effectiveHeaders: readonly HeaderRow[]
  readonly headersInherited: boolean
  readonly guideContent: string
  readonly guideTrail: readonly GuideTrailEntry[]
  readonly canEdit: boolean
}

/** One guide of the chain from the root category down to a category. */
export interface GuideTrailEntry {
  readonly categoryId: Id
  readonly categoryName: string
  readonly categoryPath: readonly string[]
  /** Among its siblings. */
  readonly sortOrder: number
  readonly guideContent: string
}

export interface CategoryCreateBody {
  readonly name: string
  readonly parentId: Id | null
}

export interface CategoryNameBody {
  readonly name: string
}

export interface CategoryMoveBody {
  readonly parentId: Id | null
  readonly targetIndex: number
}

export interface CategorySettingsBody {
  /** Empty to inherit. */
  readonly baseUrl: string
  readonly headers: readonly HeaderRowBody[]
}

export interface CategoryGuideBody {
  readonly guideContent: string
}

export interface CategoryVersion {
  readonly id: Id
  readonly versionNumber: number
  readonly name: string
  readonly createdAt: Time
}

export interface CategoryVersionDetail extends CategoryVersion {
  readonly parentId: Id | null
  readonly sortOrder: number
  readonly baseUrl: string | null
  readonly headers: readonly HeaderRow[]
  readonly guideContent: string
}

/** What a change of the category reaches, its whole subtree included. */
export interface CategoryImpactSummary extends DeletionState {
  readonly categoryId: Id
  readonly categoryName: string
  /** Without the category itself. */
  readonly descendantCategoryCount: number
  readonly documentCount: number
  readonly publishedDocumentCount: number
  readonly directShareCount: number
  readonly publicLinkCount: number
  readonly gitConnectionCount: number
  /** Drafts of the categories and of the documents in them, whoever writes them. */
  readonly openDraftCount: number
}

export interface CategoryDeletion {
  readonly deletedCategoryIds: readonly Id[]
  readonly deletedDocumentIds: readonly Id[]
}

export interface CategoryCalls {
  'GET /api/workspaces/:workspaceId/categories': {
    for: 'VIEWER'
    answer: readonly Category[]
  }
  'POST /api/workspaces/:workspaceId/categories': {
    for: 'ADMIN'
    body: CategoryCreateBody
    answer: Category
  }
  'GET /api/workspaces/:workspaceId/categories/:categoryId': {
    for: 'VIEWER'
    answer: CategoryDetail
  }
  'PUT /api/workspaces/:workspaceId/categories/:categoryId': {
    for: 'ADMIN'
    body: CategoryNameBody
    answer: CategoryDetail
  }
  'PUT /api/workspaces/:workspaceId/categories/:categoryId/settings': {
    for: 'ADMIN'
    body: CategorySettingsBody
    answer: CategoryDetail
  }
  'PUT /api/workspaces/:workspaceId/categories/:categoryId/guide': {
    for: 'ADMIN'
    body: CategoryGuideBody
    answer: CategoryDetail
  }
  'PUT /api/workspaces/:workspaceId/categories/:categoryId/move': {
    for: 'ADMIN'
    body: CategoryMoveBody
    answer: CategoryDetail
  }
  'DELETE /api/workspaces/:workspaceId/categories/:categoryId': {
    for: 'ADMIN'
    query: ExpectedDeletion
    answer: CategoryDeletion
    refusals: 'DELETION_CHANGED'
  }
  'GET /api/workspaces/:workspaceId/categories/:categoryId/impact': {
    for: 'VIEWER'
    answer: CategoryImpactSummary
  }
  'GET /api/workspaces/:workspaceId/categories/:categoryId/versions': {
    for: 'VIEWER'
    answer: readonly CategoryVersion[]
  }
  'GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId': {
    for: 'VIEWER'
    answer: CategoryVersionDetail
  }
  'POST /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId/restore': {
    for: 'ADMIN'
    /** The latest version that the caller saw. */
    query: { readonly expectedLatestVersionNumber?: number }
    answer: CategoryDetail
    refusals: 'CATEGORY_VERSION_CONFLICT'
  }
}
