import type {
  Category,
  CategoryContent,
  CategoryDetail,
  CategoryImpactSummary,
  CategoryVersion,
  CategoryVersionDetail,
  GuideTrailEntry,
} from '../../contract/api/categories.ts'
import type { Id, Time } from '../../contract/api/common.ts'
import { failure } from '../base/errors.ts'
import { list, type Reader } from '../database/database.ts'
import { firstWithinSize } from '../database/firstWithinSize.ts'
import type { Membership } from '../http/access.ts'
import { documentFailure } from './failures.ts'
import { type CategorySettings, inheritedSettings, ownHeaders } from './inheritance.ts'
import { readReach } from './reach.ts'

export function listCategories(database: Reader, workspaceId: Id): Category[] {
  return database.all<Category>`
    SELECT id, name, parent_id AS parentId, sort_order AS sortOrder,
      (SELECT count(*) FROM documents WHERE category_id = categories.id) AS documentCount
    FROM categories WHERE workspace_id = ${workspaceId} ORDER BY sort_order, id`
}

/** A document without a category lies in none; every other one must be in the same workspace. */
export function hasCategory(database: Reader, workspaceId: Id, categoryId: Id | null): boolean {
  if (categoryId === null) return true
  const found = database.count`
    SELECT count(*) FROM categories WHERE id = ${categoryId} AND workspace_id = ${workspaceId}`
  return found > 0
}

export function requireCategory(database: Reader, workspaceId: Id, categoryId: Id | null) {
  if (!hasCategory(database, workspaceId, categoryId)) throw failure('CATEGORY_NOT_FOUND')
}

interface ChainLink extends CategorySettings {
  readonly sortOrder: number
  /** Of its guide, in bytes. */
  readonly size: number
}

/** Far more than anybody needs; each document below would carry all of them. */
const MOST_HEADER_BYTES = 1024 * 1024

/**
 * A category with all above it, the root first; nothing for a document without a category. When the headers are more
 * than one answer may carry, the outermost are left out.
 */
export function categoryChain(database: Reader, categoryId: Id | null): ChainLink[] {
  if (categoryId === null) return []
  return database.all<Omit<ChainLink, 'headers'> & { readonly headers: string }>`
    WITH RECURSIVE above (id, parent_id, distance, header_bytes) AS (
      SELECT id, parent_id, 0, octet_length(headers) FROM categories WHERE id = ${categoryId}
      UNION ALL
      SELECT categories.id, categories.parent_id, distance + 1, header_bytes + octet_length(headers)
      FROM categories JOIN above ON categories.id = above.parent_id
    )
    SELECT categories.id, name, sort_order AS sortOrder, base_url AS baseUrl,
      iif(header_bytes <= ${MOST_HEADER_BYTES}, headers, '[]') AS headers,
      octet_length(guide_content) AS size
    FROM above JOIN categories USING (id) ORDER BY distance DESC`.map((row) => ({
    ...row,
    headers: JSON.parse(row.headers),
  }))
}

const MOST_GUIDE_BYTES = 20 * 1024 * 1024

/**
 * The guides of a chain. When they are more than one answer may carry, the outermost are empty; never that of the
 * category itself, since it is edited.
 */
export function guideTrail(database: Reader, chain: readonly ChainLink[]): GuideTrailEntry[] {
  const carried = firstWithinSize(chain.toReversed(), MOST_GUIDE_BYTES, 1).map(({ id }) => id)
  const rows = database.all<{ id: Id; guide: string }>`
    SELECT id, guide_content AS guide FROM categories
    WHERE id IN (SELECT value FROM json_each(${list(carried)}))`
  const guides = new Map(rows.map(({ id, guide }) => [id, guide]))
  return chain.map(({ id, name, sortOrder }, index) => ({
    categoryId: id,
    categoryName: name,
    categoryPath: chain.slice(0, index + 1).map((ancestor) => ancestor.name),
    sortOrder,
    guideContent: guides.get(id) ?? '',
  }))
}

/** A category and all below it. */
export function subtreeIds(database: Reader, categoryId: Id): readonly Id[] {
  return database.all<{ id: Id }>`
    WITH RECURSIVE below (id) AS (
      VALUES (${categoryId})
      UNION
      SELECT categories.id FROM categories JOIN below ON categories.parent_id = below.id
    )
    SELECT id FROM below`.map((row) => row.id)
}

export function documentsIn(database: Reader, categoryIds: readonly Id[]): readonly Id[] {
  return database.all<{ id: Id }>`
    SELECT id FROM documents WHERE category_id IN (SELECT value FROM json_each(${list(categoryIds)}))
    ORDER BY id`.map((row) => row.id)
}

export interface CategoryRow extends CategoryContent {
  readonly id: Id
  readonly workspaceId: Id
  readonly parentId: Id | null
  readonly sortOrder: number
  readonly latestVersionNumber: number
}

export function readCategory(database: Reader, categoryId: Id): CategoryRow {
  const row = database.one<Omit<CategoryRow, 'headers'> & { readonly headers: string }>`
    SELECT id, workspace_id AS workspaceId, parent_id AS parentId, sort_order AS sortOrder,
      latest_version_number AS latestVersionNumber, name, base_url AS baseUrl, headers,
      guide_content AS guideContent
    FROM categories WHERE id = ${categoryId}`
  if (!row) throw failure('CATEGORY_NOT_FOUND')
  return { ...row, headers: JSON.parse(row.headers) }
}

/** The category as the caller sees it. */
export function categoryDetail(
  { database, rights }: { readonly database: Reader } & Pick<Membership, 'rights'>,
  categoryId: Id,
): CategoryDetail {
  const category = readCategory(database, categoryId)
  const chain = categoryChain(database, categoryId)
  return {
    id: category.id,
    name: category.name,
    parentId: category.parentId,
    sortOrder: category.sortOrder,
    documentCount: database.count`
      SELECT count(*) FROM documents WHERE category_id = ${categoryId}`,
    baseUrl: category.baseUrl,
    ...inheritedSettings(chain),
    headers: ownHeaders(category),
    guideContent: category.guideContent,
    guideTrail: guideTrail(database, chain),
    canEdit: rights.onCategory('edit', categoryId),
  }
}

export function listCategoryVersions(database: Reader, categoryId: Id): CategoryVersion[] {
  return database.all<CategoryVersion>`
    SELECT id, version_number AS versionNumber, name, created_at AS createdAt
    FROM category_versions WHERE category_id = ${categoryId} ORDER BY version_number DESC`
}

export function categoryVersionDetail(
  database: Reader,
  categoryId: Id,
  versionId: Id,
): CategoryVersionDetail {
  const row = database.one<Omit<CategoryVersionDetail, 'headers'> & { readonly headers: string }>`
    SELECT id, version_number AS versionNumber, name, created_at AS createdAt,
      parent_id AS parentId, sort_order AS sortOrder, base_url AS baseUrl, headers,
      guide_content AS guideContent
    FROM category_versions WHERE id = ${versionId} AND category_id = ${categoryId}`
  if (!row) throw documentFailure('VERSION_NOT_FOUND')
  return { ...row, headers: ownHeaders({ id: categoryId, headers: JSON.parse(row.headers) }) }
}

/** What the category said itself in that version. */
export function readCategoryVersion(database: Reader, versionId: Id): CategoryContent {
  const { headers, ...content } = database.only<
    Omit<CategoryContent, 'headers'> & { readonly headers: string }
  >`
    SELECT name, base_url AS baseUrl, headers, guide_content AS guideContent
    FROM category_versions WHERE id = ${versionId}`
  return { ...content, headers: JSON.parse(headers) }
}

export function categoryImpact(database: Reader, categoryId: Id, now: Time): CategoryImpactSummary {
  const categoryIds = subtreeIds(database, categoryId)
  const documentIds = documentsIn(database, categoryIds)
  return {
    categoryId,
    categoryName: readCategory(database, categoryId).name,
    descendantCategoryCount: categoryIds.length - 1,
    documentCount: documentIds.length,
    ...readReach(database, documentIds, categoryIds, now),
  }
}
