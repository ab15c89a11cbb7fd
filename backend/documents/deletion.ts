import { z } from 'zod'
import type { CategoryDeletion } from '../../contract/api/categories.ts'
import type { ExpectedDeletion, Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { documentFailure } from '../content/failures.ts'
import { publishedIds, readReach } from '../content/reach.ts'
import { list } from '../database/database.ts'
import type { DocumentPlace } from '../http/access.ts'
import { receiversOf } from '../notifications/receivers.ts'
import { documentIdsIn, renumber } from './rules.ts'

export const expectedDeletion = { expectedState: z.string().optional() }

export function deleteDocument(
  change: Change,
  { id, workspaceId, categoryId }: DocumentPlace,
  confirmed: ExpectedDeletion,
) {
  const deletion = { deletedCategoryIds: [], deletedDocumentIds: [id] }
  requireConfirmed(change, deletion, confirmed)
  deleteThings(change, workspaceId, deletion)
  renumber(change, documentIdsIn(change, workspaceId, categoryId))
}

/** Nobody deletes what came to it after they were asked. */
export function requireConfirmed(
  { database, now }: Change,
  { deletedDocumentIds, deletedCategoryIds }: CategoryDeletion,
  { expectedState }: ExpectedDeletion,
) {
  if (expectedState === undefined) return
  const { state } = readReach(database, deletedDocumentIds, deletedCategoryIds, now)
  if (state !== expectedState) throw documentFailure('DELETION_CHANGED')
}

/**
 * Deletes documents and categories with everything that hangs on them, and tells everybody whom it
 * concerns. Drafts that were decided on stay, since they are the history of the reviews.
 */
export function deleteThings(
  { database, now, send }: Change,
  workspaceId: Id,
  { deletedCategoryIds, deletedDocumentIds }: CategoryDeletion,
) {
  const documents = list(deletedDocumentIds)
  const categories = list(deletedCategoryIds)
  const published = publishedIds(database, deletedDocumentIds, deletedCategoryIds)
  const receivers = receiversOf(database, published)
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
      DELETE FROM drafts WHERE kind = ${kind} AND is_open
        AND source_id IN (SELECT value FROM json_each(${ids}))`
    database.run`
      UPDATE drafts SET hidden = 1 WHERE kind = ${kind}
        AND result_id IN (SELECT value FROM json_each(${ids}))`
  }
  // Whoever reviews the category where a document lay keeps its history.
  database.run`
    UPDATE drafts SET category_id = kept.id
    FROM documents LEFT JOIN categories AS kept ON kept.id = documents.category_id
      AND kept.id NOT IN (SELECT value FROM json_each(${categories}))
    WHERE documents.id IN (SELECT value FROM json_each(${documents}))
      AND source_id = documents.id AND kind = 'DOCUMENT' AND drafts.category_id IS NOT kept.id`
  database.run`DELETE FROM documents WHERE id IN (SELECT value FROM json_each(${documents}))`
  // What was published in a deleted category and lies elsewhere by now is read there.
  database.run`
    UPDATE published_documents
    SET category_id = (SELECT category_id FROM documents WHERE documents.id = document_id)
    WHERE category_id IN (SELECT value FROM json_each(${categories}))`
  // Their Git connections stay, and wait for another category.
  database.run`
    UPDATE git_jobs SET status = 'CANCELED', finished_at = ${now}
    WHERE finished_at IS NULL AND connection_id IN (
      SELECT id FROM git_connections WHERE category_id IN (SELECT value FROM json_each(${categories})))`
  // SQLite follows a deletion down a thousand levels at most, and an old tree may have more.
  database.run`
    UPDATE categories SET parent_id = NULL WHERE id IN (SELECT value FROM json_each(${categories}))`
  database.run`DELETE FROM categories WHERE id IN (SELECT value FROM json_each(${categories}))`

  send.toTeam('team-workflow-updated', { workspaceId, deletedCategoryIds, deletedDocumentIds })
  if (requests > 0) send.toTeam('review-updated', { workspaceId })
  if (published.length > 0) {
    send.toTeam('published-documents-updated', { workspaceId })
    send.toTeam('share-management-updated', { workspaceId })
  }
  send.notifications([...new Set([...receivers, ...informed.map((row) => row.userId)])])
}
