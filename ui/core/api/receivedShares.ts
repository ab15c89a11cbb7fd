import type { CountResult, Id, UpdatedResult } from '../../../contract/api/common.ts'
import type {
  CategoryPreview,
  PublishedDocumentDetail,
  VersionComparison,
} from '../../../contract/api/published.ts'
import type {
  ReceivedSharedDocument,
  ReceivedShareRequest,
  ShareIdsBody,
} from '../../../contract/api/shares.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { queryOf } from './query.ts'
import { readSharedDocumentDetail } from './sharedDocumentDetail.ts'
import { write } from './write.ts'

/** The workspace the user looks from: what was shared with it is there too. */
type Viewpoint = Id | null

export function listReceivedSharedDocuments(
  workspaceId: Viewpoint,
  options?: ApiRequestOptions<readonly ReceivedSharedDocument[]>,
): Promise<readonly ReceivedSharedDocument[]> {
  return request(`/api/received-shared-documents${queryOf({ workspaceId })}`, options)
}

export function getReceivedSharedDocument(
  workspaceId: Viewpoint,
  publishedDocumentId: Id,
  options?: ApiRequestOptions<PublishedDocumentDetail>,
): Promise<PublishedDocumentDetail> {
  return readSharedDocumentDetail(
    `/api/received-shared-documents/${publishedDocumentId}${queryOf({ workspaceId })}`,
    options,
  )
}

export function getReceivedSharedCategoryPreview(
  workspaceId: Viewpoint,
  sourceWorkspaceId: Id,
  categoryPath: readonly string[],
): Promise<CategoryPreview> {
  return request(
    `/api/received-shared-documents/category-preview${queryOf({ workspaceId, sourceWorkspaceId, categoryPath })}`,
  )
}

export function markReceivedSharedDocumentSeen(
  workspaceId: Viewpoint,
  publishedDocumentId: Id,
): Promise<UpdatedResult> {
  return write(
    'POST',
    `/api/received-shared-documents/${publishedDocumentId}/seen${queryOf({ workspaceId })}`,
  )
}

export function getReceivedSharedDocumentVersionComparison(
  workspaceId: Viewpoint,
  publishedDocumentId: Id,
): Promise<VersionComparison> {
  return request(
    `/api/received-shared-documents/${publishedDocumentId}/version-comparison${queryOf({ workspaceId })}`,
  )
}

export function listPendingReceivedShareRequests(
  workspaceId: Viewpoint,
  options?: ApiRequestOptions<readonly ReceivedShareRequest[]>,
): Promise<readonly ReceivedShareRequest[]> {
  return request(`/api/received-shared-documents/requests${queryOf({ workspaceId })}`, options)
}

export function getPendingReceivedShareRequestCount(workspaceId: Viewpoint): Promise<CountResult> {
  return request(`/api/received-shared-documents/requests/count${queryOf({ workspaceId })}`)
}

export function acceptReceivedShareRequests(record: ShareIdsBody): Promise<UpdatedResult> {
  return write('POST', '/api/received-shared-documents/requests/accept', record)
}

export function declineReceivedShareRequests(record: ShareIdsBody): Promise<UpdatedResult> {
  return write('POST', '/api/received-shared-documents/requests/decline', record)
}
