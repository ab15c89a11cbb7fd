import type { GuideTrailEntry } from '../../../../contract/api/categories.ts'
import type {
  CategoryPreview,
  PublishedDocumentDetail,
} from '../../../../contract/api/published.ts'
import { groupBy } from '../../../../contract/groupBy.ts'
import { firstFree } from '../../newNames.ts'
import { byListPosition } from '../../records.ts'

/** A category of an export with the documents that lie directly in it. */
export interface PlacedCategory<Document> {
  /** Names from the root. No two have the same. */
  readonly path: readonly string[]
  readonly guideContent: string
  /** Missing where neither a document nor a preview tells them. */
  readonly settings: CategorySettings | undefined
  readonly documents: readonly Document[]
}

type CategorySettings = Pick<CategoryPreview, 'baseUrl' | 'categoryHeaders'>

/** What tells the category of a document or preview, the root first. */
type InCategory = Pick<PublishedDocumentDetail, 'categoryGuides'>

interface CategoryNode extends GuideTrailEntry {
  readonly parentId: number | null
}

/**
 * All categories that lead to a document, from the exported one down, in the order of their workspace. Readers know
 * categories by their names, so two of one name are one, unless documents would then get the settings of the other.
 */
export function placeDocuments<Document extends PublishedDocumentDetail>(
  details: readonly Document[],
  /** Of categories that hold no exported document themselves. */
  previews: readonly CategoryPreview[],
  exportedPath: readonly string[],
): readonly PlacedCategory<Document>[] {
  const nodes = new Map(details.flatMap(nodesOf))
  const children = groupBy(nodes.values(), ({ parentId }) => parentId)
  const documents = groupBy(details, categoryIdOf)
  const settings = new Map<number | null, CategorySettings>(
    [...previews, ...details].map((one) => [categoryIdOf(one), one]),
  )
  return placeBelow([null], [])

  function placeBelow(
    parentIds: readonly (number | null)[],
    above: readonly string[],
  ): readonly PlacedCategory<Document>[] {
    const siblings = parentIds.flatMap((id) => children.get(id)?.toSorted(byPosition) ?? [])
    // Those above the exported one are only names.
    const isExported = above.length + 1 >= exportedPath.length
    const keyOf = isExported ? settingsKey : () => ''
    return withNames(siblings, keyOf).flatMap(([name, nodes]) => {
      const path = [...above, name]
      const ids = nodes.map(({ categoryId }) => categoryId)
      const below = placeBelow(ids, path)
      if (!isExported) return below
      const [{ categoryId, guideContent }] = nodes
      const own = ids.flatMap((id) => documents.get(id)?.toSorted(byListPosition) ?? [])
      return [{ path, guideContent, settings: settings.get(categoryId), documents: own }, ...below]
    })
  }

  function settingsKey({ categoryId, guideContent }: CategoryNode): string {
    const known = settings.get(categoryId)
    if (!known) return String(categoryId)
    const headers = known.categoryHeaders.map((row) => [
      row.keyName,
      row.valueExample,
      row.description,
    ])
    return JSON.stringify([known.baseUrl, headers, guideContent])
  }
}

export function categoryIdOf({ categoryGuides }: InCategory): number | null {
  return categoryGuides.at(-1)?.categoryId ?? null
}

function nodesOf({ categoryGuides }: InCategory): readonly (readonly [number, CategoryNode])[] {
  return categoryGuides.map((entry, index) => [
    entry.categoryId,
    { ...entry, parentId: categoryGuides[index - 1]?.categoryId ?? null },
  ])
}

/** Siblings of one name and key stay together; what else has the name gets a number. */
function withNames(
  siblings: readonly CategoryNode[],
  keyOf: (node: CategoryNode) => string,
): readonly (readonly [string, readonly [CategoryNode, ...CategoryNode[]]])[] {
  const names = siblings.map(({ categoryName }) => categoryName.trim())
  const given = new Set<string>()
  const groups = groupBy(siblings, (node) => `${node.categoryName.trim()}\n${keyOf(node)}`)
  return [...groups.values()].map((nodes) => {
    const name = nodes[0].categoryName.trim()
    if (!given.has(name)) {
      given.add(name)
      return [nodes[0].categoryName, nodes]
    }
    const free = firstFree([...names, ...given], (number) => `${name} (${number + 1})`)
    given.add(free)
    return [free, nodes]
  })
}

function byPosition(a: CategoryNode, b: CategoryNode): number {
  return a.sortOrder - b.sortOrder || a.categoryId - b.categoryId
}
