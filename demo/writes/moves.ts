import type { CategoryDetail, CategoryMoveBody } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type { DocumentDetail, DocumentMoveBody } from '../../contract/api/documents.ts'
import { demoCategoryDetail } from '../answers/categories.ts'
import { demoDocumentDetail } from '../answers/documents.ts'
import { refuse } from '../refusals.ts'
import {
  demoCategorySubtree,
  findDemoCategory,
  findDemoDocument,
  replaced,
  store,
} from '../store.ts'

export function moveDemoCategory(
  id: Id,
  { parentId, targetIndex }: CategoryMoveBody,
): CategoryDetail {
  const category = findDemoCategory(id)
  if (parentId !== null) {
    if (demoCategorySubtree(id).has(parentId)) refuse('CATEGORY_CYCLE')
    findDemoCategory(parentId)
  }
  const moved = { ...category, parentId }
  store.categories = placed(store.categories, moved, targetIndex, 'parentId', category.parentId)
  return demoCategoryDetail(id)
}

export function moveDemoDocument(
  id: Id,
  { categoryId, targetIndex, expectedLatestVersionNumber }: DocumentMoveBody,
): DocumentDetail {
  const document = findDemoDocument(id)
  if (expectedLatestVersionNumber !== document.latestVersionNumber) refuse('VERSION_CONFLICT')
  if (categoryId !== null) findDemoCategory(categoryId)
  // The order within a category is no part of a version.
  const newVersions = categoryId === document.categoryId ? 0 : 1
  const latestVersionNumber = document.latestVersionNumber + newVersions
  const moved = { ...document, categoryId, latestVersionNumber }
  store.documents = placed(store.documents, moved, targetIndex, 'categoryId', document.categoryId)
  return demoDocumentDetail(id)
}

/** Numbers the new siblings and the former ones from 0. `index` counts without the moved one. */
function placed<Item extends { readonly id: Id; readonly sortOrder: number }>(
  items: readonly Item[],
  moved: Item,
  index: number,
  holder: keyof Item,
  formerHolderId: Id | null,
): readonly Item[] {
  const othersIn = (holderId: unknown) =>
    items
      .filter((item) => item[holder] === holderId && item.id !== moved.id)
      .sort((one, other) => one.sortOrder - other.sortOrder || one.id - other.id)
  const numbered = (siblings: readonly Item[]) =>
    siblings.map((item, sortOrder) => ({ ...item, sortOrder }))
  const withoutGap = replaced(items, ...numbered(othersIn(formerHolderId)))
  const siblings = othersIn(moved[holder]).toSpliced(Math.max(0, index), 0, moved)
  return replaced(withoutGap, ...numbered(siblings))
}
