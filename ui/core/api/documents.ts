import type { ExpectedDeletion, Id } from '../../../contract/api/common.ts'
import type {
  DocumentListQuery,
  DocumentMoveBody,
  DocumentPayload,
} from '../../../contract/api/documents.ts'
import type { ExpectedPublication } from '../../../contract/api/published.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'

interface SaveOptions {
  readonly versionComment?: string | null
}

interface CreateOptions extends SaveOptions {
  /** The document waits for its first save. */
  readonly createInitialVersion?: false
}

/** Those of one category, with `null` those that have none, else all of the workspace. */
export function listDocuments(workspaceId: Id, category?: Id | null, options?: ApiRequestOptions) {
  const query: DocumentListQuery =
    category === null ? { uncategorized: true } : { categoryId: category }
  return call('GET /api/workspaces/:workspaceId/documents', { workspaceId, query }, options)
}

export function searchDocuments(workspaceId: Id, query: string, options?: ApiRequestOptions) {
  const sent = { workspaceId, query: { query } }
  return call('GET /api/workspaces/:workspaceId/documents/search', sent, options)
}

export function createDocument(
  workspaceId: Id,
  document: DocumentPayload,
  { createInitialVersion, versionComment = null }: CreateOptions = {},
) {
  return call('POST /api/workspaces/:workspaceId/documents', {
    workspaceId,
    query: { createInitialVersion },
    body: { document, versionComment },
  })
}

export function getDocument(documentId: Id, options?: ApiRequestOptions) {
  return call('GET /api/documents/:documentId', { documentId }, options)
}

export function updateDocument(
  documentId: Id,
  document: DocumentPayload,
  { versionComment = null }: SaveOptions = {},
) {
  return call(
    'PUT /api/documents/:documentId',
    { documentId, body: { document, versionComment } },
    { progress: { detail: '문서를 저장하고 있습니다.' } },
  )
}

export function moveDocument(documentId: Id, body: DocumentMoveBody) {
  return call('PUT /api/documents/:documentId/move', { documentId, body })
}

export function deleteDocument(documentId: Id, query: ExpectedDeletion) {
  return call('DELETE /api/documents/:documentId', { documentId, query })
}

export function getDocumentImpactSummary(documentId: Id, options?: ApiRequestOptions) {
  return call('GET /api/documents/:documentId/impact', { documentId }, options)
}

export function listDocumentVersions(documentId: Id) {
  return call('GET /api/documents/:documentId/versions', { documentId })
}

export function getDocumentVersion(documentId: Id, versionId: Id, options?: ApiRequestOptions) {
  return call(
    'GET /api/documents/:documentId/versions/:versionId',
    { documentId, versionId },
    options,
  )
}

export function restoreDocumentVersion(
  documentId: Id,
  versionId: Id,
  expectedLatestVersionNumber?: number,
) {
  const sent = { documentId, versionId, query: { expectedLatestVersionNumber } }
  return call('POST /api/documents/:documentId/versions/:versionId/restore', sent)
}

export function publishDocumentVersion(documentId: Id, versionId: Id, query: ExpectedPublication) {
  return call(
    'POST /api/documents/:documentId/versions/:versionId/publish',
    { documentId, versionId, query },
    { progress: { detail: '문서를 배포하고 있습니다.' } },
  )
}
