import { EMPTY_DOCUMENT } from '../../../contract/api/documents.ts'
import type { PublishedDocument, PublishedDocumentDetail } from '../../../contract/api/published.ts'

type Published = PublishedDocument & PublishedDocumentDetail

/** Serves as a list item and as its detail. */
export function aPublishedDocument(id: number, values: Partial<Published> = {}): Published {
  return {
    ...EMPTY_DOCUMENT,
    id,
    sortOrder: id,
    sourceDocumentId: id,
    sourceVersionId: id,
    versionNumber: 1,
    status: 'PUBLISHED',
    title: `Document ${id}`,
    documentType: 'API',
    method: 'GET',
    endpoint: `/things/${id}`,
    categoryPath: [],
    baseUrl: null,
    guideContent: '',
    categoryGuides: [],
    categoryHeaders: [],
    requestBodyFormat: 'JSON',
    responseBodyFormat: 'JSON',
    publishedAt: '2026-03-01T00:00:00Z',
    updatedAt: '2026-03-01T00:00:00Z',
    hasUnseenUpdate: false,
    ...values,
  }
}
