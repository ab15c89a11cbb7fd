import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentIdentity, DocumentSummary } from '../../../contract/api/documents.ts'
import type { PermissionTargetType } from '../../../contract/api/permissions.ts'
import { groupBy } from '../../../contract/groupBy.ts'

interface Row {
  readonly key: string
  readonly targetId: Id
  readonly depth: number
  readonly label: string
  /** In lower case. */
  readonly searchText: string
}

interface CategoryRow extends Row {
  readonly targetType: 'CATEGORY'
  readonly hasChildren: boolean
  /** Those of the categories below it, too. */
  readonly documentCount: number
}

interface DocumentRow extends Row {
  readonly targetType: 'DOCUMENT'
  readonly document: DocumentIdentity
}

export type PermissionTargetRow = CategoryRow | DocumentRow

/** Every row of the tree from top to bottom. Made once: opening and searching only leave rows out. */
export function buildPermissionTargetTree(
  categories: readonly Category[],
  documents: readonly DocumentSummary[],
): readonly PermissionTargetRow[] {
  const categoriesIn = groupBy(categories.toSorted(bySortOrder), ({ parentId }) => parentId)
  const documentsIn = groupBy(documents.toSorted(bySortOrder), ({ categoryId }) => categoryId)
  const rows: PermissionTargetRow[] = []

  /** Gives the number of documents that it added. */
  const addContent = (parentId: Id | null, depth: number): number => {
    let count = 0
    for (const category of categoriesIn.get(parentId) ?? []) {
      const row = categoryRow(category, depth)
      const lengthBefore = rows.push(row)
      row.documentCount = addContent(category.id, depth + 1)
      row.hasChildren = rows.length > lengthBefore
      count += row.documentCount
    }
    const own = documentsIn.get(parentId) ?? []
    for (const document of own) rows.push(documentRow(document, depth))
    return count + own.length
  }
  addContent(null, 0)
  return rows
}

/** What the open categories show. A search looks into all, and each row stays or goes on its own. */
export function visibleTargets(
  rows: readonly PermissionTargetRow[],
  openKeys: ReadonlySet<string>,
  query: string,
): readonly PermissionTargetRow[] {
  const wanted = query.trim().toLowerCase()
  if (wanted) return rows.filter(({ searchText }) => searchText.includes(wanted))
  let deepestShown = 0
  return rows.filter(({ key, depth }) => {
    if (depth > deepestShown) return false
    deepestShown = openKeys.has(key) ? depth + 1 : depth
    return true
  })
}

/** The first category as the backend lists them, else the first document. */
export function firstTargetKey(
  [category]: readonly Category[],
  [document]: readonly DocumentSummary[],
) {
  if (category) return permissionGrantKey('CATEGORY', category.id)
  return document ? permissionGrantKey('DOCUMENT', document.id) : null
}

function permissionGrantKey(targetType: PermissionTargetType, id: Id): string {
  return `${targetType}:${id}`
}

function categoryRow({ id, name }: Category, depth: number) {
  return {
    key: permissionGrantKey('CATEGORY', id),
    targetType: 'CATEGORY' as const,
    targetId: id,
    depth,
    label: name,
    searchText: name.toLowerCase(),
    hasChildren: false,
    documentCount: 0,
  }
}

function documentRow(document: DocumentSummary, depth: number): DocumentRow {
  const { id, title, method, endpoint } = document
  return {
    key: permissionGrantKey('DOCUMENT', id),
    targetType: 'DOCUMENT',
    targetId: id,
    depth,
    label: title,
    searchText: [title, method, endpoint].filter(Boolean).join(' ').toLowerCase(),
    document,
  }
}

function bySortOrder(a: Category | DocumentSummary, b: Category | DocumentSummary): number {
  return a.sortOrder - b.sortOrder || a.id - b.id
}
