import type { Id } from '../../contract/api/common.ts'
import type { DocumentImpactSummary } from '../../contract/api/documents.ts'
import type { Change } from '../base/change.ts'
import { list, type Reader } from '../base/database.ts'

type Reach = Pick<DocumentImpactSummary, 'directShareCount' | 'publicLinkCount'>

/** How many shares and links hold at least one of these documents. There are none of either yet. */
export function readReach(_database: Reader, _documentIds: readonly Id[]): Reach {
  return { directShareCount: 0, publicLinkCount: 0 }
}

/** Tells everybody who reads published documents that something about these is different. */
export function tellReaders(
  { database, send }: Change,
  workspaceId: Id,
  documentIds: readonly Id[],
) {
  const published = database.count`
    SELECT count(*) FROM documents
    WHERE id IN (SELECT value FROM json_each(${list(documentIds)}))
      AND published_version_number IS NOT NULL`
  if (published > 0) send.toTeam('published-documents-updated', { workspaceId })
}
