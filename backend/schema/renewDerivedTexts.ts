import type { Id } from '../../contract/api/common.ts'
import { documentComparison } from '../content/documentChanges.ts'
import { searchText } from '../content/search.ts'
import { fromStored } from '../content/stored.ts'
import type { Writer } from '../database/database.ts'

/**
 * Makes the fingerprints and search texts of all documents anew. Contents are read one at a time, since all of them
 * may not fit into the memory.
 */
export function renewDerivedTexts(writer: Writer) {
  renewVersions(writer)
  renewUnsavedDocuments(writer)
  renewDrafts(writer)
  renewImportBases(writer)
}

function renewVersions(writer: Writer) {
  const versions = writer.all<{ id: Id; latestOf: Id | null }>`
    SELECT document_versions.id, documents.id AS latestOf FROM document_versions
    LEFT JOIN documents ON documents.id = document_id AND latest_version_number = version_number`
  for (const { id, latestOf } of versions) {
    const content = fromStored(
      writer.only<Stored>`SELECT content FROM document_versions WHERE id = ${id}`.content,
    )
    const fingerprint = documentComparison.fingerprint(content)
    writer.run`
      UPDATE document_versions SET fingerprint = ${fingerprint}
      WHERE id = ${id} AND fingerprint <> ${fingerprint}`
    if (latestOf !== null) renewDocument(writer, latestOf, fingerprint, searchText(content))
  }
}

function renewUnsavedDocuments(writer: Writer) {
  for (const { id } of writer.all<Identified>`
    SELECT id FROM documents WHERE latest_version_number IS NULL`) {
    const content = fromStored(
      writer.only<Stored>`SELECT content FROM documents WHERE id = ${id}`.content,
    )
    renewDocument(writer, id, documentComparison.fingerprint(content), searchText(content))
  }
}

function renewDocument(writer: Writer, id: Id, fingerprint: string, search: string) {
  writer.run`
    UPDATE documents SET fingerprint = ${fingerprint}, search_text = ${search}
    WHERE id = ${id} AND (fingerprint, search_text) <> (${fingerprint}, ${search})`
}

function renewDrafts(writer: Writer) {
  // What is left of a deleted document's review can only be compared with the fingerprint of that time.
  const drafts = writer.all<Identified>`
    SELECT id FROM drafts WHERE kind = 'DOCUMENT'
      AND (source_fingerprint IS NULL OR source_version_id IN (SELECT id FROM document_versions))`
  for (const { id } of drafts) {
    const { content } = writer.only<Stored>`SELECT content FROM drafts WHERE id = ${id}`
    writer.run`
      UPDATE drafts SET fingerprint = ${documentComparison.fingerprint(fromStored(content))},
        source_fingerprint =
          (SELECT fingerprint FROM document_versions WHERE document_versions.id = source_version_id)
      WHERE id = ${id}`
  }
}

function renewImportBases(writer: Writer) {
  writer.run`
    UPDATE import_bases SET fingerprint =
      (SELECT fingerprint FROM document_versions WHERE document_versions.id = version_id)
    WHERE version_id IS NOT NULL`
  for (const {
    id,
  } of writer.all<Identified>`SELECT id FROM import_bases WHERE version_id IS NULL`) {
    const { content } = writer.only<Stored>`SELECT content FROM import_bases WHERE id = ${id}`
    writer.run`
      UPDATE import_bases SET fingerprint = ${documentComparison.fingerprint(fromStored(content))}
      WHERE id = ${id}`
  }
}

interface Identified {
  readonly id: Id
}

interface Stored {
  readonly content: string
}
