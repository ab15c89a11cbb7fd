import type { CategoryContent, CategoryDeletion } from '../../contract/api/categories.ts'
import type { ExpectedDeletion, Id } from '../../contract/api/common.ts'
import type { Change } from '../base/change.ts'
import { type Failure, failure } from '../base/errors.ts'
import { later } from '../base/time.ts'
import {
  type CategoryRow,
  categoryVersionDetail,
  documentsIn,
  hasCategory,
  readCategory,
  requireCategory,
  subtreeIds,
} from '../content/categories.ts'
import { categoryComparison } from '../content/categoryChanges.ts'
import { documentFailure } from '../content/failures.ts'
import { tellReaders } from '../content/reach.ts'
import { list } from '../database/database.ts'
import { deleteThings, requireConfirmed } from '../documents/deletion.ts'
import { rebaseRequests } from '../documents/rebase.ts'
import type { Membership } from '../http/access.ts'
import { categoryFailure } from './failures.ts'
import { heightOf, levelOf, MOST_LEVELS } from './levels.ts'

/** Puts a category behind its siblings, with its first version. */
export function addCategory(
  change: Change,
  workspaceId: Id,
  parentId: Id | null,
  content: CategoryContent,
): Id {
  const { database } = change
  const { name, baseUrl, headers, guideContent } = content
  requireCategory(database, workspaceId, parentId)
  if (levelOf(database, parentId) >= MOST_LEVELS) throw categoryFailure('CATEGORY_TOO_DEEP')
  const categoryId = database.insert`
    INSERT INTO categories (workspace_id, parent_id, sort_order, name, base_url, headers, guide_content)
    VALUES (${workspaceId}, ${parentId},
      (SELECT coalesce(max(sort_order), -1) + 1 FROM categories
        WHERE workspace_id = ${workspaceId} AND parent_id IS ${parentId}),
      ${name}, ${baseUrl}, ${JSON.stringify(headers)}, ${guideContent})`
  addCategoryVersion(change, categoryId, categoryComparison.fingerprint(content))
  return categoryId
}

export function createCategory(
  change: Change & Pick<Membership, 'workspace'>,
  { name, parentId }: { readonly name: string; readonly parentId: Id | null },
): Id {
  const workspaceId = change.workspace.id
  const content = { name, baseUrl: null, headers: [], guideContent: '' }
  const categoryId = addCategory(change, workspaceId, parentId, content)
  change.send.toTeam('team-workflow-updated', { workspaceId })
  return categoryId
}

/** Saves a part of a category directly. The calls of one press of "save" become one version. */
export function saveCategory(
  change: Change & Pick<Membership, 'user'>,
  categoryId: Id,
  part: Partial<CategoryContent>,
) {
  const fingerprint = writeCategory(change, categoryId, part)
  if (!extendVersion(change, categoryId, fingerprint, change.user.id)) {
    addCategoryVersion(change, categoryId, fingerprint, change.user.id)
  }
  tellAll(change, categoryId)
}

/** Makes a whole content the category's latest version. */
export function replaceCategory(change: Change, categoryId: Id, content: CategoryContent) {
  addCategoryVersion(change, categoryId, writeCategory(change, categoryId, content))
  tellAll(change, categoryId)
}

export function moveCategory(
  change: Change,
  categoryId: Id,
  { parentId, targetIndex }: { readonly parentId: Id | null; readonly targetIndex: number },
) {
  const category = readCategory(change.database, categoryId)
  const refusal = refusePlace(change, category, parentId)
  if (refusal) throw refusal
  place(change, category, parentId, targetIndex)
  if (category.parentId !== parentId) {
    addCategoryVersion(change, categoryId, categoryComparison.fingerprint(category))
  }
  tellAll(change, categoryId)
}

export function restoreCategory(
  change: Change,
  categoryId: Id,
  versionId: Id,
  expectedVersionNumber: number | undefined,
) {
  const { database } = change
  const category = readCategory(database, categoryId)
  if (
    expectedVersionNumber !== undefined &&
    expectedVersionNumber !== category.latestVersionNumber
  ) {
    throw categoryFailure('CATEGORY_VERSION_CONFLICT')
  }
  const version = categoryVersionDetail(database, categoryId, versionId)
  if (version.versionNumber === category.latestVersionNumber) {
    throw documentFailure('VERSION_IS_LATEST')
  }
  if (!refusePlace(change, category, version.parentId)) {
    place(change, category, version.parentId, version.sortOrder)
  }
  const headers = version.headers.map(({ id: _id, ...row }) => row)
  replaceCategory(change, categoryId, { ...version, headers })
}

export function deleteCategory(
  change: Change,
  categoryId: Id,
  confirmed: ExpectedDeletion,
): CategoryDeletion {
  const { workspaceId, parentId } = readCategory(change.database, categoryId)
  const deletedCategoryIds = subtreeIds(change.database, categoryId)
  const deletion = {
    deletedCategoryIds,
    deletedDocumentIds: documentsIn(change.database, deletedCategoryIds),
  }
  requireConfirmed(change, deletion, confirmed)
  deleteThings(change, workspaceId, deletion)
  renumber(change, childIds(change, workspaceId, parentId))
  return deletion
}

/** Answers the fingerprint of all that the category says now. */
function writeCategory(
  { database }: Change,
  categoryId: Id,
  part: Partial<CategoryContent>,
): string {
  const content = { ...readCategory(database, categoryId), ...part }
  const { name, baseUrl, headers, guideContent } = content
  database.run`
    UPDATE categories SET name = ${name}, base_url = ${baseUrl},
      headers = ${JSON.stringify(headers)}, guide_content = ${guideContent}
    WHERE id = ${categoryId}`
  return categoryComparison.fingerprint(content)
}

function addCategoryVersion(
  change: Change,
  categoryId: Id,
  fingerprint: string,
  savedBy: Id | null = null,
) {
  const { database, now } = change
  database.run`
    UPDATE categories SET latest_version_number = latest_version_number + 1
    WHERE id = ${categoryId}`
  database.run`
    INSERT INTO category_versions (category_id, version_number, saved_by, created_at, parent_id,
      sort_order, name, base_url, headers, guide_content, fingerprint)
    SELECT id, latest_version_number, ${savedBy}, ${now}, parent_id, sort_order, name, base_url,
      headers, guide_content, ${fingerprint}
    FROM categories WHERE id = ${categoryId}`
  rebaseRequests(change, 'CATEGORY', categoryId)
}

const ONE_SAVE_MS = 10_000

/**
 * Writes the category into its latest version when the same person has just made that one, and no draft is compared
 * with it.
 */
function extendVersion(
  { database, now }: Change,
  categoryId: Id,
  fingerprint: string,
  userId: Id,
): boolean {
  const extended = database.run`
    UPDATE category_versions AS version SET name = category.name, base_url = category.base_url,
      headers = category.headers, guide_content = category.guide_content,
      fingerprint = ${fingerprint}
    FROM categories AS category
    WHERE category.id = ${categoryId} AND version.category_id = category.id
      AND version_number = latest_version_number
      AND saved_by = ${userId} AND created_at BETWEEN ${later(now, -ONE_SAVE_MS)} AND ${now}
      AND NOT EXISTS (SELECT 1 FROM drafts WHERE kind = 'CATEGORY' AND source_id = category.id
        AND source_version_id = version.id)`
  return extended > 0
}

/** Documents below show the category's name and settings, published ones to their readers, too. */
function tellAll(change: Change, categoryId: Id) {
  const { database, send } = change
  const { workspaceId } = readCategory(database, categoryId)
  send.toTeam('team-workflow-updated', { workspaceId })
  tellReaders(change, workspaceId, subtreeIds(database, categoryId))
}

/** `index` counts the siblings without the moved category. */
function place(change: Change, category: CategoryRow, parentId: Id | null, index: number) {
  const { id, workspaceId } = category
  const siblings = childIds(change, workspaceId, parentId).filter((other) => other !== id)
  change.database.run`UPDATE categories SET parent_id = ${parentId} WHERE id = ${id}`
  renumber(change, siblings.toSpliced(Math.max(0, index), 0, id))
  renumber(change, childIds(change, workspaceId, category.parentId))
}

/** Answers why the category can't lie under that parent. */
function refusePlace(
  { database }: Change,
  category: CategoryRow,
  parentId: Id | null,
): Failure | null {
  if (parentId === null || parentId === category.parentId) return null
  if (!hasCategory(database, category.workspaceId, parentId)) return failure('CATEGORY_NOT_FOUND')
  if (subtreeIds(database, category.id).includes(parentId)) return categoryFailure('CATEGORY_CYCLE')
  const levels = levelOf(database, parentId) + heightOf(database, category.id)
  return levels > MOST_LEVELS ? categoryFailure('CATEGORY_TOO_DEEP') : null
}

function childIds({ database }: Change, workspaceId: Id, parentId: Id | null): readonly Id[] {
  return database.all<{ id: Id }>`
    SELECT id FROM categories WHERE workspace_id = ${workspaceId} AND parent_id IS ${parentId}
    ORDER BY sort_order, id`.map((row) => row.id)
}

/** Numbers the categories under one parent from 0. */
function renumber({ database }: Change, categoryIds: readonly Id[]) {
  database.run`
    UPDATE categories SET sort_order = place.key
    FROM json_each(${list(categoryIds)}) AS place
    WHERE categories.id = place.value AND sort_order <> place.key`
}
