import type { Id } from '../../../contract/api/common.ts'
import type { PublicShareLinkMeta } from '../../../contract/api/links.ts'
import type {
  CategoryPreview,
  PublishedDocument,
  PublishedDocumentDetail,
  VersionComparison,
} from '../../../contract/api/published.ts'
import { publicRequest } from '../http/publicClient.ts'
import { normalizeSharedDocumentDetail } from './normalizeSharedDocumentDetail.ts'
import { queryOf } from './query.ts'

/** Null for a link without one. */
type LinkPassword = string | null

export function getPublicShareLinkMeta(token: string): Promise<PublicShareLinkMeta> {
  return publicRequest(`/api/public-links/${token}`)
}

export function listPublicShareDocuments(
  token: string,
  password: LinkPassword,
): Promise<readonly PublishedDocument[]> {
  return publicRequest(`/api/public-links/${token}/documents`, {}, password)
}

export async function getPublicShareDocument(
  token: string,
  publishedDocumentId: Id,
  password: LinkPassword,
): Promise<PublishedDocumentDetail> {
  const path = `/api/public-links/${token}/documents/${publishedDocumentId}`
  return normalizeSharedDocumentDetail(await publicRequest(path, {}, password))
}

export function getPublicShareDocumentVersionComparison(
  token: string,
  publishedDocumentId: Id,
  password: LinkPassword,
): Promise<VersionComparison> {
  return publicRequest(
    `/api/public-links/${token}/documents/${publishedDocumentId}/version-comparison`,
    {},
    password,
  )
}

export function getPublicShareCategoryPreview(
  token: string,
  categoryPath: readonly string[],
  password: LinkPassword,
): Promise<CategoryPreview> {
  const query = queryOf({ categoryPath }) || '?'
  return publicRequest(`/api/public-links/${token}/category-preview${query}`, {}, password)
}
