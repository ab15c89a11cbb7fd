import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'

/** Versions that were published long ago lack some of the lists. */
export function normalizeSharedDocumentDetail(
  detail: PublishedDocumentDetail,
): PublishedDocumentDetail {
  const lists: Lists<PublishedDocumentDetail> = {
    categoryPath: listOf(detail.categoryPath),
    categoryGuides: listOf(detail.categoryGuides),
    categoryHeaders: listOf(detail.categoryHeaders),
    pathParameters: listOf(detail.pathParameters),
    queryParameters: listOf(detail.queryParameters),
    headers: listOf(detail.headers),
    requestFields: listOf(detail.requestFields),
    responseFields: listOf(detail.responseFields),
    errorResponses: listOf(detail.errorResponses).map((response) => ({
      ...response,
      fields: listOf(response.fields),
    })),
  }
  return { ...detail, ...lists }
}

/** All members that are lists. */
type Lists<Whole> = {
  [Member in keyof Whole as Whole[Member] extends readonly unknown[]
    ? Member
    : never]: Whole[Member]
}

function listOf<Item>(value: readonly Item[]): readonly Item[] {
  return Array.isArray(value) ? value : []
}
