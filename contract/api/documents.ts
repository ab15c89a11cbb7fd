import type { DeletionState, ExpectedDeletion, Id, Time } from './common.ts'
import type {
  BodyFieldRow,
  BodyFieldRowBody,
  BodyFormat,
  ErrorResponse,
  ErrorResponseBody,
  HeaderRow,
  HeaderRowBody,
  HttpMethod,
  ParameterRow,
  ParameterRowBody,
} from './rows.ts'

export const DOCUMENT_TYPES = ['API', 'INTERFACE', 'TEXT'] as const
export type DocumentType = (typeof DOCUMENT_TYPES)[number]
export const DOCUMENT_STATUSES = ['DRAFT', 'REVIEW_REQUESTED', 'PUBLISHED'] as const
export type DocumentStatus = (typeof DOCUMENT_STATUSES)[number]

/** What names a document wherever it is listed. */
export interface DocumentIdentity {
  readonly title: string
  readonly documentType: DocumentType
  /** Null unless the document is an `API` one. */
  readonly method: HttpMethod | null
  /** The path template, "/orders/{orderId}"; null unless the document is an `API` one. */
  readonly endpoint: string | null
}

interface DocumentContent<Parameter, Header, Field, Failure>
  extends DocumentIdentity,
    ApiContent<Parameter, Header, Field, Failure> {
  readonly description: string
  /** `TEXT`: guide HTML. `INTERFACE`: JSON text. `API`: empty. */
  readonly content: string
}

/** What only `API` documents say; in the others it is `NO_API`. */
interface ApiContent<Parameter, Header, Field, Failure>
  extends Pick<DocumentIdentity, 'method' | 'endpoint'> {
  readonly pathParameters: readonly Parameter[]
  readonly queryParameters: readonly Parameter[]
  /** The document's own headers only. */
  readonly headers: readonly Header[]
  readonly requestBodyFormat: BodyFormat
  readonly requestBodyRaw: string
  readonly requestFields: readonly Field[]
  readonly responseBodyFormat: BodyFormat
  readonly responseBodyRaw: string
  readonly responseFields: readonly Field[]
  readonly errorResponses: readonly Failure[]
}

export const NO_API: ApiContent<never, never, never, never> = {
  method: null,
  endpoint: null,
  pathParameters: [],
  queryParameters: [],
  headers: [],
  requestBodyFormat: 'NONE',
  requestBodyRaw: '',
  requestFields: [],
  responseBodyFormat: 'NONE',
  responseBodyRaw: '',
  responseFields: [],
  errorResponses: [],
}

/** Korean source texts. */
export const NEW_DOCUMENT_TITLES: Readonly<Record<DocumentType, string>> = {
  API: '새 API 문서',
  TEXT: '새 일반 문서',
  INTERFACE: '새 인터페이스 명세',
}

/** A document of any type that says nothing yet. */
export const EMPTY_DOCUMENT: Omit<DocumentContent<never, never, never, never>, 'documentType'> = {
  ...NO_API,
  title: '',
  description: '',
  content: '',
}

/** The content of a document as the server answers it, in details, drafts and versions. */
export type DocumentBody = DocumentContent<ParameterRow, HeaderRow, BodyFieldRow, ErrorResponse>

/** The content of a document as the client sends it: its rows have no ids yet. */
export type DocumentBodyInput = DocumentContent<
  ParameterRowBody,
  HeaderRowBody,
  BodyFieldRowBody,
  ErrorResponseBody
>

export interface DocumentPayload extends DocumentBodyInput {
  readonly status: DocumentStatus
  readonly categoryId: Id | null
  readonly sortOrder: number
  readonly expectedLatestVersionNumber: number | null
}

export interface DocumentSaveBody {
  readonly document: DocumentPayload
  readonly versionComment: string | null
}

export interface DocumentMoveBody {
  readonly categoryId: Id | null
  /** The place among the destination's documents after the moved one is taken out. */
  readonly targetIndex: number
  readonly expectedLatestVersionNumber: number | null
}

export interface DocumentDetail extends DocumentBody {
  readonly id: Id
  readonly workspaceId: Id
  readonly status: DocumentStatus
  readonly categoryId: Id | null
  readonly sortOrder: number
  /** Null until the first save. */
  readonly latestVersionNumber: number | null
  /** Null while never published. */
  readonly publishedVersionNumber: number | null
  readonly pendingReviewCount: number
  readonly canEdit: boolean
  readonly canPublish: boolean
  readonly createdAt: Time
  readonly updatedAt: Time
  readonly effectiveCategoryBaseUrl: string | null
  readonly effectiveCategoryHeaders: readonly HeaderRow[]
  readonly categoryBaseUrlInherited: boolean
  readonly categoryBaseUrlSourceCategoryName: string | null
  readonly categoryHeadersInherited: boolean
}

export interface DocumentSummary extends DocumentIdentity {
  readonly id: Id
  readonly status: DocumentStatus
  readonly categoryId: Id | null
  readonly sortOrder: number
  readonly pendingReviewCount: number
  readonly publishedVersionNumber: number | null
  readonly latestVersionNumber: number | null
}

/** In the order in which a match is reported. */
export const DOCUMENT_SEARCH_PLACES = [
  'TITLE',
  'CATEGORY',
  'ENDPOINT',
  'CONTENT',
  'REQUEST',
  'RESPONSE',
  'ERROR',
] as const
export type DocumentSearchPlace = (typeof DOCUMENT_SEARCH_PLACES)[number]

export interface DocumentSearchHit {
  readonly documentId: Id
  readonly matchedIn: DocumentSearchPlace
}

export interface DocumentVersion extends DocumentIdentity {
  readonly id: Id
  readonly versionNumber: number
  readonly status: DocumentStatus
  readonly createdAt: Time
  readonly versionComment: string | null
  /** True on the one version that readers see now. */
  readonly published: boolean
  readonly publishedAt: Time | null
  readonly publishedByName: string | null
}

export interface DocumentVersionDetail extends DocumentVersion, DocumentBody {
  readonly categoryId: Id | null
  readonly sortOrder: number
  /** The same rows as `headers`. */
  readonly documentHeaders: readonly HeaderRow[]
}

export interface DocumentImpactSummary extends DeletionState {
  readonly documentId: Id
  readonly documentTitle: string
  readonly publishedVersionNumber: number | null
  readonly directShareCount: number
  readonly publicLinkCount: number
  /** Everybody's, also those that wait for review. */
  readonly openDraftCount: number
}

/** All documents of the workspace, those of one category itself, or those of none. */
export type DocumentListQuery =
  | { readonly categoryId?: Id; readonly uncategorized?: undefined }
  | { readonly categoryId?: undefined; readonly uncategorized: true }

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

export interface DocumentCalls {
  'GET /api/workspaces/:workspaceId/documents': {
    for: 'VIEWER'
    query: DocumentListQuery
    answer: readonly DocumentSummary[]
  }
  'GET /api/workspaces/:workspaceId/documents/search': {
    for: 'VIEWER'
    query: { readonly query?: string }
    answer: readonly DocumentSearchHit[]
  }
  'POST /api/workspaces/:workspaceId/documents': {
    for: 'ADMIN'
    /** True unless the document is to wait for its first save. */
    query: { readonly createInitialVersion?: boolean }
    body: DocumentSaveBody
    answer: DocumentDetail
  }
  'GET /api/workspaces/:workspaceId/header-templates': {
    for: 'VIEWER'
    answer: readonly HeaderTemplate[]
  }
  'POST /api/workspaces/:workspaceId/header-templates': {
    for: 'WORKER'
    body: HeaderTemplateBody
    answer: HeaderTemplate
  }
  'GET /api/documents/:documentId': {
    for: 'VIEWER'
    answer: DocumentDetail
  }
  'PUT /api/documents/:documentId': {
    for: 'ADMIN'
    body: DocumentSaveBody
    answer: DocumentDetail
    refusals: 'VERSION_CONFLICT'
  }
  'PUT /api/documents/:documentId/move': {
    for: 'ADMIN'
    body: DocumentMoveBody
    answer: DocumentDetail
  }
  'DELETE /api/documents/:documentId': {
    for: 'ADMIN'
    query: ExpectedDeletion
    refusals: 'DELETION_CHANGED'
  }
  'GET /api/documents/:documentId/impact': {
    for: 'VIEWER'
    answer: DocumentImpactSummary
  }
  'GET /api/documents/:documentId/versions': {
    for: 'VIEWER'
    answer: readonly DocumentVersion[]
  }
  'GET /api/documents/:documentId/versions/:versionId': {
    for: 'VIEWER'
    answer: DocumentVersionDetail
  }
  'POST /api/documents/:documentId/versions/:versionId/restore': {
    for: 'ADMIN'
    /** The latest version that the caller saw. */
    query: { readonly expectedLatestVersionNumber?: number }
    answer: DocumentDetail
    refusals: 'VERSION_CONFLICT'
  }
}
