import type { CallName } from '../../../contract/calls.ts'

/** The reads whose answers may be kept for a moment: documents, drafts, categories and shares. */
const KEPT: ReadonlySet<CallName> = new Set<Extract<CallName, `GET ${string}`>>([
  'GET /api/documents/:documentId',
  'GET /api/documents/:documentId/versions',
  'GET /api/documents/:documentId/versions/:versionId',
  'GET /api/drafts/:draftId',
  'GET /api/category-drafts/:draftId',
  'GET /api/workspaces/:workspaceId/documents',
  'GET /api/workspaces/:workspaceId/categories',
  'GET /api/workspaces/:workspaceId/categories/:categoryId',
  'GET /api/workspaces/:workspaceId/categories/:categoryId/versions',
  'GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId',
  'GET /api/workspaces/:workspaceId/drafts',
  'GET /api/workspaces/:workspaceId/category-drafts',
  'GET /api/workspaces/:workspaceId/review-drafts',
  'GET /api/workspaces/:workspaceId/category-review-drafts',
  'GET /api/workspaces/:workspaceId/dashboard-summary',
  'GET /api/workspaces/:workspaceId/shared-documents',
  'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId',
  'GET /api/workspaces/:workspaceId/shared-documents/shares',
  'GET /api/workspaces/:workspaceId/public-links',
  'GET /api/received-shared-documents',
  'GET /api/received-shared-documents/:publishedDocumentId',
])

/** Writes that change nothing that is kept. */
const BESIDE_THE_CACHE: ReadonlySet<CallName> = new Set([
  'POST /api/notifications/read',
  'POST /api/notifications/read-all',
  'POST /api/workspaces/:workspaceId/shared-documents/seen',
])

export function mayBeKept(name: CallName): boolean {
  return KEPT.has(name)
}

export function changesNothingKept(name: CallName): boolean {
  return BESIDE_THE_CACHE.has(name)
}
