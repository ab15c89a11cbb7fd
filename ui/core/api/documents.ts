import type { Id } from '../../../contract/api/common.ts'
import type {
  DocumentDetail,
  DocumentImpactSummary,
  DocumentMoveBody,
  DocumentPayload,
  DocumentSaveBody,
  DocumentSearchHit,
  DocumentSummary,
  DocumentVersion,
  DocumentVersionDetail,
} from '../../../contract/api/documents.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { queryOf } from './query.ts'
import { write } from './write.ts'

interface SaveOptions {
  readonly versionComment?: string | null
}

interface CreateOptions extends SaveOptions {
  /** True unless the document is to wait for its first save. */
  readonly createInitialVersion?: boolean
}

export function listDocuments(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly DocumentSummary[]>,
): Promise<readonly DocumentSummary[]> {
  return request(`/api/workspaces/${workspaceId}/documents`, options)
}

export function searchDocuments(
  workspaceId: Id,
  query: string,
  options?: ApiRequestOptions<readonly DocumentSearchHit[]>,
): Promise<readonly DocumentSearchHit[]> {
  return request(`/api/workspaces/${workspaceId}/documents/search${queryOf({ query })}`, options)
}

export function createDocument(
  workspaceId: Id,
  document: DocumentPayload,
  { createInitialVersion = true, versionComment = null }: CreateOptions = {},
): Promise<DocumentDetail> {
  const query = createInitialVersion ? '' : '?createInitialVersion=false'
  const body: DocumentSaveBody = { document, versionComment }
  return write('POST', `/api/workspaces/${workspaceId}/documents${query}`, body)
}

export function getDocument(
  documentId: Id,
  options?: ApiRequestOptions<DocumentDetail>,
): Promise<DocumentDetail> {
  return request(`/api/documents/${documentId}`, options)
}

export function updateDocument(
  documentId: Id,
  document: DocumentPayload,
  { versionComment = null }: SaveOptions = {},
): Promise<DocumentDetail> {
  const body: DocumentSaveBody = { document, versionComment }
  return write('PUT', `/api/documents/${documentId}`, body, {
    progress: { detail: '문서를 저장하고 있습니다.' },
  })
}

export function moveDocument(documentId: Id, record: DocumentMoveBody): Promise<DocumentDetail> {
  return write('PUT', `/api/documents/${documentId}/move`, record)
}

export function deleteDocument(documentId: Id): Promise<void> {
  return write('DELETE', `/api/documents/${documentId}`)
}

export function getDocumentImpactSummary(
  documentId: Id,
  options?: ApiRequestOptions<DocumentImpactSummary>,
): Promise<DocumentImpactSummary> {
  return request(`/api/documents/${documentId}/impact`, options)
}

export function listDocumentVersions(documentId: Id): Promise<readonly DocumentVersion[]> {
  return request(`/api/documents/${documentId}/versions`)
}

export function getDocumentVersion(
  documentId: Id,
  versionId: Id,
  options?: ApiRequestOptions<DocumentVersionDetail>,
): Promise<DocumentVersionDetail> {
  return request(`/api/documents/${documentId}/versions/${versionId}`, options)
}

export function restoreDocumentVersion(
  documentId: Id,
  versionId: Id,
  expectedLatestVersionNumber?: number | null,
): Promise<DocumentDetail> {
  return write(
    'POST',
    `/api/documents/${documentId}/versions/${versionId}/restore${queryOf({ expectedLatestVersionNumber })}`,
  )
}

export function publishDocumentVersion(
  documentId: Id,
  versionId: Id,
): Promise<PublishedDocumentDetail> {
  return write('POST', `/api/documents/${documentId}/versions/${versionId}/publish`, undefined, {
    progress: { detail: '문서를 배포하고 있습니다.' },
  })
}
