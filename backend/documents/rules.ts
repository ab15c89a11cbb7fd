import type { Id } from '../../contract/api/common.ts'
import { recordActivity } from '../activities/rules.ts'
import type { Change } from '../base/change.ts'
import { requireCategory } from '../content/categories.ts'
import { documentFailure } from '../content/failures.ts'
import { fromStored, type StoredContent, toStored } from '../content/stored.ts'
import { list, type Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'
import { type DocumentRow, latestVersion, readDocument } from './queries.ts'
import { rebaseRequests } from './rebase.ts'

type Author = Pick<Membership, 'user' | 'member' | 'workspace'>

export interface SavedVersion {
  readonly id: Id
  readonly documentId: Id
  readonly versionNumber: number
}

/** Puts a new document at the end of its category. It has no version yet. */
export function addDocument(
  change: Change,
  workspaceId: Id,
  categoryId: Id | null,
  stored: StoredContent,
): Id {
  return insertDocument(change, workspaceId, categoryId, stored, null)
}

/** The same with a first version. */
export function addSavedDocument(
  change: Change,
  workspaceId: Id,
  categoryId: Id | null,
  stored: StoredContent,
  comment: string | null,
): SavedVersion {
  const documentId = insertDocument(change, workspaceId, categoryId, stored, 1)
  return insertVersion(change, documentId, 1, stored, comment)
}

/** Makes a content the latest version of its document. What readers see stays as it is. */
export function addVersion(
  change: Change,
  documentId: Id,
  stored: StoredContent,
  comment: string | null,
): SavedVersion {
  const versionNumber = change.database.count`
    UPDATE documents SET
      latest_version_number = coalesce(latest_version_number, 0) + 1, updated_at = ${change.now},
      document_type = ${stored.documentType}, method = ${stored.method},
      endpoint = ${stored.endpoint}, title = ${stored.title}, fingerprint = ${stored.fingerprint},
      search_text = ${stored.searchText}, content = NULL
    WHERE id = ${documentId} RETURNING latest_version_number`
  const version = insertVersion(change, documentId, versionNumber, stored, comment)
  rebaseRequests(change, 'DOCUMENT', documentId)
  return version
}

function insertDocument(
  { database, now }: Change,
  workspaceId: Id,
  categoryId: Id | null,
  stored: StoredContent,
  versionNumber: 1 | null,
): Id {
  return database.insert`
    INSERT INTO documents (workspace_id, category_id, sort_order, latest_version_number, created_at,
      updated_at, document_type, method, endpoint, title, fingerprint, search_text, content)
    VALUES (${workspaceId}, ${categoryId},
      (SELECT coalesce(max(sort_order), -1) + 1 FROM documents
        WHERE workspace_id = ${workspaceId} AND category_id IS ${categoryId}),
      ${versionNumber}, ${now}, ${now}, ${stored.documentType}, ${stored.method},
      ${stored.endpoint}, ${stored.title}, ${stored.fingerprint}, ${stored.searchText},
      ${versionNumber === null ? stored.content : null})`
}

function insertVersion(
  { database }: Change,
  documentId: Id,
  versionNumber: number,
  stored: StoredContent,
  comment: string | null,
): SavedVersion {
  const id = database.insert`
    INSERT INTO document_versions (document_id, version_number, category_id, sort_order, comment,
      created_at, document_type, method, endpoint, title, fingerprint, content)
    SELECT id, ${versionNumber}, category_id, sort_order, ${comment?.trim() || null}, updated_at,
      document_type, method, endpoint, title, fingerprint, ${stored.content}
    FROM documents WHERE id = ${documentId}`
  return { id, documentId, versionNumber }
}

interface Save {
  readonly categoryId: Id | null
  readonly expectedLatestVersionNumber: number | null
  readonly stored: StoredContent
  readonly versionComment: string | null
}

export function createDocument(
  change: Change & Author,
  { categoryId, stored, versionComment }: Save,
  withVersion: boolean,
): Id {
  const { workspace, send } = change
  requireCategory(change.database, workspace.id, categoryId)
  send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  if (!withVersion) return addDocument(change, workspace.id, categoryId, stored)
  return saveNewDocument(change, categoryId, stored, versionComment)
}

export function saveDocument(
  change: Change & Author,
  documentId: Id,
  { categoryId, expectedLatestVersionNumber, stored, versionComment }: Save,
) {
  const { database, workspace, send } = change
  const document = readDocument(database, documentId)
  requireVersion(document, expectedLatestVersionNumber)
  const moves = categoryId !== document.categoryId
  if (moves) place(change, document, categoryId, Number.POSITIVE_INFINITY)
  const differs = stored.fingerprint !== document.fingerprint
  if (moves || differs || document.latestVersionNumber === null) {
    saveVersion(change, documentId, stored, versionComment)
    send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
  }
}

export function moveDocument(
  change: Change & Author,
  documentId: Id,
  target: {
    readonly categoryId: Id | null
    readonly targetIndex: number
    readonly expectedLatestVersionNumber: number | null
  },
) {
  const document = readDocument(change.database, documentId)
  requireVersion(document, target.expectedLatestVersionNumber)
  place(change, document, target.categoryId, target.targetIndex)
  // Readers find the document in its old category until it is published again.
  if (target.categoryId !== document.categoryId && document.latestVersionNumber !== null) {
    saveVersion(change, documentId, toStored(fromStored(document.content)), null)
  }
  change.send.toTeam('team-workflow-updated', { workspaceId: document.workspaceId })
}

interface EarlierVersion {
  readonly id: Id
  readonly stored: StoredContent
}

export function readStoredVersion(database: Reader, documentId: Id, versionId: Id): EarlierVersion {
  const version = database.one<{ content: string }>`
    SELECT content FROM document_versions WHERE id = ${versionId} AND document_id = ${documentId}`
  if (!version) throw documentFailure('VERSION_NOT_FOUND')
  return { id: versionId, stored: toStored(fromStored(version.content)) }
}

/** Makes an earlier content the latest version; the place of the document stays. */
export function restoreVersion(
  change: Change & Author,
  documentId: Id,
  version: EarlierVersion,
  expectedVersionNumber: number | undefined,
) {
  const { database, workspace, send } = change
  const document = readDocument(database, documentId)
  if (expectedVersionNumber !== undefined) requireVersion(document, expectedVersionNumber)
  if (latestVersion(database, documentId)?.id === version.id) {
    throw documentFailure('VERSION_IS_LATEST')
  }
  saveVersion(change, documentId, version.stored, null)
  send.toTeam('team-workflow-updated', { workspaceId: workspace.id })
}

/** Adds a version that somebody wrote directly, without a review. */
function saveVersion(
  change: Change & Author,
  documentId: Id,
  stored: StoredContent,
  comment: string | null,
) {
  recordSave(change, stored.title, addVersion(change, documentId, stored, comment))
}

function saveNewDocument(
  change: Change & Author,
  categoryId: Id | null,
  stored: StoredContent,
  comment: string | null,
): Id {
  const version = addSavedDocument(change, change.workspace.id, categoryId, stored, comment)
  recordSave(change, stored.title, version)
  return version.documentId
}

export function recordSave(change: Change & Author, title: string, version: SavedVersion) {
  recordActivity(change, change.workspace.id, change, {
    kind: 'VERSION_SAVED',
    title,
    values: [version.versionNumber],
    documentId: version.documentId,
    versionId: version.id,
  })
}

function requireVersion(document: DocumentRow, expected: number | null) {
  if (document.latestVersionNumber !== expected) throw documentFailure('VERSION_CONFLICT')
}

/** `index` counts the documents of the category without the moved one. */
function place(change: Change, document: DocumentRow, categoryId: Id | null, index: number) {
  const { database } = change
  requireCategory(database, document.workspaceId, categoryId)
  const others = documentIdsIn(change, document.workspaceId, categoryId).filter(
    (id) => id !== document.id,
  )
  database.run`UPDATE documents SET category_id = ${categoryId} WHERE id = ${document.id}`
  renumber(change, others.toSpliced(Math.max(0, index), 0, document.id))
  if (categoryId !== document.categoryId) {
    renumber(change, documentIdsIn(change, document.workspaceId, document.categoryId))
  }
}

export function documentIdsIn(
  { database }: Change,
  workspaceId: Id,
  categoryId: Id | null,
): readonly Id[] {
  return database.all<{ id: Id }>`
    SELECT id FROM documents WHERE workspace_id = ${workspaceId} AND category_id IS ${categoryId}
    ORDER BY sort_order, id`.map((row) => row.id)
}

/** Numbers the documents of one category from 0. */
export function renumber({ database }: Change, documentIds: readonly Id[]) {
  database.run`
    UPDATE documents SET sort_order = place.key
    FROM json_each(${list(documentIds)}) AS place
    WHERE documents.id = place.value AND sort_order <> place.key`
}
