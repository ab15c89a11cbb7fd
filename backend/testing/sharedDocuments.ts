import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { EMPTY_API } from '../content/content.ts'
import { toStored } from '../content/stored.ts'
import { addSavedDocument, addVersion } from '../documents/rules.ts'

/** Documents whose first version a partner has accepted, while the second is not published yet. */
export function addSharedDocuments(change: Change, workspaceId: Id, partnerId: Id, count: number) {
  const { database, now } = change
  const content = toStored(EMPTY_API)
  const added = Array.from({ length: count }, () => {
    const { id, documentId } = addSavedDocument(change, workspaceId, null, content, null)
    addVersion(change, documentId, content, null)
    database.run`UPDATE documents SET published_version_number = 1 WHERE id = ${documentId}`
    database.run`UPDATE document_versions SET published_at = ${now} WHERE id = ${id}`
    const publishedId = database.insert`
      INSERT INTO published_documents (workspace_id, document_id, version_id)
      VALUES (${workspaceId}, ${documentId}, ${id})`
    const shareId = database.insert`
      INSERT INTO direct_shares (request, published_document_id, source_type, target_workspace_id,
        status, shared_at)
      VALUES ('request', ${publishedId}, 'DOCUMENT', ${partnerId}, 'ACCEPTED', ${now})`
    return { documentId, shareId }
  })
  return {
    sourceDocumentIds: added.map(({ documentId }) => documentId),
    shareIds: added.map(({ shareId }) => shareId),
  }
}
