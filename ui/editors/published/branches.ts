import type { PublishedDocument } from '../../../contract/api/published.ts'
import { groupBy } from '../../../contract/groupBy.ts'
import { toEpochMillis } from '../../core/display/dates.ts'
import { hasSearchTerms, matchesSearchTerms } from '../../core/display/searchTerms.ts'
import type { PublishedCategoryNode } from './publishedCategoryNode.ts'

/** A category with the figures of all that lies below it. A root has an empty path. */
export interface Branch<Item extends PublishedDocument = PublishedDocument>
  extends PublishedCategoryNode {
  readonly children: readonly Branch<Item>[]
  readonly documents: readonly Item[]
  readonly documentCount: number
  readonly updateCount: number
  /** The latest `updatedAt`, in milliseconds. */
  readonly latestAt: number
}

/** What differs between the published and the received tree. */
export interface TreeRules<Item extends PublishedDocument> {
  readonly keyOf: (path: readonly string[], below: readonly Item[]) => string
  readonly compareBranches: (a: Branch<Item>, b: Branch<Item>) => number
  /** For documents of the same time, which otherwise keep their order. */
  readonly breakTie?: (a: Item, b: Item) => number
}

/** The root over the categories that the documents name; it holds the uncategorised ones itself. */
export function buildBranches<Item extends PublishedDocument>(
  name: string,
  items: readonly Item[],
  { keyOf, compareBranches, breakTie }: TreeRules<Item>,
): Branch<Item> {
  const grow = (name: string, path: readonly string[], below: readonly Item[]): Branch<Item> => {
    const byNextName = groupBy(below, ({ categoryPath }) => categoryPath[path.length])
    const children = [...byNextName].flatMap(([next, group]) =>
      next === undefined ? [] : [grow(next, [...path, next], group)],
    )
    return {
      key: keyOf(path, below),
      name,
      path,
      latestAt: toEpochMillis(below[0]?.updatedAt) ?? 0,
      ...contents(children.sort(compareBranches), byNextName.get(undefined) ?? []),
    }
  }
  return grow(name, [], sortByUpdatedAtDesc(items, breakTie))
}

/** Cut down to what the search finds, and counted anew. A branch found by its name stays whole. */
export function filterBranches<Item extends PublishedDocument>(
  branches: readonly Branch<Item>[],
  search: string,
  textsOf: (item: Item) => readonly (string | null)[],
): readonly Branch<Item>[] {
  if (!hasSearchTerms(search)) return branches
  return branches.flatMap((branch) => {
    if (matchesSearchTerms(search, branch.name, branch.path.join(' / '))) return [branch]
    const kept = contents(
      filterBranches(branch.children, search, textsOf),
      branch.documents.filter((item) => matchesSearchTerms(search, ...textsOf(item))),
    )
    return kept.documentCount > 0 ? [{ ...branch, ...kept }] : []
  })
}

/** The branches of all levels, each before its children. */
export function allBranches<Item extends PublishedDocument>(
  branches: readonly Branch<Item>[],
): readonly Branch<Item>[] {
  return branches.flatMap((branch) => [branch, ...allBranches(branch.children)])
}

/** Roots are no categories. */
export function findPublishedCategory<Item extends PublishedDocument>(
  roots: readonly Branch<Item>[],
  key: string,
): Branch<Item> | null {
  return allBranches(roots).find((branch) => branch.key === key && branch.path.length > 0) ?? null
}

export function publishedSubtreeDocuments<Item extends PublishedDocument>(
  branch: Branch<Item>,
  breakTie?: TreeRules<Item>['breakTie'],
): readonly Item[] {
  return sortByUpdatedAtDesc(
    allBranches([branch]).flatMap(({ documents }) => documents),
    breakTie,
  )
}

export function countPublishedTreeDocuments(branches: readonly Branch[]): number {
  return branches.reduce((sum, { documentCount }) => sum + documentCount, 0)
}

function contents<Item extends PublishedDocument>(
  children: readonly Branch<Item>[],
  documents: readonly Item[],
) {
  const ownUpdates = documents.filter(({ hasUnseenUpdate }) => hasUnseenUpdate).length
  return {
    children,
    documents,
    documentCount: documents.length + countPublishedTreeDocuments(children),
    updateCount: children.reduce((sum, { updateCount }) => sum + updateCount, ownUpdates),
  }
}

/** Each time is read once: parsing inside the comparison costs more than all the rest. */
function sortByUpdatedAtDesc<Item extends PublishedDocument>(
  items: readonly Item[],
  breakTie: (a: Item, b: Item) => number = () => 0,
): readonly Item[] {
  return items
    .map((item) => ({ item, time: toEpochMillis(item.updatedAt) ?? 0 }))
    .sort((a, b) => b.time - a.time || breakTie(a.item, b.item))
    .map(({ item }) => item)
}
