import type { Id } from './common.ts'
import type { BodyFormat, HttpMethod } from './rows.ts'

export interface OpenApiImportBody {
  readonly content: string
  readonly fileName: string | null
  readonly sourceUrl?: string | null
  readonly skipDuplicateOperations?: boolean
  readonly uncategorizedCategoryName?: string
  /** The file describes the team's own code, and its title may be another each time. */
  readonly ownCode?: boolean
}

export interface PostmanImportBody {
  readonly content: string
  readonly fileName: string | null
  readonly uncategorizedCategoryName?: string
}

/** The state of the preview that the user confirmed. When the import would do anything else by now, it is refused. */
export interface ExpectedImport {
  readonly expectedState?: string | undefined
}

export interface ImportPreview {
  readonly detectedFormat: string
  readonly documentTitle: string
  readonly version: string | null
  readonly serverUrl: string | null
  readonly totalOperationCount: number
  readonly duplicateOperationCount: number
  readonly changedDuplicateCount?: number
  readonly unchangedDuplicateCount?: number
  readonly conflictDuplicateCount?: number
  /** Those that get another address. */
  readonly changedCategoryCount?: number
  readonly categories: readonly ImportCategory[]
  readonly uncategorizedOperations: readonly ImportOperation[]
  readonly warnings: readonly string[]
  /** Stands for all of the above, in a preview that the backend has made. */
  readonly state?: string
}

export interface ImportCategory {
  readonly name: string
  readonly description: string | null
  readonly operationCount: number
  readonly operations: readonly ImportOperation[]
}

export type ImportChangeStatus = 'CHANGED' | 'UNCHANGED' | 'CONFLICT'

export interface ImportOperation {
  /** Unique within the preview. */
  readonly operationKey: string
  readonly method: HttpMethod
  readonly endpoint: string
  readonly title: string
  readonly requestBodyFormat: BodyFormat
  readonly responseBodyFormat: BodyFormat
  readonly parameterCount: number
  readonly headerCount: number
  readonly errorResponseCount: number
  readonly duplicate: boolean
  readonly changeStatus?: ImportChangeStatus
  readonly changedSections?: readonly string[]
}

export interface OpenApiCommitResult {
  readonly createdCategoryCount: number
  readonly createdDocumentCount: number
  readonly updatedDocumentCount: number
  readonly createdDraftCount: number
  readonly skippedDocumentCount: number
  readonly createdDraftIds: readonly Id[]
  readonly firstCreatedDocumentId: Id | null
  readonly updatedDocumentIds: readonly Id[]
  /** Those that got another address. */
  readonly changedCategoryIds: readonly Id[]
}

export interface PostmanCommitResult {
  readonly createdDocumentCount: number
  readonly firstCreatedDocumentId: Id | null
}

export interface ImportCalls {
  'POST /api/workspaces/:workspaceId/imports/openapi/preview': {
    for: 'VIEWER'
    body: OpenApiImportBody
    answer: ImportPreview
  }
  'POST /api/workspaces/:workspaceId/imports/openapi/commit': {
    for: 'WORKER'
    body: OpenApiImportBody & ExpectedImport
    answer: OpenApiCommitResult
    refusals: 'IMPORT_CHANGED'
  }
  'POST /api/workspaces/:workspaceId/imports/postman/preview': {
    for: 'VIEWER'
    body: PostmanImportBody
    answer: ImportPreview
  }
  'POST /api/workspaces/:workspaceId/imports/postman/commit': {
    for: 'WORKER'
    body: PostmanImportBody & ExpectedImport
    answer: PostmanCommitResult
    refusals: 'IMPORT_CHANGED'
  }
}
