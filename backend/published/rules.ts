import type { Id } from '../../contract/api/common.ts'
import type { BatchPublishItem, BatchPublishResult } from '../../contract/api/published.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Membership } from '../base/access.ts'
import type { Change } from '../base/change.ts'
import { list } from '../base/database.ts'
import { documentFailure } from '../documents/failures.ts'
import { announceVersion } from '../shares/receivers.ts'
import { readEntries } from './queries.ts'

type Publisher = Change & Membership

interface Version {
  readonly documentId: Id
  readonly versionId: Id
  readonly versionNumber: number
  readonly title: string
}

/** Shows a version to all readers, also an older one. Answers the id by which they know the document. */
export function publishVersion(publisher: Publisher, documentId: Id, versionId: Id): Id {
  const { database } = publisher
  const version = database.one<Version>`
    SELECT document_id AS documentId, id AS versionId, version_number AS versionNumber, title
    FROM document_versions WHERE id = ${versionId} AND document_id = ${documentId}`
  if (!version) throw documentFailure('VERSION_NOT_FOUND')
  const shown = database.one<{ id: Id }>`
    SELECT id FROM published_documents WHERE version_id = ${versionId}`
  if (shown) return shown.id
  const publishedDocumentId = replacePublished(publisher, version)
  tellTeam(publisher)
  return publishedDocumentId
}

interface Candidate extends Omit<Version, 'versionId'> {
  readonly categoryId: Id | null
  /** The latest version; null when there is none or readers see it already. */
  readonly versionId: Id | null
  readonly publishedDocumentId: Id | null
  readonly publishedVersionNumber: number | null
}

/** Shows readers the latest version of each document, wherever there is a new one and the caller may. */
export function publishLatest(
  publisher: Publisher,
  documentIds: readonly Id[],
): BatchPublishResult {
  const { database, workspace, rights } = publisher
  const candidates = database.all<Candidate>`
    SELECT documents.id AS documentId, documents.title, documents.category_id AS categoryId,
      latest.id AS versionId, version_number AS versionNumber, published.id AS publishedDocumentId,
      published_version_number AS publishedVersionNumber
    FROM documents
      LEFT JOIN document_versions AS latest ON latest.document_id = documents.id
        AND version_number = latest_version_number AND version_number IS NOT published_version_number
      LEFT JOIN published_documents AS published ON published.document_id = documents.id
    WHERE documents.workspace_id = ${workspace.id}
      AND documents.id IN (SELECT value FROM json_each(${list(documentIds)}))`
  const mayPublish = ({ documentId, categoryId }: Candidate) =>
    rights.onDocument('publish', { id: documentId, categoryId })
  if (candidates.length > 0 && !candidates.some(mayPublish)) {
    throw documentFailure('PUBLISH_FORBIDDEN')
  }
  const byId = new Map(candidates.map((candidate) => [candidate.documentId, candidate]))
  const items: BatchPublishItem[] = []
  for (const sourceDocumentId of documentIds) {
    const candidate = byId.get(sourceDocumentId)
    const { title = '', versionId = null } = candidate ?? {}
    if (candidate && versionId !== null && mayPublish(candidate)) {
      const publishedDocumentId = replacePublished(publisher, { ...candidate, versionId })
      const { versionNumber } = candidate
      items.push({
        sourceDocumentId,
        publishedDocumentId,
        title,
        versionNumber,
        status: 'PUBLISHED',
      })
    } else {
      items.push({
        sourceDocumentId,
        publishedDocumentId: candidate?.publishedDocumentId ?? null,
        title,
        versionNumber: candidate?.publishedVersionNumber ?? null,
        status: 'SKIPPED',
      })
    }
  }
  const publishedCount = items.filter(({ status }) => status === 'PUBLISHED').length
  if (publishedCount > 0) tellTeam(publisher)
  return {
    requestedCount: items.length,
    publishedCount,
    skippedCount: items.length - publishedCount,
    items,
  }
}

/** Answers how many are left that the member has not seen. */
export function markSeen(
  reader: Change & Pick<Membership, 'user' | 'member'>,
  publishedDocumentIds: readonly Id[],
): number {
  const named = new Set(publishedDocumentIds)
  const unseen = readEntries(reader.database, reader.member.id).filter((entry) => entry.unseen)
  const seen = unseen.filter(({ id }) => named.has(id))
  for (const { id } of seen) rememberSeen(reader, reader.user.id, id)
  return unseen.length - seen.length
}

export function rememberSeen({ database, now }: Change, userId: Id, publishedDocumentId: Id) {
  database.run`
    INSERT INTO seen_publications (published_document_id, user_id, seen_at)
    VALUES (${publishedDocumentId}, ${userId}, ${now})
    ON CONFLICT DO UPDATE SET seen_at = excluded.seen_at`
}

function replacePublished(publisher: Publisher, version: Version): Id {
  const { database, now, workspace, user } = publisher
  const { documentId, versionId, versionNumber, title } = version
  database.run`
    UPDATE document_versions SET published_at = ${now}, published_by_name = ${user.displayName}
    WHERE id = ${versionId}`
  database.run`
    UPDATE documents SET published_version_number = ${versionNumber} WHERE id = ${documentId}`
  const publishedDocumentId = database.count`
    INSERT INTO published_documents (workspace_id, document_id, version_id, category_id)
    SELECT workspace_id, id, ${versionId}, category_id FROM documents WHERE id = ${documentId}
    ON CONFLICT (document_id) DO UPDATE SET
      version_id = excluded.version_id, category_id = excluded.category_id
    RETURNING id`
  rememberSeen(publisher, user.id, publishedDocumentId)
  recordActivity(publisher, workspace.id, publisher, {
    kind: 'VERSION_PUBLISHED',
    title,
    values: [versionNumber],
    documentId,
    versionId,
  })
  announceVersion(publisher, { publishedDocumentId, documentId, title, versionNumber })
  return publishedDocumentId
}

/** Once for all that was published together. */
function tellTeam({ send, workspace }: Publisher) {
  send.toTeam('published-documents-updated', { workspaceId: workspace.id })
  send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  send.toTeam('share-management-updated', { workspaceId: workspace.id })
}
