/*
 * Joins the published list, the filter, the search and the open entry into one state for the page.
 * The documents become a whole tree, the filter picks the tree that is searched, and the reading
 * gets that tree together with the search. Reopening works the other way round: it resets filter
 * and search before it chooses an entry.
 */
import { useMemo, useState } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { RecentWorkReport } from '../../core/screens/recentWork.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { findPublishedCategory } from '../../editors/published/branches.ts'
import {
  buildPublishedCategoryTree,
  filterPublishedTree,
  publishedBranchKeys,
  publishedDocumentCategoryKey,
} from '../../editors/published/publishedCategories.ts'
import {
  categoryHighlightKey,
  documentHighlightKey,
} from '../../editors/published/publishedTreeView.ts'
import {
  findChoice,
  type TreeReading,
  useTreeReading,
} from '../../editors/published/useTreeReading.ts'
import { type TreeSearch, useTreeSearch } from '../../editors/published/useTreeSearch.ts'
import type { ReadingSource } from '../../editors/reading/readingSource.ts'
import { useTreeReopening } from '../useTreeReopening.ts'
import { publishedSource } from './publishedSource.ts'
import { type PublishedList, usePublishedList } from './usePublishedList.ts'

export type ListFilter = 'all' | 'updated'

export interface PublishedPage extends TreeReading {
  readonly source: ReadingSource
  readonly list: PublishedList
  readonly filter: ListFilter
  readonly setFilter: (filter: ListFilter) => void
  readonly search: TreeSearch
}

/** The list, what filter and search leave of it, and what is open. */
export function usePublishedPage(
  workspaceId: Id,
  onSeen: (ids: readonly Id[]) => void,
): PublishedPage {
  const { user } = useScreenContext()
  // Kept per workspace id, so the reading gets the same source object from render to render.
  const source = useMemo(() => publishedSource(workspaceId), [workspaceId])
  const list = usePublishedList(workspaceId, onSeen)
  const { documents } = list

  const [filter, setFilter] = useState<ListFilter>('all')
  // Kept apart from the filtered tree, because reopening and the open category need entries that
  // the filter may hide.
  const wholeTree = useMemo(() => buildPublishedCategoryTree(documents), [documents])
  const tree = useMemo(
    () =>
      filter === 'all'
        ? wholeTree
        : buildPublishedCategoryTree(documents.filter((one) => one.hasUnseenUpdate)),
    [filter, wholeTree, documents],
  )
  const search = useTreeSearch(tree, filterPublishedTree, { opensTopLevel: user.demoMode })
  // What is open is read again only after the list: a lost connection is then told once.
  const open = useTreeReading(source, tree, search, list.revision)

  useTreeReopening({
    shown: recentWorkOf(open),
    tree: wholeTree,
    list,
    // Filter and search are cleared first, since either could hide the target. It is looked up in
    // the whole tree, as `tree` in this closure still follows the old filter.
    goTo(target) {
      setFilter('all')
      search.setText('')
      const { document, category } = findChoice(wholeTree, target)
      // Opens what lies above the target: the full category path for a document, but the path
      // without its last name for a category, so a category at A / B opens only A. A target that
      // is not found passes an empty path.
      search.open(publishedBranchKeys(document?.categoryPath ?? category?.path.slice(0, -1) ?? []))
      open.choose(target)
    },
  })

  // A category is counted, shared and exported whole, whatever the filter hides of it.
  const { category } = open.shown
  // With 5 documents in a category and 2 of them marked, the filtered branch holds 2; the lookup
  // by key brings back the one with 5.
  const shown = {
    ...open.shown,
    category: category && findPublishedCategory(wholeTree, category.key),
  }
  return { ...open, shown, source, list, filter, setFilter, search }
}

/**
 * An open document wins over a category, and with nothing open there is nothing to report.
 * `restore` carries the ids and keys by which the entry can be found again.
 */
function recentWorkOf({ document, category }: TreeReading): RecentWorkReport | null {
  if (document) {
    const categoryKey = publishedDocumentCategoryKey(document) ?? undefined
    return {
      menu: 'shared',
      kind: 'published-document',
      label: document.title,
      detail: '배포 문서',
      targetKey: documentHighlightKey(document.id),
      restore: { publishedDocumentId: document.id, categoryKey },
    }
  }
  if (!category) return null
  return {
    menu: 'shared',
    kind: 'published-category',
    label: category.name,
    detail: '외부 제공 카테고리',
    targetKey: categoryHighlightKey(category.key),
    restore: { categoryKey: category.key },
  }
}
