import type {
  Category,
  CategoryDeletion,
  CategoryDetail,
  CategoryVersion,
  CategoryVersionDetail,
} from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type { HeaderTemplate } from '../../contract/api/documents.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import type { HeaderRow } from '../../contract/api/rows.ts'
import type { StoredCategory, StoredDocument } from '../records.ts'
import { refuse } from '../refusals.ts'
import {
  demoCategoryChain,
  demoCategorySubtree,
  findDemoCategory,
  store,
  withId,
} from '../store.ts'
import { CATEGORY, TIME, versionIdOf } from '../story/names.ts'

export function demoCategories(): readonly Category[] {
  return store.categories.map(demoCategorySummary)
}

export function demoCategorySummary({ id, name, parentId, sortOrder }: StoredCategory): Category {
  const documentCount = store.documents.filter(({ categoryId }) => categoryId === id).length
  return { id, name, parentId, sortOrder, documentCount }
}

export function demoCategoryDetail(id: Id): CategoryDetail {
  const category = findDemoCategory(id)
  const chain = demoCategoryChain(id)
  const source = chain.findLast(({ baseUrl }) => baseUrl)
  const effectiveHeaders = mergeHeaders(chain.flatMap(({ headers }) => headers))
  return {
    ...category,
    ...demoCategorySummary(category),
    effectiveBaseUrl: source?.baseUrl ?? null,
    baseUrlInherited: !category.baseUrl,
    baseUrlSourceCategoryId: source?.id ?? null,
    baseUrlSourceCategoryName: source?.name ?? null,
    effectiveHeaders,
    headersInherited: effectiveHeaders.some((row) => !withId(category.headers, row.id)),
    guideTrail: chain.map((step, index) => ({
      categoryId: step.id,
      categoryName: step.name,
      categoryPath: chain.slice(0, index + 1).map(({ name }) => name),
      sortOrder: step.sortOrder,
      guideContent: step.guideContent,
    })),
    canEdit: true,
  }
}

/** A later row takes the place of an earlier one with its key. */
export function mergeHeaders(rows: readonly HeaderRow[]): readonly HeaderRow[] {
  const byKey = new Map(keyedHeaders(rows).map((row) => [row.keyName.trim().toLowerCase(), row]))
  return Array.from(byKey.values(), (row, sortOrder) => ({ ...row, sortOrder }))
}

export function demoCategoryVersions(id: Id): readonly CategoryVersion[] {
  const { name } = findDemoCategory(id)
  return [
    { id: versionIdOf(id, 2), versionNumber: 2, name, createdAt: TIME.published },
    { id: versionIdOf(id, 1), versionNumber: 1, name, createdAt: TIME.earlierVersion },
  ]
}

/** Both versions show the settings of today. */
export function demoCategoryVersion(id: Id, versionId: Id): CategoryVersionDetail {
  const version = withId(demoCategoryVersions(id), versionId) ?? refuse('VERSION_NOT_FOUND')
  return { ...findDemoCategory(id), ...version }
}

/** What a deletion would take; it is all there again at the next reading. */
export function demoCategoryDeletion(id: Id): CategoryDeletion {
  return {
    deletedCategoryIds: [...demoCategorySubtree(findDemoCategory(id).id)],
    deletedDocumentIds: documentsBelow(id).map((document) => document.id),
  }
}

export function documentsBelow(id: Id): readonly StoredDocument[] {
  const subtree = demoCategorySubtree(id)
  return store.documents.filter(({ categoryId }) => categoryId !== null && subtree.has(categoryId))
}

export function demoHeaderTemplates(): readonly HeaderTemplate[] {
  const template = (id: Id, name: string, ...categoryIds: readonly Id[]): HeaderTemplate => ({
    id,
    name,
    headers: keyedHeaders(
      categoryIds.flatMap((categoryId) => findDemoCategory(categoryId).headers),
    ),
    updatedAt: TIME.today,
  })
  const saved = store.headerTemplates
  const ofStory = [
    template(9701, '주문 API 공통 헤더', CATEGORY.root, CATEGORY.partner),
    template(9702, 'WMS 출고 공통 헤더', CATEGORY.wms),
  ]
  return [...saved, ...ofStory.filter(({ id }) => !withId(saved, id))]
}
