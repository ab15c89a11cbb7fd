import type { Id, Time } from './common.ts'
import type { DocumentIdentity } from './documents.ts'
import type {
  CategoryPathQuery,
  CategoryPreview,
  PublishedDocument,
  PublishedDocumentDetail,
  VersionComparison,
} from './published.ts'
import type { HttpMethod } from './rows.ts'
import type { ShareSourceType } from './shares.ts'

export interface PublicLinkCreateRequest {
  readonly targetType: ShareSourceType
  readonly publishedDocumentIds: readonly Id[]
  readonly label: string
  /** Null for an open link. */
  readonly password: string | null
  /** Wall-clock time in Seoul, 'YYYY-MM-DDTHH:mm'; null for never. */
  readonly expiresAt: string | null
  /** Random; the same again as long as no answer came, so that a second try makes no second link. */
  readonly requestKey: string
}

export interface PublicLinkCreateResult {
  readonly id: Id
  readonly token: string
  readonly label: string
  readonly targetType: ShareSourceType
  readonly passwordProtected: boolean
  readonly expiresAt: Time | null
  readonly createdAt: Time
  readonly documentCount: number
}

export interface PublicShareLink extends PublicLinkCreateResult {
  readonly categoryPath: readonly string[]
  readonly leadDocumentTitle: string | null
  readonly leadDocumentMethod: HttpMethod | null
  readonly leadDocumentEndpoint: string | null
  /** Set once the link was deleted. */
  readonly revokedAt: Time | null
  readonly createdByUsername: string
  readonly createdByDisplayName: string
}

export interface PublicShareLinkDocument extends DocumentIdentity {
  readonly publishedDocumentId: Id
  readonly sourceDocumentId: Id
  readonly versionNumber: number
  readonly categoryPath: readonly string[]
  readonly publishedAt: Time
}

export interface PublicLinkAccessLog {
  readonly id: Id
  readonly accessType: 'LINK_OPENED' | 'DOCUMENT_VIEWED'
  readonly accessedAt: Time
  readonly visitorLabel: string
  readonly targetLabel: string
  readonly actorUsername: string | null
  readonly actorDisplayName: string | null
  readonly clientIp: string | null
  readonly userAgent: string | null
}

export interface PublicShareLinkDetail extends PublicShareLink {
  readonly documents: readonly PublicShareLinkDocument[]
  readonly accessLogs: readonly PublicLinkAccessLog[]
}

/** What anybody who holds the link's address may read, also without its password. */
export interface PublicShareLinkMeta {
  readonly label: string
  readonly targetType: ShareSourceType
  readonly workspaceName: string
  readonly brandingName: string | null
  readonly brandingLogoDataUrl: string | null
  readonly hideQuorvaneBranding: boolean
  readonly createdByName: string
  readonly createdAt: Time
  readonly expiresAt: Time | null
  readonly passwordProtected: boolean
  readonly documentCount: number
}

export interface LinkCalls {
  'GET /api/workspaces/:workspaceId/public-links': {
    for: 'ADMIN'
    answer: readonly PublicShareLink[]
  }
  'POST /api/workspaces/:workspaceId/public-links': {
    for: 'ADMIN'
    body: PublicLinkCreateRequest
    answer: PublicLinkCreateResult
  }
  'GET /api/workspaces/:workspaceId/public-links/:linkId': {
    for: 'ADMIN'
    answer: PublicShareLinkDetail
  }
  'DELETE /api/workspaces/:workspaceId/public-links/:linkId': {
    for: 'ADMIN'
  }
  'GET /api/public-links/:token': {
    for: 'ANYONE'
    answer: PublicShareLinkMeta
  }
  'GET /api/public-links/:token/documents': {
    for: 'ANYONE'
    answer: readonly PublishedDocument[]
  }
  'GET /api/public-links/:token/documents/:publishedDocumentId': {
    for: 'ANYONE'
    answer: PublishedDocumentDetail
  }
  'GET /api/public-links/:token/documents/:publishedDocumentId/version-comparison': {
    for: 'ANYONE'
    answer: VersionComparison
  }
  'GET /api/public-links/:token/category-preview': {
    for: 'ANYONE'
    query: CategoryPathQuery
    answer: CategoryPreview
  }
}
