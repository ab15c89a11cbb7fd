import type { Id, Time } from '../../contract/api/common.ts'
import type { DocumentImpactSummary } from '../../contract/api/documents.ts'
import type { Change } from '../base/change.ts'
import { list, type Reader } from '../base/database.ts'
import { receiversOf } from '../notifications/receivers.ts'

type Reach = Pick<DocumentImpactSummary, 'directShareCount' | 'publicLinkCount' | 'openDraftCount'>

/** Who else has to do with these documents and categories: readers outside, and colleagues who change them. */
export function readReach(
  database: Reader,
  documentIds: readonly Id[],
  categoryIds: readonly Id[],
  now: Time,
): Reach {
  const published = list(publishedIds(database, documentIds, []))
  return {
    directShareCount: database.count`
      SELECT count(*) FROM direct_shares
      WHERE published_document_id IN (SELECT value FROM json_each(${published}))
        AND status <> 'DECLINED'`,
    publicLinkCount: database.count`
      SELECT count(DISTINCT link_id)
      FROM public_link_documents JOIN public_links ON public_links.id = link_id
      WHERE published_document_id IN (SELECT value FROM json_each(${published}))
        AND revoked_at IS NULL AND (expires_at IS NULL OR expires_at > ${now})`,
    openDraftCount: database.count`
      SELECT count(*) FROM drafts WHERE is_open AND (
        (kind = 'DOCUMENT' AND source_id IN (SELECT value FROM json_each(${list(documentIds)}))) OR
        (kind = 'CATEGORY' AND source_id IN (SELECT value FROM json_each(${list(categoryIds)}))))`,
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
