import type { Id, Time } from '../../contract/api/common.ts'
import type {
  DocumentDetail,
  DocumentImpactSummary,
  DocumentSearchHit,
  DocumentVersion,
  DocumentVersionDetail,
} from '../../contract/api/documents.ts'
import { failure } from '../base/errors.ts'
import { categoryChain } from '../content/categories.ts'
import { withRowIds } from '../content/content.ts'
import { documentFailure } from '../content/failures.ts'
import { inheritedSettings } from '../content/inheritance.ts'
import { readReach } from '../content/reach.ts'
import { findPlace, searchTerms } from '../content/search.ts'
import { fromStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import type { Membership } from '../http/access.ts'

/**
 * The JSON of `DocumentSummary[]`, as `documents.test.ts` checks: all of the workspace, those that lie in one
 * category itself, or for null those in none. SQLite writes it three times as fast as records could be made.
 */
export function listDocuments(database: Reader, workspaceId: Id, categoryId?: Id | null): Buffer {
  const { list } = database.only<{ list: Uint8Array }>`
    SELECT CAST('[' || coalesce(group_concat(record), '') || ']' AS BLOB) AS list FROM (
      SELECT json_object(
        'id', id,
        'title', title,
        'documentType', document_type,
        'method', method,
        'endpoint', endpoint,
        'status', iif(latest_version_number IS NULL, 'DRAFT', 'PUBLISHED'),
        'categoryId', category_id,
        'sortOrder', sort_order,
        'pendingReviewCount', (SELECT count(*) FROM drafts
          WHERE source_id = documents.id AND kind = 'DOCUMENT' AND is_open
            AND status = 'REVIEW_REQUESTED'),
        'publishedVersionNumber', published_version_number,
        'latestVersionNumber', latest_version_number) AS record
      FROM documents
      WHERE workspace_id = ${workspaceId}
        AND (${categoryId === undefined} OR category_id IS ${categoryId ?? null})
      ORDER BY sort_order, id)`
  return Buffer.from(list)
}

export interface DocumentRow {
  readonly id: Id
  readonly workspaceId: Id
  readonly categoryId: Id | null
  readonly sortOrder: number
  readonly latestVersionNumber: number | null
  readonly publishedVersionNumber: number | null
  readonly createdAt: Time
  readonly updatedAt: Time
  readonly title: string
  readonly fingerprint: string
  /** JSON text. */
  readonly content: string
}

export function readDocument(database: Reader, documentId: Id): DocumentRow {
  const row = database.one<DocumentRow>`
    SELECT documents.id, workspace_id AS workspaceId, documents.category_id AS categoryId,
      documents.sort_order AS sortOrder, latest_version_number AS latestVersionNumber,
      published_version_number AS publishedVersionNumber, documents.created_at AS createdAt,
      updated_at AS updatedAt, documents.title, documents.fingerprint,
      coalesce(latest.content, documents.content) AS content
    FROM documents LEFT JOIN document_versions AS latest
      ON latest.document_id = documents.id AND version_number = latest_version_number
    WHERE documents.id = ${documentId}`
  if (!row) throw failure('DOCUMENT_NOT_FOUND')
  return row
}

/** The document as the caller sees it. */
export function documentDetail(
  { database, rights }: { readonly database: Reader } & Pick<Membership, 'rights'>,
  documentId: Id,
): DocumentDetail {
  const row = readDocument(database, documentId)
  const inherited = inheritedSettings(categoryChain(database, row.categoryId))
  return {
    id: row.id,
    workspaceId: row.workspaceId,
    ...withRowIds(fromStored(row.content)),
    status: row.latestVersionNumber === null ? 'DRAFT' : 'PUBLISHED',
    categoryId: row.categoryId,
    sortOrder: row.sortOrder,
    latestVersionNumber: row.latestVersionNumber,
    publishedVersionNumber: row.publishedVersionNumber,
    pendingReviewCount: database.count`
      SELECT count(*) FROM drafts
      WHERE source_id = ${row.id} AND kind = 'DOCUMENT' AND is_open AND status = 'REVIEW_REQUESTED'`,
    canEdit: rights.onDocument('edit', row),
    canPublish: rights.onDocument('publish', row),
    createdAt: row.createdAt,
    updatedAt: row.updatedAt,
    effectiveCategoryBaseUrl: inherited.effectiveBaseUrl,
    effectiveCategoryHeaders: inherited.effectiveHeaders,
    categoryBaseUrlInherited: inherited.baseUrlInherited,
    categoryBaseUrlSourceCategoryName: inherited.baseUrlSourceCategoryName,
    categoryHeadersInherited: inherited.headersInherited,
  }
}

interface VersionRow extends Omit<DocumentVersion, 'published' | 'status'> {
  readonly published: number
}

export function listVersions(database: Reader, documentId: Id): DocumentVersion[] {
  return database.all<VersionRow>`
    SELECT versions.id, version_number AS versionNumber, versions.title,
      versions.document_type AS documentType, versions.method, versions.endpoint,
      versions.created_at AS createdAt, comment AS versionComment,
      version_number IS published_version_number AS published,
      published_at AS publishedAt, published_by_name AS publishedByName
    FROM document_versions AS versions JOIN documents ON documents.id = document_id
    WHERE document_id = ${documentId} ORDER BY version_number DESC`.map(toVersion)
}

export function documentVersionDetail(
  database: Reader,
  documentId: Id,
  versionId: Id,
): DocumentVersionDetail {
  const row = database.one<
    VersionRow & { readonly categoryId: Id | null; readonly sortOrder: number; content: string }
  >`
    SELECT versions.id, version_number AS versionNumber, versions.title,
      versions.document_type AS documentType, versions.method, versions.endpoint,
      versions.created_at AS createdAt, comment AS versionComment,
      version_number IS published_version_number AS published,
      published_at AS publishedAt, published_by_name AS publishedByName,
      versions.category_id AS categoryId, versions.sort_order AS sortOrder, versions.content
    FROM document_versions AS versions JOIN documents ON documents.id = document_id
    WHERE versions.id = ${versionId} AND document_id = ${documentId}`
  if (!row) throw documentFailure('VERSION_NOT_FOUND')
  const { content, categoryId, sortOrder, ...version } = row
  const body = withRowIds(fromStored(content))
  return { ...toVersion(version), categoryId, sortOrder, ...body, documentHeaders: body.headers }
}

function toVersion(row: VersionRow): DocumentVersion {
  return { ...row, status: 'PUBLISHED', published: row.published === 1 }
}

interface StoredVersion {
  readonly id: Id
  readonly versionNumber: number
  readonly fingerprint: string
  /** JSON text. */
  readonly content: string
}

/** Undefined until the document is saved for the first time. */
export function latestVersion(database: Reader, documentId: Id): StoredVersion | undefined {
  return database.one<StoredVersion>`
    SELECT id, version_number AS versionNumber, fingerprint, content
    FROM document_versions WHERE document_id = ${documentId}
    ORDER BY version_number DESC LIMIT 1`
}

export function searchDocuments(
  database: Reader,
  workspaceId: Id,
  query: string,
): DocumentSearchHit[] {
  const terms = searchTerms(query).map((term) => Buffer.from(term))
  if (terms.length === 0) return []
  const categories = new Map(
    database.all<{ id: Id; name: string }>`
      SELECT id, name FROM categories WHERE workspace_id = ${workspaceId}`.map((category) => [
      category.id,
      category.name,
    ]),
  )
  const documents = database.all<{ id: Id; categoryId: Id | null; searchText: Uint8Array }>`
    SELECT id, category_id AS categoryId, CAST(search_text AS BLOB) AS searchText FROM documents
    WHERE workspace_id = ${workspaceId} ORDER BY sort_order, id`
  return documents.flatMap(({ id, categoryId, searchText }) => {
    const categoryName = (categoryId !== null && categories.get(categoryId)) || ''
    const matchedIn = findPlace(searchText, categoryName, terms)
    return matchedIn ? [{ documentId: id, matchedIn }] : []
  })
}

export function documentImpact(database: Reader, documentId: Id, now: Time): DocumentImpactSummary {
  const { title, publishedVersionNumber } = readDocument(database, documentId)
  const reach = readReach(database, [documentId], [], now)
  const { directShareCount, publicLinkCount, openDraftCount, state } = reach
  return {
    documentId,
    documentTitle: title,
    publishedVersionNumber,
    directShareCount,
    publicLinkCount,
    openDraftCount,
    state,
  }
}
