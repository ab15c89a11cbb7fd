import { useCallback, useMemo, useState } from 'react'
import type { PublishedDocument } from '../../../contract/api/published.ts'
import { hasSearchTerms } from '../../core/display/searchTerms.ts'
import { useSearch } from '../../core/state/useSearch.ts'
import { allBranches, type Branch, countPublishedTreeDocuments } from './branches.ts'
import type { OpenMap } from './publishedTreeView.ts'

/** A tree as it is shown: what the search leaves of it, and which branches are open. */
export interface TreeSearch<Item extends PublishedDocument = PublishedDocument> {
  readonly text: string
  readonly setText: (text: string) => void
  readonly setComposing: (isComposing: boolean) => void
  /** The text that `found` belongs to. */
  readonly searched: string
  readonly isSearching: boolean
  readonly found: readonly Branch<Item>[]
  readonly foundCount: number
  /** A search opens all that it finds; what the user had opened returns when it is cleared. */
  readonly openMap: OpenMap
  readonly toggle: (key: string) => void
  readonly open: (keys: readonly string[]) => void
}

export function useTreeSearch<Item extends PublishedDocument>(
  tree: readonly Branch<Item>[],
  filter: (tree: readonly Branch<Item>[], search: string) => readonly Branch<Item>[],
  { opensTopLevel = false } = {},
): TreeSearch<Item> {
  const { text, setText, setComposing, searched, found } = useSearch(
    useCallback((text) => filter(tree, text), [filter, tree]),
    (branches) => countPublishedTreeDocuments(branches) === 0,
  )
  const isSearching = hasSearchTerms(searched)

  const [chosen, setChosen] = useState<OpenMap>({})
  const atFirst = useMemo(() => {
    const topLevel = opensTopLevel ? tree.flatMap(({ children }) => children) : []
    return opened(topLevel.map(({ key }) => key))
  }, [opensTopLevel, tree])
  const toggle = useCallback(
    (key: string) => setChosen((map) => ({ ...map, [key]: { ...atFirst, ...map }[key] !== true })),
    [atFirst],
  )
  const open = useCallback(
    (keys: readonly string[]) => setChosen((map) => ({ ...map, ...opened(keys) })),
    [],
  )
  const openMap = useMemo(
    () =>
      isSearching ? opened(allBranches(found).map(({ key }) => key)) : { ...atFirst, ...chosen },
    [isSearching, found, atFirst, chosen],
  )

  return {
    text,
    setText,
    setComposing,
    searched,
    isSearching,
    found,
    foundCount: countPublishedTreeDocuments(found),
    openMap,
    toggle,
    open,
  }
}

function opened(keys: readonly string[]): OpenMap {
  return Object.fromEntries(keys.map((key) => [key, true]))
}
