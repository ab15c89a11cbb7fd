// How many bytes are stored of what a call is about. `octet_length` tells it without reading them.
import type { Id } from '../../contract/api/common.ts'
import type { Reader } from './database.ts'

/** How a call touches a thing. */
export interface Touch {
  /** Beside the latest version. */
  readonly versionId: Id | null
  /** What is proposed for it follows a write. */
  readonly isWrite: boolean
}

export function weighDocument(database: Reader, documentId: Id, { versionId, isWrite }: Touch) {
  return database.count`
    SELECT coalesce(sum(bytes), 0) FROM (
      SELECT octet_length(content) AS bytes FROM documents WHERE id = ${documentId}
      UNION ALL
      SELECT octet_length(content) FROM document_versions
      WHERE document_id = ${documentId} AND (id = ${versionId} OR version_number =
        (SELECT latest_version_number FROM documents WHERE id = ${documentId}))
      UNION ALL
      SELECT octet_length(content) FROM drafts
      WHERE ${isWrite} AND source_id = ${documentId} AND kind = 'DOCUMENT' AND is_open)`
}

/** Its answers carry the guides above it. */
export function weighCategory(database: Reader, categoryId: Id, { versionId, isWrite }: Touch) {
  const others = database.count`
    SELECT coalesce(sum(bytes), 0) FROM (
      SELECT octet_length(guide_content) AS bytes FROM category_versions
      WHERE id = ${versionId} AND category_id = ${categoryId}
      UNION ALL
      SELECT octet_length(content) FROM drafts
      WHERE ${isWrite} AND source_id = ${categoryId} AND kind = 'CATEGORY' AND is_open)`
  return others + weighGuides(database, categoryId)
}

/** A write compares it with what it changes, or makes that anew. */
export function weighDraft(database: Reader, draftId: Id, touch: Touch): number {
  const draft = database.one<{ kind: string; sourceId: Id | null; bytes: number }>`
    SELECT kind, source_id AS sourceId, octet_length(content) AS bytes
    FROM drafts WHERE id = ${draftId}`
  if (!draft) return 0
  if (!touch.isWrite || draft.sourceId === null) return draft.bytes
  const weighSource = draft.kind === 'DOCUMENT' ? weighDocument : weighCategory
  return weighSource(database, draft.sourceId, touch)
}

export function weighPublished(database: Reader, publishedDocumentId: Id): number {
  const published = database.one<{ categoryId: Id | null; bytes: number }>`
    SELECT published.category_id AS categoryId, octet_length(content) AS bytes
    FROM published_documents AS published JOIN document_versions AS versions ON versions.id = version_id
    WHERE published.id = ${publishedDocumentId}`
  return published ? published.bytes + weighGuides(database, published.categoryId) : 0
}

/** Of a category and all above it. */
function weighGuides(database: Reader, categoryId: Id | null): number {
  return database.count`
    WITH RECURSIVE above (id, parent_id, bytes) AS (
      SELECT id, parent_id, octet_length(headers) + octet_length(guide_content)
      FROM categories WHERE id = ${categoryId}
      UNION ALL
      SELECT categories.id, categories.parent_id,
        octet_length(categories.headers) + octet_length(guide_content)
      FROM categories JOIN above ON categories.id = above.parent_id
    )
    SELECT coalesce(sum(bytes), 0) FROM above`
}

/** Few guides lie above each other, and which ones a preview shows is not known yet. */
const PREVIEWED_LEVELS = 20

/** For a preview of any category of the workspace: its longest guides. */
export function weighPreview(database: Reader, workspaceId: Id): number {
  return database.count`
    SELECT coalesce(sum(bytes), 0) FROM (
      SELECT octet_length(headers) + octet_length(guide_content) AS bytes
      FROM categories WHERE workspace_id = ${workspaceId} ORDER BY bytes DESC LIMIT ${PREVIEWED_LEVELS})`
}

/** For the versions that readers may compare. */
export function weighPublications(database: Reader, publishedDocumentId: Id): number {
  return database.count`
    SELECT coalesce(sum(octet_length(content)), 0)
    FROM published_documents AS published JOIN document_versions AS versions USING (document_id)
    WHERE published.id = ${publishedDocumentId} AND published_at IS NOT NULL`
}

/** For the list of versions, which tells the comment of each. */
export function weighComments(database: Reader, documentId: Id): number {
  return database.count`
    SELECT coalesce(sum(octet_length(comment)), 0) FROM document_versions
    WHERE document_id = ${documentId}`
}

export function weighHeaderTemplates(database: Reader, workspaceId: Id): number {
  return database.count`
    SELECT coalesce(sum(octet_length(headers)), 0) FROM header_templates
    WHERE workspace_id = ${workspaceId}`
}

/** So much of a document is read while one line of a list is made, or while a list of links looks at a document. */
const LISTED = 200
const LINKED = 20
/** A share is looked up with its document, its sender and its recipient. */
const SHARED = 2000

export function weighPublishedList(database: Reader, workspaceId: Id): number {
  const documents = database.count`
    SELECT count(*) FROM published_documents WHERE workspace_id = ${workspaceId}`
  return LISTED * documents
}

export function weighShares(database: Reader, workspaceId: Id): number {
  const shares = database.count`
    SELECT count(*) FROM published_documents AS published
      JOIN direct_shares ON published_document_id = published.id
    WHERE workspace_id = ${workspaceId}`
  return SHARED * shares
}

export function weighLink(database: Reader, linkId: Id): number {
  const documents = database.count`
    SELECT count(*) FROM public_link_documents WHERE link_id = ${linkId}`
  return LISTED * documents
}

/** Hundreds of links may hold thousands of documents each: to count all of them would hold others up, too. */
const MOST_COUNTED = 60_000

export function weighLinks(database: Reader, workspaceId: Id): number {
  const documents = database.count`
    SELECT count(*) FROM (
      SELECT 1 FROM public_links JOIN public_link_documents ON link_id = id
      WHERE workspace_id = ${workspaceId} LIMIT ${MOST_COUNTED})`
  return LINKED * documents
}

/** Texts are looked through many times as fast as documents are read. */
const SEARCH_SPEED = 16

const KEPT_MS = 10_000
const searched = new Map<Id, number>()
let forgetAt = 0

/** Kept for a moment, since a team has thousands of texts and may search at once. */
export function weighSearch(database: Reader, workspaceId: Id): number {
  if (performance.now() > forgetAt) {
    searched.clear()
    forgetAt = performance.now() + KEPT_MS
  }
  const texts =
    searched.get(workspaceId) ??
    database.count`
      SELECT coalesce(sum(octet_length(search_text)), 0) FROM documents
      WHERE workspace_id = ${workspaceId}`
  searched.set(workspaceId, texts)
  return texts / SEARCH_SPEED
}
