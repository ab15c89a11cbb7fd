import type { PublishedDocument, PublishedDocumentDetail } from '../../../contract/api/published.ts'

type Published = PublishedDocument & PublishedDocumentDetail

/** Serves as a list item and as its detail. */
export function aPublishedDocument(id: number, values: Partial<Published> = {}): Published {
  return {
    id,
    sourceDocumentId: id,
    sourceVersionId: id,
    versionNumber: 1,
    status: 'PUBLISHED',
    title: `Document ${id}`,
    description: '',
    documentType: 'API',
    content: '',
    method: 'GET',
    endpoint: `/things/${id}`,
    categoryPath: [],
    baseUrl: null,
    guideContent: '',
    categoryGuides: [],
    categoryHeaders: [],
    pathParameters: [],
    queryParameters: [],
    headers: [],
    requestBodyFormat: 'JSON',
    requestBodyRaw: '',
    requestFields: [],
    responseBodyFormat: 'JSON',
    responseBodyRaw: '',
    responseFields: [],
    errorResponses: [],
    publishedAt: '2026-03-01T00:00:00Z',
    updatedAt: '2026-03-01T00:00:00Z',
    hasUnseenUpdate: false,
    ...values,
  }
}
