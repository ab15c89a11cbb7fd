import type { PublishedDocument } from '../../contract/api/published.ts'
import { allBranches, type Branch } from '../../ui/editors/published/branches.ts'
import { buildPublishedCategoryTree } from '../../ui/editors/published/publishedCategories.ts'

/**
 * A link keeps its documents, whatever becomes of their categories. So a category goes by the document nearest to it,
 * and stays chosen and open where it is renamed or moved.
 */
export function buildLinkTree(documents: readonly PublishedDocument[]): readonly Branch[] {
  return buildPublishedCategoryTree(documents, (path, below) => {
    const [nearest] = below.toSorted(
      (a, b) => a.categoryPath.length - b.categoryPath.length || a.id - b.id,
    )
    return nearest ? `${nearest.id}^${nearest.categoryPath.length - path.length}` : ''
  })
}

/** Of the category that the path names and of all above it. */
export function linkBranchKeys(
  tree: readonly Branch[],
  path: readonly string[],
): readonly string[] {
  return allBranches(tree)
    .filter((branch) => branch.path.every((name, depth) => name === path[depth]))
    .map(({ key }) => key)
}
