import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { ReceivedSharedDocument, ShareIdsBody } from '../../../contract/api/shares.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'
import { readSharedDocumentDetail } from './sharedDocumentDetail.ts'

/** The workspace the user looks from: what was shared with it is there too. */
type Viewpoint = Id | null

export function listReceivedSharedDocuments(
  workspaceId: Viewpoint,
  options?: ApiRequestOptions<readonly ReceivedSharedDocument[]>,
) {
  return call('GET /api/received-shared-documents', { query: { workspaceId } }, options)
}

export function getReceivedSharedDocument(
  workspaceId: Viewpoint,
  publishedDocumentId: Id,
  options?: ApiRequestOptions<PublishedDocumentDetail>,
) {
  const name = 'GET /api/received-shared-documents/:publishedDocumentId'
  const sent = { publishedDocumentId, query: { workspaceId } }
  return readSharedDocumentDetail((all) => call(name, sent, all), options)
}

export function getReceivedSharedCategoryPreview(
  workspaceId: Viewpoint,
  sourceWorkspaceId: Id,
  categoryPath: readonly string[],
  categoryId?: Id,
) {
  const query = { workspaceId, sourceWorkspaceId, categoryPath, categoryId }
  return call('GET /api/received-shared-documents/category-preview', { query })
}

export function markReceivedSharedDocumentSeen(workspaceId: Viewpoint, publishedDocumentId: Id) {
  const sent = { publishedDocumentId, query: { workspaceId } }
  return call('POST /api/received-shared-documents/:publishedDocumentId/seen', sent)
}

export function getReceivedSharedDocumentVersionComparison(
  workspaceId: Viewpoint,
  publishedDocumentId: Id,
) {
  const sent = { publishedDocumentId, query: { workspaceId } }
  return call('GET /api/received-shared-documents/:publishedDocumentId/version-comparison', sent)
}

export function listPendingReceivedShareRequests(
  workspaceId: Viewpoint,
  options?: ApiRequestOptions,
) {
  return call('GET /api/received-shared-documents/requests', { query: { workspaceId } }, options)
}

export function getPendingReceivedShareRequestCount(workspaceId: Viewpoint) {
  return call('GET /api/received-shared-documents/requests/count', { query: { workspaceId } })
}

export function acceptReceivedShareRequests(body: ShareIdsBody) {
  return call('POST /api/received-shared-documents/requests/accept', { body })
}

export function declineReceivedShareRequests(body: ShareIdsBody) {
  return call('POST /api/received-shared-documents/requests/decline', { body })
}
