import type { Category } from '../../../../contract/api/categories.ts'
import { groupBy } from '../../../../contract/groupBy.ts'
import { byListPosition } from '../../records.ts'

/** What an import needs to know of a category. */
export type CategoryPlace = Pick<Category, 'id' | 'name' | 'parentId' | 'sortOrder'>

/** One text for a path of category names, equal for names that differ only in blanks around them. */
export function categoryPathKey(path: readonly string[]): string {
  return path.map((name) => encodeURIComponent(toWellFormed(name.trim()))).join('/')
}

/** The ids of the workspace's categories by the keys of their paths. */
export function categoryPathIndex(categories: readonly CategoryPlace[]): Map<string, number> {
  const children = groupBy(categories.toSorted(byListPosition), ({ parentId }) => parentId)
  const index = new Map<string, number>()
  const addChildren = (parentId: number | null, parentPath: readonly string[]) => {
    for (const { id, name } of children.get(parentId) ?? []) {
      const path = [...parentPath, name]
      index.set(categoryPathKey(path), id)
      addChildren(id, path)
    }
  }
  addChildren(null, [])
  return index
}

/** Half of a surrogate pair, as a cut emoji leaves it, can't be encoded. */
function toWellFormed(name: string): string {
  return name.replace(/\p{Surrogate}/gu, '\ufffd')
}
