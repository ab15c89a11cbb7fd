import type { Category } from '../../contract/api/categories.ts'
import type { DocumentSummary } from '../../contract/api/documents.ts'
import { groupBy } from '../../contract/groupBy.ts'
import { byListPosition } from './records.ts'

export interface CategoryTreeNode extends Category {
  readonly children: readonly CategoryTreeNode[]
  readonly documents: readonly DocumentSummary[]
}

type CategoryLink = Pick<Category, 'id' | 'parentId'>

/**
 * The roots of the document navigation. A category whose parent is not in the list becomes a root;
 * documents without a listed category are not in the tree.
 */
export function buildCategoryTree(
  categories: readonly Category[],
  documents: readonly DocumentSummary[],
): CategoryTreeNode[] {
  const nodes = categories.map((category) => ({
    ...category,
    children: [] as CategoryTreeNode[],
    documents: [] as DocumentSummary[],
  }))
  const nodesById = new Map(nodes.map((node) => [node.id, node]))
  const roots: CategoryTreeNode[] = []
  for (const node of nodes) {
    const parent = node.parentId === null ? undefined : nodesById.get(node.parentId)
    const siblings = parent?.children ?? roots
    siblings.push(node)
  }
  for (const document of documents) {
    if (document.categoryId !== null) {
      nodesById.get(document.categoryId)?.documents.push(document)
    }
  }
  roots.sort(byListPosition)
  for (const node of nodes) {
    node.children.sort(byListPosition)
    node.documents.sort(byListPosition)
  }
  return roots
}

/** The names from the root down to the category; none for null. */
export function categoryPathNames(
  categories: readonly (CategoryLink & Pick<Category, 'name'>)[],
  categoryId: number | null,
): string[] {
  const categoriesById = new Map(categories.map((category) => [category.id, category]))
  const names: string[] = []
  let id = categoryId
  while (id !== null) {
    const category = categoriesById.get(id)
    if (!category) break
    names.unshift(category.name)
    // Taken out, so that categories inside each other end the walk.
    categoriesById.delete(id)
    id = category.parentId
  }
  return names
}

/** The category's id and those of all its descendants, each child with its own before the next. */
export function categorySubtreeIds(
  categories: readonly CategoryLink[],
  categoryId: number,
): number[] {
  const children = groupBy(categories, ({ parentId }) => parentId)
  const found = new Set<number>()
  const pending = [categoryId]
  for (let id = pending.pop(); id !== undefined; id = pending.pop()) {
    if (found.has(id)) continue
    found.add(id)
    pending.push(...(children.get(id) ?? []).map((child) => child.id).toReversed())
  }
  return [...found]
}
