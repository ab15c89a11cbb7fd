import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { request } from '../http/request.ts'
import { normalizeSharedDocumentDetail } from './normalizeSharedDocumentDetail.ts'

/** Reads a published document; a newer answer that arrives later has the same form. */
export async function readSharedDocumentDetail(
  path: string,
  { onRevalidated, ...options }: ApiRequestOptions<PublishedDocumentDetail> = {},
): Promise<PublishedDocumentDetail> {
  const detail = await request<PublishedDocumentDetail>(path, {
    ...options,
    onRevalidated:
      onRevalidated && ((newer) => onRevalidated(normalizeSharedDocumentDetail(newer))),
  })
  return normalizeSharedDocumentDetail(detail)
}
