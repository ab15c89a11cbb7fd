import type { CategoryDeletion } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type { DocumentPlace } from '../base/access.ts'
import type { Change } from '../base/change.ts'
import { list } from '../base/database.ts'
import { documentIdsIn, renumber } from './rules.ts'

export function deleteDocument(change: Change, { id, workspaceId, categoryId }: DocumentPlace) {
  deleteThings(change, workspaceId, { deletedCategoryIds: [], deletedDocumentIds: [id] })
  renumber(change, documentIdsIn(change, workspaceId, categoryId))
}

/**
 * Deletes documents and categories with everything that hangs on them, and tells everybody whom it
 * concerns. Approved drafts stay, since they are the history of the reviews.
 */
export function deleteThings(
  { database, send }: Change,
  workspaceId: Id,
  { deletedCategoryIds, deletedDocumentIds }: CategoryDeletion,
) {
  const documents = list(deletedDocumentIds)
  const categories = list(deletedCategoryIds)
  const published = database.count`
    SELECT count(*) FROM documents
    WHERE id IN (SELECT value FROM json_each(${documents})) AND published_version_number IS NOT NULL`
  const requests = database.count`
    SELECT count(*) FROM drafts WHERE status = 'REVIEW_REQUESTED' AND (
      (kind = 'DOCUMENT' AND source_id IN (SELECT value FROM json_each(${documents}))) OR
      (kind = 'CATEGORY' AND source_id IN (SELECT value FROM json_each(${categories}))))`
  const informed = database.all<{ userId: Id }>`
    SELECT DISTINCT user_id AS userId FROM notifications
    WHERE source_document_id IN (SELECT value FROM json_each(${documents}))`

  for (const [kind, ids] of [
    ['DOCUMENT', documents],
    ['CATEGORY', categories],
  ] as const) {
    database.run`
      DELETE FROM drafts WHERE kind = ${kind} AND status <> 'MERGED'
        AND source_id IN (SELECT value FROM json_each(${ids}))`
    database.run`
      UPDATE drafts SET hidden = 1 WHERE kind = ${kind}
        AND source_id IN (SELECT value FROM json_each(${ids}))`
  }
  database.run`DELETE FROM documents WHERE id IN (SELECT value FROM json_each(${documents}))`
  database.run`DELETE FROM categories WHERE id IN (SELECT value FROM json_each(${categories}))`

  send.toTeam('team-workflow-updated', { workspaceId, deletedCategoryIds, deletedDocumentIds })
  if (requests > 0) send.toTeam('review-updated', { workspaceId })
  if (published > 0) {
    send.toTeam('published-documents-updated', { workspaceId })
    send.toTeam('share-management-updated', { workspaceId })
  }
  send.notifications(informed.map((row) => row.userId))
}
