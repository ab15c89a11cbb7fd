import type { Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { list, type Reader } from '../database/database.ts'
import { type ExistingDocument, readExisting } from '../imports/compare.ts'
import type { CategoryTree } from '../imports/places/categoryTree.ts'
import { documentsOfApi } from '../imports/sameApi.ts'
import type { Connection } from './queries.ts'
import type { Specification } from './specification.ts'

interface Documents {
  /** Those that the connection may change, the likeliest first. */
  readonly own: readonly ExistingDocument[]
  /** Those of the same API. */
  readonly ofApi: ReadonlySet<ExistingDocument>
  readonly others: readonly ExistingDocument[]
}

/**
 * Its own are the documents that the connection made or found before, wherever they lie by now, then those in its
 * category that are of no other connection, and of those below it what belongs to the same API, or to no file and is
 * called at the same address.
 */
export function readDocuments(
  database: Reader,
  { id, workspaceId, categoryId }: Connection,
  specification: Specification,
  tree: CategoryTree,
): Documents {
  const owners = readOwners(database, workspaceId)
  const categories = new Set<Id | null>(readCategories(database, categoryId))
  const documents = readExisting(database, workspaceId)
  const reachable = documents.filter((one) => (owners.get(one.id) ?? id) === id)
  const ofApi = documentsOfApi(database, specification, reachable, tree)
  const isElsewhere = (document: ExistingDocument) => Number(document.categoryId !== categoryId)
  const nearestFirst = (one: ExistingDocument, other: ExistingDocument) =>
    isElsewhere(one) - isElsewhere(other)
  const address = tree.addressSource(categoryId)?.baseUrl
  const isHandWrittenHere = ({ apiId, categoryId }: ExistingDocument) =>
    apiId === null && tree.addressSource(categoryId)?.baseUrl === address
  const own = [
    ...reachable.filter((one) => owners.has(one.id)).sort(nearestFirst),
    ...reachable
      .filter((one) => !owners.has(one.id) && categories.has(one.categoryId))
      .filter((one) => one.categoryId === categoryId || ofApi.has(one) || isHandWrittenHere(one))
      .sort(nearestFirst),
  ]
  const found = new Set(own)
  return { own, ofApi, others: documents.filter((one) => !found.has(one)) }
}

function readOwners(database: Reader, workspaceId: Id): ReadonlyMap<Id, Id> {
  const rows = database.all<{ documentId: Id; connectionId: Id }>`
    SELECT document_id AS documentId, connection_id AS connectionId
    FROM git_documents JOIN git_connections AS connection ON connection.id = connection_id
    WHERE workspace_id = ${workspaceId}`
  return new Map(rows.map(({ documentId, connectionId }) => [documentId, connectionId]))
}

/** Down to those that other connections feed. */
function readCategories(database: Reader, categoryId: Id | null): readonly Id[] {
  return database.all<{ id: Id }>`
    WITH RECURSIVE fed (id) AS (
      SELECT id FROM categories WHERE id = ${categoryId}
      UNION
      SELECT categories.id FROM categories JOIN fed ON parent_id = fed.id
      WHERE NOT EXISTS (SELECT 1 FROM git_connections WHERE category_id = categories.id)
    )
    SELECT id FROM fed`.map((row) => row.id)
}

/** Counts the versions that the connection wrote, from the one with which it made the document. */
export function countVersion(
  { database }: Change,
  connectionId: Id,
  documentId: Id,
  isNew: boolean,
) {
  if (isNew) {
    database.run`
      INSERT INTO git_documents (document_id, connection_id, version_count)
      VALUES (${documentId}, ${connectionId}, 1)`
  } else {
    database.run`
      UPDATE git_documents SET version_count = version_count + 1
      WHERE document_id = ${documentId} AND connection_id = ${connectionId}`
  }
}

/**
 * Lets the connection find these documents again. Where others made one, the count begins behind the versions that are
 * there, and so always differs from their number.
 */
export function rememberDocuments(
  { database }: Change,
  connectionId: Id,
  documentIds: readonly Id[],
) {
  database.run`
    INSERT OR IGNORE INTO git_documents (document_id, connection_id, version_count)
    SELECT value, ${connectionId}, 0 FROM json_each(${list(documentIds)})`
}

/** From now on they count as made by others. */
export function disclaimDocuments({ database }: Change, documents: readonly ExistingDocument[]) {
  database.run`
    UPDATE git_documents SET version_count = 0
    WHERE document_id IN (SELECT value FROM json_each(${list(documents.map(({ id }) => id))}))`
}

/** Those that the connection made and nobody else has changed, proposed to change or published. */
export function findUntouched(
  database: Reader,
  connectionId: Id,
  documents: readonly ExistingDocument[],
): readonly ExistingDocument[] {
  const untouched = database.all<{ id: Id }>`
    SELECT id FROM git_documents JOIN documents ON documents.id = document_id
    WHERE connection_id = ${connectionId} AND latest_version_number = version_count
      AND published_version_number IS NULL AND NOT EXISTS (
        SELECT 1 FROM drafts WHERE source_id = documents.id AND kind = 'DOCUMENT' AND is_open
          AND fingerprint <> source_fingerprint)`
  const ids = new Set(untouched.map(({ id }) => id))
  return documents.filter(({ id }) => ids.has(id))
}
