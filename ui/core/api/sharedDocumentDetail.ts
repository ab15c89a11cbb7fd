import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { ApiRequestOptions } from '../http/apiCall.ts'
import { normalizeSharedDocumentDetail } from './normalizeSharedDocumentDetail.ts'

type Options = ApiRequestOptions<PublishedDocumentDetail>

/** Reads a published document; a newer answer that arrives later has the same form. */
export async function readSharedDocumentDetail(
  read: (options: Options) => Promise<PublishedDocumentDetail>,
  { onRevalidated, ...options }: Options = {},
) {
  const detail = await read({
    ...options,
    onRevalidated:
      onRevalidated && ((newer) => onRevalidated(normalizeSharedDocumentDetail(newer))),
  })
  return normalizeSharedDocumentDetail(detail)
}
