import type { Id } from '../../../contract/api/common.ts'
import type {
  PublishedDocument,
  PublishedDocumentDetail,
  PublishLatestBody,
} from '../../../contract/api/published.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { call } from '../http/call.ts'
import { readSharedDocumentDetail } from './sharedDocumentDetail.ts'

export function listSharedDocuments(
  workspaceId: Id,
  options?: ApiRequestOptions<readonly PublishedDocument[]>,
) {
  return call('GET /api/workspaces/:workspaceId/shared-documents', { workspaceId }, options)
}

export function getSharedDocumentUnseenCount(workspaceId: Id) {
  return call('GET /api/workspaces/:workspaceId/shared-documents/unseen-count', { workspaceId })
}

/** Answers how many are still unseen. */
export function markSharedDocumentsSeen(workspaceId: Id, publishedDocumentIds: readonly Id[]) {
  const sent = { workspaceId, body: { publishedDocumentIds } }
  return call('POST /api/workspaces/:workspaceId/shared-documents/seen', sent)
}

export function batchPublishLatestDocuments(workspaceId: Id, body: PublishLatestBody) {
  return call(
    'POST /api/workspaces/:workspaceId/shared-documents/publish-latest',
    { workspaceId, body },
    { progress: { detail: '문서를 배포하고 있습니다.' } },
  )
}

export function getSharedDocument(
  workspaceId: Id,
  publishedDocumentId: Id,
  options?: ApiRequestOptions<PublishedDocumentDetail>,
) {
  const name = 'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId'
  const sent = { workspaceId, publishedDocumentId }
  return readSharedDocumentDetail((all) => call(name, sent, all), options)
}

export function getSharedDocumentCategoryPreview(workspaceId: Id, publishedDocumentId: Id) {
  return call(
    'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/category-preview',
    { workspaceId, publishedDocumentId },
  )
}

export function getSharedCategoryPreviewByPath(
  workspaceId: Id,
  categoryPath: readonly string[],
  categoryId?: Id,
) {
  const sent = { workspaceId, query: { categoryPath, categoryId } }
  return call('GET /api/workspaces/:workspaceId/shared-documents/category-preview', sent)
}

export function getSharedDocumentVersionComparison(workspaceId: Id, publishedDocumentId: Id) {
  return call(
    'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/version-comparison',
    { workspaceId, publishedDocumentId },
  )
}
