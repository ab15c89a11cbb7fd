import type { PublishedDocument } from '../../../contract/api/published.ts'
import { compareInKorean } from '../../core/display/koreanOrder.ts'
import { translate } from '../../core/language/translate.ts'
import { type Branch, buildBranches, filterBranches, type TreeRules } from './branches.ts'

/** One root without a name: its children are the top categories, its documents the uncategorised. */
export function buildPublishedCategoryTree(
  documents: readonly PublishedDocument[],
  keyOf: TreeRules<PublishedDocument>['keyOf'] = publishedCategoryKey,
): readonly Branch[] {
  const root = buildBranches('', documents, {
    keyOf,
    compareBranches: (a, b) => compareInKorean(a.name, b.name),
  })
  return [root]
}

export function filterPublishedTree(tree: readonly Branch[], search: string): readonly Branch[] {
  return filterBranches(tree, search, ({ title, method, endpoint, categoryPath, baseUrl }) => [
    title,
    method,
    endpoint,
    categoryPath.join(' / '),
    baseUrl,
  ])
}

/** Recent work stores these keys, so only a name that could be taken for two is written otherwise. */
function publishedCategoryKey(path: readonly string[]): string {
  return path.map((name) => (/::|^:|:$/.test(name) ? name.replaceAll(':', '%3A') : name)).join('::')
}

export function publishedDocumentCategoryKey({ categoryPath }: PublishedDocument): string | null {
  return categoryPath.length > 0 ? publishedCategoryKey(categoryPath) : null
}

/** Of the category that the path names and of all above it. */
export function publishedBranchKeys(path: readonly string[]): readonly string[] {
  return path.map((_, depth) => publishedCategoryKey(path.slice(0, depth + 1)))
}

export function publishedPathLabel(path: readonly string[]): string {
  return path.length > 0 ? path.join(' / ') : translate('미분류')
}
