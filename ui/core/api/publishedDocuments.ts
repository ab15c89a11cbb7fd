import type { CountResult, Id } from '../../../contract/api/common.ts'
import type {
  BatchPublishResult,
  CategoryPreview,
  PublishedDocument,
  PublishedDocumentDetail,
  PublishLatestBody,
  VersionComparison,
} from '../../../contract/api/published.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { queryOf } from './query.ts'
import { readSharedDocumentDetail } from './sharedDocumentDetail.ts'
import { write } from './write.ts'

export function listSharedDocuments(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly PublishedDocument[]>,
): Promise<readonly PublishedDocument[]> {
  return request(`/api/workspaces/${workspaceId}/shared-documents`, options)
}

export function getSharedDocumentUnseenCount(workspaceId: Id): Promise<CountResult> {
  return request(`/api/workspaces/${workspaceId}/shared-documents/unseen-count`)
}

/** Answers how many are still unseen. */
export function markSharedDocumentsSeen(
  workspaceId: Id,
  publishedDocumentIds: readonly Id[],
): Promise<CountResult> {
  return write('POST', `/api/workspaces/${workspaceId}/shared-documents/seen`, {
    publishedDocumentIds,
  })
}

export function batchPublishLatestDocuments(
  workspaceId: Id,
  record: PublishLatestBody,
): Promise<BatchPublishResult> {
  return write('POST', `/api/workspaces/${workspaceId}/shared-documents/publish-latest`, record, {
    progress: { detail: '문서를 배포하고 있습니다.' },
  })
}

export function getSharedDocument(
  workspaceId: Id,
  publishedDocumentId: Id,
  options?: ApiRequestOptions<PublishedDocumentDetail>,
): Promise<PublishedDocumentDetail> {
  return readSharedDocumentDetail(
    `/api/workspaces/${workspaceId}/shared-documents/${publishedDocumentId}`,
    options,
  )
}

export function getSharedDocumentCategoryPreview(
  workspaceId: Id,
  publishedDocumentId: Id,
): Promise<CategoryPreview> {
  return request(
    `/api/workspaces/${workspaceId}/shared-documents/${publishedDocumentId}/category-preview`,
  )
}

export function getSharedCategoryPreviewByPath(
  workspaceId: Id,
  categoryPath: readonly string[],
): Promise<CategoryPreview> {
  const query = queryOf({ categoryPath })
  return request(`/api/workspaces/${workspaceId}/shared-documents/category-preview${query}`)
}

export function getSharedDocumentVersionComparison(
  workspaceId: Id,
  publishedDocumentId: Id,
): Promise<VersionComparison> {
  return request(
    `/api/workspaces/${workspaceId}/shared-documents/${publishedDocumentId}/version-comparison`,
  )
}
