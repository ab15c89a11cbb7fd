import type { Id, Time } from '../../contract/api/common.ts'
import type {
  BatchPublishItem,
  BatchPublishResult,
  ExpectedPublication,
} from '../../contract/api/published.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Change } from '../base/change.ts'
import type { InPortions } from '../base/portions.ts'
import { documentFailure } from '../content/failures.ts'
import { list, type Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { announceVersion } from '../notifications/receivers.ts'
import { readEntries } from './queries.ts'

type Publisher = Change & Membership

interface Version {
  readonly documentId: Id
  readonly versionId: Id
  readonly versionNumber: number
  readonly title: string
}

/** Shows a version to all readers, also an older one. Answers the id by which they know the document. */
export function publishVersion(
  publisher: Publisher,
  documentId: Id,
  versionId: Id,
  { expectedPublishedVersionNumber: expected }: ExpectedPublication,
): Id {
  const { database } = publisher
  const version = database.one<Version>`
    SELECT document_id AS documentId, id AS versionId, version_number AS versionNumber, title
    FROM document_versions WHERE id = ${versionId} AND document_id = ${documentId}`
  if (!version) throw documentFailure('VERSION_NOT_FOUND')
  const shown = database.one<{ id: Id }>`
    SELECT id FROM published_documents WHERE version_id = ${versionId}`
  if (shown) return shown.id
  const present = database.count`
    SELECT coalesce(published_version_number, 0) FROM documents WHERE id = ${documentId}`
  if (expected !== undefined && expected !== present) throw documentFailure('VERSION_CONFLICT')
  const publishedDocumentId = replacePublished(publisher, version)
  tellTeam(publisher)
  return publishedDocumentId
}

interface Candidate extends Omit<Version, 'versionId'> {
  readonly categoryId: Id | null
  /** Null when there is no such version, or readers see it or a newer one already. */
  readonly versionId: Id | null
  readonly publishedDocumentId: Id | null
  readonly publishedVersionNumber: number | null
}

/** Shows readers the named version of each document, else the latest, wherever it is new to them and the caller may. */
export async function publishLatest(
  caller: { readonly database: Reader } & Membership,
  versions: ReadonlyMap<Id, number | null>,
  inPortions: InPortions<Membership>,
): Promise<BatchPublishResult> {
  const documentIds = [...versions.keys()]
  requireAnyRight(caller, documentIds)
  let now: Time | undefined
  const { results } = await inPortions([...versions], (publisher, portion) => {
    // Of the first portion: readers have what was published at one moment in the order of the tree.
    now ??= publisher.now
    const together = { ...publisher, now }
    const items = Array.from(portion, ([id, version]) => publishIfNew(together, id, version))
    if (items.some(isPublished)) tellTeam(publisher)
    return items
  })
  const reached = results.flat()
  // Whoever lost the right on the way still learns how far it came.
  const items = [...reached, ...documentIds.slice(reached.length).map((id) => skipped(id))]
  const publishedCount = items.filter(isPublished).length
  return {
    requestedCount: items.length,
    publishedCount,
    skippedCount: items.length - publishedCount,
    items,
  }
}

function requireAnyRight(
  { database, workspace, rights }: { readonly database: Reader } & Membership,
  documentIds: readonly Id[],
) {
  const documents = database.all<{ id: Id; categoryId: Id | null }>`
    SELECT id, category_id AS categoryId FROM documents
    WHERE workspace_id = ${workspace.id} AND id IN (SELECT value FROM json_each(${list(documentIds)}))`
  if (documents.length > 0 && !documents.some((one) => rights.onDocument('publish', one))) {
    throw documentFailure('PUBLISH_FORBIDDEN')
  }
}

function publishIfNew(publisher: Publisher, id: Id, wanted: number | null): BatchPublishItem {
  const { database, workspace, rights } = publisher
  const candidate = database.one<Candidate>`
    SELECT documents.id AS documentId, coalesce(version.title, documents.title) AS title,
      documents.category_id AS categoryId, version.id AS versionId, version_number AS versionNumber,
      published.id AS publishedDocumentId, published_version_number AS publishedVersionNumber
    FROM documents
      LEFT JOIN document_versions AS version ON version.document_id = documents.id
        AND version_number = coalesce(${wanted}, latest_version_number)
        AND version_number > coalesce(published_version_number, 0)
      LEFT JOIN published_documents AS published ON published.document_id = documents.id
    WHERE documents.workspace_id = ${workspace.id} AND documents.id = ${id}`
  if (!candidate) return skipped(id)
  const { title, categoryId, versionId, versionNumber } = candidate
  if (versionId === null || !rights.onDocument('publish', { id, categoryId })) {
    return skipped(id, candidate)
  }
  const publishedDocumentId = replacePublished(publisher, { ...candidate, versionId })
  return { sourceDocumentId: id, publishedDocumentId, title, versionNumber, status: 'PUBLISHED' }
}

function skipped(sourceDocumentId: Id, candidate?: Candidate): BatchPublishItem {
  return {
    sourceDocumentId,
    publishedDocumentId: candidate?.publishedDocumentId ?? null,
    title: candidate?.title ?? '',
    versionNumber: candidate?.publishedVersionNumber ?? null,
    status: 'SKIPPED',
  }
}

const isPublished = ({ status }: BatchPublishItem) => status === 'PUBLISHED'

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
