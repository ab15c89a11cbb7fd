import type { Id } from '../../../contract/api/common.ts'
import { publicCall } from '../http/publicCall.ts'
import { normalizeSharedDocumentDetail } from './normalizeSharedDocumentDetail.ts'

export function getPublicShareLinkMeta(token: string) {
  return publicCall('GET /api/public-links/:token', { token })
}

export function listPublicShareDocuments(token: string, password: string | null) {
  return publicCall('GET /api/public-links/:token/documents', { token }, { password })
}

export async function getPublicShareDocument(
  token: string,
  publishedDocumentId: Id,
  password: string | null,
) {
  const detail = await publicCall(
    'GET /api/public-links/:token/documents/:publishedDocumentId',
    { token, publishedDocumentId },
    { password },
  )
  return normalizeSharedDocumentDetail(detail)
}

export function getPublicShareDocumentVersionComparison(
  token: string,
  publishedDocumentId: Id,
  password: string | null,
) {
  return publicCall(
    'GET /api/public-links/:token/documents/:publishedDocumentId/version-comparison',
    { token, publishedDocumentId },
    { password },
  )
}

export function getPublicShareCategoryPreview(
  token: string,
  categoryPath: readonly string[],
  password: string | null,
) {
  const sent = { token, query: { categoryPath } }
  return publicCall('GET /api/public-links/:token/category-preview', sent, { password })
}
