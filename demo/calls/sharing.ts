/*
 * Maps the calls on published documents, on shares given to others and on documents received from
 * others. Published and shared answers are built from the demo's documents, and received ones come
 * from a module of their own. Several small calls are only acknowledged with fixed counts.
 */
import type { PublishedCalls } from '../../contract/api/published.ts'
import type { ReceivedCalls, ShareCalls } from '../../contract/api/shares.ts'
import * as published from '../answers/published.ts'
import * as received from '../answers/received.ts'
import { demoDirectShares } from '../answers/shares.ts'
import { findDemoDocument } from '../store.ts'
import { shareDemoDocuments } from '../writes/shares.ts'
import type { AnswersTo } from './answersTo.ts'

/**
 * Shared by accepting, declining and marking as seen, none of which changes anything here.
 */
const ONE_UPDATED = { updatedCount: 1 }

/**
 * These paths carry a published id, while the detail and comparison functions want the document,
 * so the id is resolved first.
 */
const publishedAs = published.findDemoDocumentByPublishedId

/**
 * Publishing is addressed by the document's own id, so it uses findDemoDocument and not
 * publishedAs, and leaves the versionId unread. Revoking reports as many removals as ids were
 * sent, 3 for 3, without looking at store.directShares. demoReceivedDetail is named directly and
 * so gets the whole sent object, unlike demoReceivedComparison, which gets just the id.
 */
export const sharingCalls: AnswersTo<PublishedCalls & ShareCalls & ReceivedCalls> = {
  'POST /api/documents/:documentId/versions/:versionId/publish': ({ documentId }) =>
    published.demoPublishedDetail(findDemoDocument(documentId)),
  'GET /api/workspaces/:workspaceId/shared-documents': published.demoPublishedDocuments,
  'GET /api/workspaces/:workspaceId/shared-documents/unseen-count': () => ({ count: 1 }),
  'POST /api/workspaces/:workspaceId/shared-documents/seen': () => ({ count: 0 }),
  'POST /api/workspaces/:workspaceId/shared-documents/publish-latest': () => published.BATCH_RESULT,
  'GET /api/workspaces/:workspaceId/shared-documents/category-preview': ({ query }) =>
    published.demoPublishedCategoryByPath(query),
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId': (sent) =>
    published.demoPublishedDetail(publishedAs(sent.publishedDocumentId)),
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/category-preview': (
    sent,
  ) => published.demoPublishedCategoryPreview(sent.publishedDocumentId),
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/version-comparison': (
    sent,
  ) => published.demoVersionComparison(publishedAs(sent.publishedDocumentId)),

  'GET /api/workspaces/:workspaceId/shared-documents/shares': demoDirectShares,
  'POST /api/workspaces/:workspaceId/shared-documents/shares': ({ body }) =>
    shareDemoDocuments(body),
  'POST /api/workspaces/:workspaceId/shared-documents/shares/revoke': ({ body }) => ({
    removedCount: body.shareIds.length,
  }),

  'GET /api/received-shared-documents': () => [received.demoReceivedSummary()],
  'GET /api/received-shared-documents/requests': () => [],
  'GET /api/received-shared-documents/requests/count': () => ({ count: 0 }),
  'POST /api/received-shared-documents/requests/accept': () => ONE_UPDATED,
  'POST /api/received-shared-documents/requests/decline': () => ONE_UPDATED,
  'GET /api/received-shared-documents/category-preview': () => received.RECEIVED_CATEGORY,
  'GET /api/received-shared-documents/:publishedDocumentId': received.demoReceivedDetail,
  'GET /api/received-shared-documents/:publishedDocumentId/version-comparison': (sent) =>
    received.demoReceivedComparison(sent.publishedDocumentId),
  'POST /api/received-shared-documents/:publishedDocumentId/seen': () => ONE_UPDATED,
}
