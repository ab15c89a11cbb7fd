import type { Id } from '../../contract/api/common.ts'
import type { DocumentIdentity, DocumentVersionDetail } from '../../contract/api/documents.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import type {
  PublishedDocument,
  PublishedDocumentDetail,
  PublishedVersion,
  VersionComparison,
} from '../../contract/api/published.ts'
import type { HeaderRow } from '../../contract/api/rows.ts'
import { numbered, withRowIds } from '../content/content.ts'
import { fromStored } from '../content/stored.ts'
import { list, type Reader } from '../database/database.ts'
import { firstWithinSize } from '../database/firstWithinSize.ts'
import { documentVersionDetail } from '../documents/queries.ts'
import { isCommentOfFile } from '../documents/versionComments.ts'
import { previewCategory, readPaths } from './categories.ts'

/** A published version as every list names it. */
export interface Publication extends PublishedVersion, DocumentIdentity {
  readonly publishedDocumentId: Id
}

interface PublicationRow extends Omit<Publication, 'status' | 'categoryPath' | 'baseUrl'> {
  readonly categoryId: Id | null
}

/** Each row with what its version says, in the order of the rows. */
export function withPublications<Row extends { readonly versionId: Id }>(
  database: Reader,
  rows: readonly Row[],
): (readonly [Row, Publication])[] {
  const found = database.all<PublicationRow>`
    SELECT published.id AS publishedDocumentId, published.document_id AS sourceDocumentId,
      versions.id AS sourceVersionId, version_number AS versionNumber, title,
      document_type AS documentType, method, endpoint, published_at AS publishedAt,
      published.category_id AS categoryId
    FROM document_versions AS versions JOIN published_documents AS published USING (document_id)
    WHERE versions.id IN (SELECT value FROM json_each(${list(rows.map((row) => row.versionId))}))`
  const paths = readPaths(
    database,
    found.map((row) => row.categoryId),
  )
  const publications = new Map(
    found.map(({ categoryId, ...row }): [Id, Publication] => {
      const path = paths.get(categoryId) ?? []
      const baseUrl = path.findLast((category) => category.baseUrl)?.baseUrl ?? null
      const categoryPath = path.map((category) => category.name)
      // Records of long lists begin with a member of their own: V8 is many times slower after a spread.
      return [row.sourceVersionId, { status: 'PUBLISHED', categoryPath, baseUrl, ...row }]
    }),
  )
  return rows.flatMap((row) => {
    const publication = publications.get(row.versionId)
    return publication ? [[row, publication] as const] : []
  })
}

interface Entry {
  readonly id: Id
  readonly versionId: Id
  readonly unseen: number
}

/** The published documents of a member's workspace, newest first; those of one moment in the order of the tree. */
export function readEntries(database: Reader, memberId: Id): Entry[] {
  return database.all<Entry>`
    SELECT published.id, version_id AS versionId,
      published_at > max(joined_at, coalesce(seen_at, '')) AS unseen
    FROM members
      JOIN published_documents AS published ON published.workspace_id = members.workspace_id
      JOIN document_versions AS versions ON versions.id = version_id
      JOIN documents ON documents.id = published.document_id
      LEFT JOIN seen_publications AS seen
        ON seen.published_document_id = published.id AND seen.user_id = members.user_id
    WHERE members.id = ${memberId}
    ORDER BY published_at DESC, documents.sort_order, documents.id`
}

/** As `readEntries` tells it: with every publication, all windows of the team ask for this at once. */
export function countUnseen(database: Reader, memberId: Id): number {
  return database.count`
    SELECT count(*)
    FROM members
      JOIN published_documents AS published ON published.workspace_id = members.workspace_id
      JOIN document_versions AS versions ON versions.id = version_id
      LEFT JOIN seen_publications AS seen
        ON seen.published_document_id = published.id AND seen.user_id = members.user_id
    WHERE members.id = ${memberId} AND published_at > max(joined_at, coalesce(seen_at, ''))`
}

export function listPublished(database: Reader, memberId: Id): PublishedDocument[] {
  return withPublications(database, readEntries(database, memberId)).map(
    ([{ unseen }, publication]) => toPublishedDocument(publication, unseen === 1),
  )
}

export function toPublishedDocument(
  { publishedDocumentId, ...publication }: Publication,
  hasUnseenUpdate: boolean,
): PublishedDocument {
  return {
    id: publishedDocumentId,
    ...publication,
    updatedAt: publication.publishedAt,
    hasUnseenUpdate,
  }
}

/** The document as all its readers see it. Whether the caller is one of them is checked before. */
export function readPublished(database: Reader, publishedDocumentId: Id): PublishedDocumentDetail {
  const { content, categoryId, ...published } = database.only<
    Omit<PublicationRow, 'publishedDocumentId' | keyof DocumentIdentity> & {
      readonly id: Id
      readonly sortOrder: number
      readonly content: string
    }
  >`
    SELECT published.id, published.document_id AS sourceDocumentId,
      versions.id AS sourceVersionId, version_number AS versionNumber,
      published_at AS publishedAt, published.category_id AS categoryId,
      documents.sort_order AS sortOrder, versions.content
    FROM published_documents AS published
      JOIN document_versions AS versions ON versions.id = version_id
      JOIN documents ON documents.id = published.document_id
    WHERE published.id = ${publishedDocumentId}`
  const category = previewCategory(database, categoryId)
  const body = withRowIds(fromStored(content))
  return {
    ...published,
    status: 'PUBLISHED',
    ...body,
    ...category,
    headers: finalHeaders(category.categoryHeaders, body.headers),
  }
}

/** A document's own header takes the place of the category's with the same name. */
function finalHeaders(
  inherited: readonly HeaderRow[],
  own: readonly HeaderRow[],
): readonly HeaderRow[] {
  const rows = keyedHeaders([...inherited, ...own])
  const byKey = new Map(rows.map((row) => [row.keyName.trim().toLowerCase(), row]))
  return numbered([...byKey.values()])
}

/** In bytes as they are stored. Each of them is whole. */
const MOST_COMPARED = 20 * 1024 * 1024

/**
 * The version that readers see beside those they saw earlier. What an older one has replaced was taken back, and stays
 * so. Of a long history the newest, always this one and the one before.
 */
export function compareVersions(database: Reader, publishedDocumentId: Id): VersionComparison {
  const { documentId, versionNumber } = database.only<{ documentId: Id; versionNumber: number }>`
    SELECT published.document_id AS documentId, version_number AS versionNumber
    FROM published_documents AS published JOIN document_versions AS versions
      ON versions.id = version_id
    WHERE published.id = ${publishedDocumentId}`
  const published = database.all<{ id: Id; size: number }>`
    WITH history AS (
      SELECT id, min(version_number) OVER (ORDER BY published_at DESC) AS oldest_since
      FROM document_versions
      WHERE document_id = ${documentId} AND version_number <= ${versionNumber}
    )
    SELECT id, octet_length(content) AS size FROM history JOIN document_versions USING (id)
    WHERE version_number = ${versionNumber}
      OR (version_number = oldest_since AND published_at IS NOT NULL)
    ORDER BY version_number DESC`
  const compared = firstWithinSize(published, MOST_COMPARED, 2)
  const versions = compared.map(({ id }): DocumentVersionDetail => {
    const version = documentVersionDetail(database, documentId, id)
    const headers = keyedHeaders(version.headers)
    return { ...version, headers, documentHeaders: headers }
  })
  const [current, previous = null] = versions as [DocumentVersionDetail, ...DocumentVersionDetail[]]
  return {
    publishedDocumentId,
    sourceDocumentId: documentId,
    versions,
    currentVersionId: current.id,
    currentVersionNumber: current.versionNumber,
    currentVersion: current,
    previousVersionId: previous?.id ?? null,
    previousVersionNumber: previous?.versionNumber ?? null,
    previousVersion: previous,
    ...(compared.length < published.length && { hasOlderVersions: true }),
  }
}

/** For readers outside the workspace: without publisher, memos to reviewers and what files and commits left. */
export function compareVersionsForOutsiders(
  database: Reader,
  publishedDocumentId: Id,
): VersionComparison {
  const comparison = compareVersions(database, publishedDocumentId)
  const memos = database.all<{ memo: string | null }>`
    SELECT review_comment AS memo FROM drafts
    WHERE result_id = ${comparison.sourceDocumentId} AND kind = 'DOCUMENT' AND status = 'MERGED'`
  // An import leaves no draft behind, and in a personal workspace a push neither.
  const isInternal = (comment: string | null) =>
    comment !== null && (isCommentOfFile(comment) || memos.some(({ memo }) => memo === comment))
  const shown = (version: DocumentVersionDetail): DocumentVersionDetail => ({
    ...version,
    publishedByName: null,
    versionComment: isInternal(version.versionComment) ? null : version.versionComment,
  })
  const { versions, currentVersion, previousVersion } = comparison
  return {
    ...comparison,
    versions: versions.map(shown),
    currentVersion: shown(currentVersion),
    previousVersion: previousVersion && shown(previousVersion),
  }
}
