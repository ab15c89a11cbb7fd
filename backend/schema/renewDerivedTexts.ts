import type { Id } from '../../contract/api/common.ts'
import type { Writer } from '../base/database.ts'
import { documentComparison } from '../documents/changes.ts'
import { searchText } from '../documents/search.ts'
import { fromStored } from '../documents/stored.ts'

/**
 * Makes the fingerprints and search texts of all documents anew: a step for every change of what they hold.
 * Contents are read one at a time, since all of them may not fit into the memory.
 */
export function renewDerivedTexts(writer: Writer) {
  renewVersions(writer)
  renewDocuments(writer)
  renewDrafts(writer)
}

function renewVersions(writer: Writer) {
  for (const { id } of writer.all<Identified>`SELECT id FROM document_versions`) {
    const row = writer.only<Stored>`SELECT content FROM document_versions WHERE id = ${id}`
    writer.run`UPDATE document_versions SET fingerprint = ${fingerprintOf(row)} WHERE id = ${id}`
  }
}

function renewDocuments(writer: Writer) {
  for (const { id } of writer.all<Identified>`SELECT id FROM documents`) {
    const row = writer.only<Stored>`
      SELECT coalesce(documents.content, document_versions.content) AS content FROM documents
      LEFT JOIN document_versions
        ON document_id = documents.id AND version_number = latest_version_number
      WHERE documents.id = ${id}`
    const content = fromStored(row.content)
    writer.run`
      UPDATE documents
      SET fingerprint = ${documentComparison.fingerprint(content)}, search_text = ${searchText(content)}
      WHERE id = ${id}`
  }
}

function renewDrafts(writer: Writer) {
  for (const { id } of writer.all<Identified>`SELECT id FROM drafts WHERE kind = 'DOCUMENT'`) {
    const row = writer.only<Stored>`SELECT content FROM drafts WHERE id = ${id}`
    writer.run`UPDATE drafts SET fingerprint = ${fingerprintOf(row)} WHERE id = ${id}`
  }
  writer.run`
    UPDATE drafts SET source_fingerprint = document_versions.fingerprint FROM document_versions
    WHERE kind = 'DOCUMENT' AND document_versions.id = source_version_id`
}

interface Identified {
  readonly id: Id
}

interface Stored {
  readonly content: string
}

function fingerprintOf({ content }: Stored): string {
  return documentComparison.fingerprint(fromStored(content))
}
