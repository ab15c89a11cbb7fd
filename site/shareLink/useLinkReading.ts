import { useCallback, useEffect, useEffectEvent, useReducer } from 'react'
import type { PublishedDocument } from '../../contract/api/published.ts'
import { listPublicShareDocuments } from '../../ui/core/api/publicLinks.ts'
import { ApiError } from '../../ui/core/http/apiError.ts'
import type { Loaded } from '../../ui/core/state/useLoaded.ts'
import type { Branch } from '../../ui/editors/published/branches.ts'
import {
  publishedBranchKeys,
  publishedCategoryKey,
} from '../../ui/editors/published/publishedCategories.ts'
import {
  type TreeChoice,
  type TreeReading,
  useChosenReading,
} from '../../ui/editors/published/useTreeReading.ts'
import type { TreeSearch } from '../../ui/editors/published/useTreeSearch.ts'
import type { ReadingSource } from '../../ui/editors/reading/readingSource.ts'
import { type LinkKey, linkSource } from './linkSource.ts'
import { useChoiceInHistory } from './useChoiceInHistory.ts'

type Documents = readonly PublishedDocument[]
type Path = PublishedDocument['categoryPath']

/**
 * What is chosen in the tree of a link, and the reading of it. The list gives categories by their paths, and these
 * change when one is renamed or moved: as soon as an answer shows that, the list is read again.
 */
export function useLinkReading(
  link: LinkKey,
  list: Loaded<Documents | null>,
  tree: readonly Branch[],
  search: TreeSearch,
): TreeReading {
  const { choice, choose, correct } = useChoiceInHistory()
  // Nothing else would tell whoever has a category open that it has changed.
  const [pressCount, countPress] = useReducer((count: number) => count + 1, 0)
  const press = useCallback(
    (next: TreeChoice) => {
      if (next.kind === 'category') countPress()
      choose(next)
    },
    [choose],
  )
  const source = linkSource(link)
  const readList = () => listPublicShareDocuments(link.token, link.password)
  /** What is open in the tree goes by paths, too: the documents that were in sight stay there. */
  const takeList = (documents: Documents) => {
    const isInSight = ({ categoryPath }: PublishedDocument) =>
      publishedBranchKeys(categoryPath).every((key) => search.openMap[key])
    const seen = new Set((list.value ?? []).filter(isInSight).map(({ id }) => id))
    const paths = documents.filter(({ id }) => seen.has(id)).map((one) => one.categoryPath)
    if (!search.isSearching) search.open(paths.flatMap(publishedBranchKeys))
    list.replace(documents)
  }

  const readCategory: ReadingSource['readCategory'] = async (node, signal) => {
    try {
      return await source.readCategory(node, signal)
    } catch (failure) {
      if (!(failure instanceof ApiError && failure.status === 410)) throw failure
      const documents = await readList()
      const path = presentPath(node.path, list.value ?? [], documents)
      if (path && !signal.aborted) {
        takeList(documents)
        correct({ kind: 'category', key: publishedCategoryKey(path) })
      }
      throw failure
    }
  }
  const isListAwaited = !list.isLoaded && list.failure === null
  const chosen = useChosenReading(
    { choice, choose: press },
    { ...source, readCategory },
    isListAwaited ? null : tree,
    search,
    pressCount,
  )

  const { document: listed, reading } = chosen.shown
  const document = reading.document.value
  const followDocument = useEffectEvent(() => {
    if (!document || !listed || isSamePath(document.categoryPath, listed.categoryPath)) return
    // Without an answer the tree stays as it is.
    readList().then(takeList, () => {})
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each answer, whatever the list then says
  useEffect(() => followDocument(), [document])
  return chosen
}

/** Where the category is by now, as its documents tell; null when the link holds none of them any longer. */
function presentPath(path: Path, before: Documents, now: Documents): Path | null {
  const present = new Map(now.map((document) => [document.id, document.categoryPath]))
  for (const { id, categoryPath } of before) {
    const found = present.get(id)
    if (!found || !isSamePath(categoryPath.slice(0, path.length), path)) continue
    const depth = categoryPath.length - path.length
    return found.slice(0, Math.max(found.length - depth, 0))
  }
  return null
}

function isSamePath(a: Path, b: Path): boolean {
  return a.length === b.length && a.every((name, depth) => name === b[depth])
}
