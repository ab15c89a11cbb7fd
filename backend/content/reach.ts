import { hash } from 'node:crypto'
import type { CategoryImpactSummary } from '../../contract/api/categories.ts'
import type { Id, Time } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { list, type Reader } from '../database/database.ts'
import { receiversOf } from '../notifications/receivers.ts'

type Reach = Omit<
  CategoryImpactSummary,
  'categoryId' | 'categoryName' | 'descendantCategoryCount' | 'documentCount'
>

/**
 * Who else has to do with these documents and categories: readers outside, colleagues who change them, and Git. The
 * state names each thing that is counted.
 */
export function readReach(
  database: Reader,
  documentIds: readonly Id[],
  categoryIds: readonly Id[],
  now: Time,
): Reach {
  const [documents, categories] = [list(documentIds), list(categoryIds)]
  const published = publishedIds(database, documentIds, [])
  const shares = database.all<{ id: Id }>`
    SELECT id FROM direct_shares
    WHERE published_document_id IN (SELECT value FROM json_each(${list(published)}))
      AND status <> 'DECLINED'`
  const links = database.all<{ id: Id }>`
    SELECT DISTINCT link_id AS id
    FROM public_link_documents JOIN public_links ON public_links.id = link_id
    WHERE published_document_id IN (SELECT value FROM json_each(${list(published)}))
      AND revoked_at IS NULL AND (expires_at IS NULL OR expires_at > ${now})`
  const drafts = database.all<{ id: Id }>`
    SELECT id FROM drafts WHERE is_open AND (
      (kind = 'DOCUMENT' AND source_id IN (SELECT value FROM json_each(${documents}))) OR
      (kind = 'CATEGORY' AND source_id IN (SELECT value FROM json_each(${categories}))))`
  const connections = database.all<{ id: Id }>`
    SELECT id FROM git_connections WHERE category_id IN (SELECT value FROM json_each(${categories}))`
  const things = [
    documentIds,
    categoryIds,
    published,
    ...[shares, links, drafts, connections].map((rows) => rows.map(({ id }) => id)),
  ].map((ids) => ids.toSorted((one, other) => one - other))
  return {
    publishedDocumentCount: published.length,
    directShareCount: shares.length,
    publicLinkCount: links.length,
    openDraftCount: drafts.length,
    gitConnectionCount: connections.length,
    state: hash('sha1', JSON.stringify(things), 'base64url'),
  }
}

/** Published documents by their documents or by the categories in which readers see them. */
export function publishedIds(
  database: Reader,
  documentIds: readonly Id[],
  categoryIds: readonly Id[],
): readonly Id[] {
  return database.all<{ id: Id }>`
    SELECT id FROM published_documents
    WHERE document_id IN (SELECT value FROM json_each(${list(documentIds)}))
      OR category_id IN (SELECT value FROM json_each(${list(categoryIds)}))`.map((row) => row.id)
}

/** Tells everybody who reads something in these categories that it looks different now. */
export function tellReaders(
  { database, send }: Change,
  workspaceId: Id,
  categoryIds: readonly Id[],
) {
  const published = publishedIds(database, [], categoryIds)
  if (published.length === 0) return
  send.toTeam('published-documents-updated', { workspaceId })
  send.notifications(receiversOf(database, published))
}
