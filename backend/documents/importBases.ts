import type { Id } from '../../contract/api/common.ts'
import type { DocumentBodyInput, DocumentIdentity } from '../../contract/api/documents.ts'
import type { Change } from '../base/change.ts'
import { fromStored, type StoredContent } from '../content/stored.ts'
import { list, type Reader } from '../database/database.ts'

// What a file said of a document is kept, so that the next one tells its own changes from those of people.

/**
 * The number of the rules by which files are read. Raise it when the same file gives another content than before: its
 * next import then takes nothing for a change of the file that is only the new reading. `reading.test.ts` notices.
 */
export const READING = 7

/** Part of a row of a document or draft. All null when no file has described it. */
export interface ImportBase {
  readonly baseId: Id | null
  readonly baseFingerprint: string | null
  readonly baseReading: number | null
}

interface FileContent {
  readonly documentId: Id
  /** As the file says it, whatever became of it. */
  readonly stored: StoredContent
  /** What is kept until now. */
  readonly before?: ImportBase | undefined
}

export function readImportBase(database: Reader, baseId: Id): DocumentBodyInput {
  const { content } = database.only<{ content: string }>`
    SELECT coalesce(import_bases.content, versions.content) AS content
    FROM import_bases LEFT JOIN document_versions AS versions ON versions.id = version_id
    WHERE import_bases.id = ${baseId}`
  return fromStored(content)
}

type SentTo = Pick<DocumentIdentity, 'method' | 'endpoint'>

/** Method and path as the last file gave them, by the base of what has changed since. */
export function readFileIdentities(
  database: Reader,
  described: readonly (ImportBase & { readonly fingerprint: string })[],
): ReadonlyMap<Id | null, SentTo> {
  const changed = described.flatMap(({ baseId, baseFingerprint, fingerprint }) =>
    baseId !== null && baseFingerprint !== fingerprint ? baseId : [],
  )
  const rows = database.all<SentTo & { readonly id: Id }>`
    SELECT import_bases.id, coalesce(import_bases.content ->> 'method', method) AS method,
      coalesce(import_bases.content ->> 'endpoint', endpoint) AS endpoint
    FROM import_bases LEFT JOIN document_versions AS versions ON versions.id = version_id
    WHERE import_bases.id IN (SELECT value FROM json_each(${list(changed)}))`
  return new Map(rows.map(({ id, ...identity }) => [id, identity]))
}

/** What was proposed of an earlier file counts no longer. */
export function keepImportBases({ database }: Change, contents: readonly FileContent[]) {
  database.run`
    DELETE FROM import_bases WHERE draft_id IN (
      SELECT id FROM drafts WHERE kind = 'DOCUMENT'
        AND source_id IN (SELECT value FROM json_each(${list(contents.map((one) => one.documentId))})))`
  for (const { documentId, stored, before } of contents) {
    const isKept = before?.baseFingerprint === stored.fingerprint && before.baseReading === READING
    if (isKept) continue
    database.run`
      INSERT OR REPLACE INTO import_bases (document_id, reading, version_id, fingerprint, content)
      SELECT documents.id, ${READING}, same.id, ${stored.fingerprint},
        iif(same.id IS NULL, ${stored.content}, NULL)
      FROM documents LEFT JOIN document_versions AS same ON same.document_id = documents.id
        AND same.version_number = latest_version_number AND same.fingerprint = ${stored.fingerprint}
      WHERE documents.id = ${documentId}`
  }
}

/** Its author may change the draft, so the file's content stands beside it. */
export function keepDraftImportBase({ database }: Change, draftId: Id, stored: StoredContent) {
  database.run`
    INSERT INTO import_bases (draft_id, reading, fingerprint, content)
    VALUES (${draftId}, ${READING}, ${stored.fingerprint}, ${stored.content})`
}

/** The document now stands on the file that proposed the draft, unless a later one has come first. */
export function takeImportBaseOfDraft({ database }: Change, documentId: Id, draftId: Id) {
  const proposed = database.one`SELECT id FROM import_bases WHERE draft_id = ${draftId}`
  if (!proposed) return
  database.run`
    DELETE FROM import_bases WHERE document_id = ${documentId} OR draft_id IN (
      SELECT id FROM drafts WHERE kind = 'DOCUMENT' AND source_id = ${documentId} AND id < ${draftId})`
  database.run`
    UPDATE import_bases SET document_id = ${documentId}, draft_id = NULL WHERE draft_id = ${draftId}`
}
