import { useMemo, useState } from 'react'
import { hasSearchTerms } from '../../../core/display/searchTerms.ts'
import { useAppLanguage } from '../../../core/language/useAppLanguage.ts'
import { useSearchText } from '../../../core/state/useSearchText.ts'
import { useToggledIds } from '../../../core/state/useToggledIds.ts'
import type { EndpointRequestRecord } from '../requests/records.ts'
import {
  type EndpointRequestFilter,
  matchesEndpointTestFilter,
  matchesEndpointTestSearch,
} from './filters.ts'
import { buildEndpointRequestTree, type EndpointRequestTree, openGroupKeys } from './requestTree.ts'

export type RequestView = ReturnType<typeof useRequestView>

/** What the list shows of the requests: search, filter, and the folders that are open. */
export function useRequestView(
  requests: readonly EndpointRequestRecord[],
  selectedId: string | null,
) {
  const language = useAppLanguage()
  const search = useSearchText()
  const [filter, setFilter] = useState<EndpointRequestFilter>('ALL')
  const { query } = search
  const isFiltering = filter !== 'ALL' || hasSearchTerms(query)

  // biome-ignore lint/correctness/useExhaustiveDependencies: some labels follow the language
  const { tree, foundCount } = useMemo(() => {
    const found = requests
      .filter((request) => matchesEndpointTestFilter(request, filter))
      .filter((request) => query === '' || matchesEndpointTestSearch(request, query))
    return { tree: buildEndpointRequestTree(found), foundCount: found.length }
  }, [requests, filter, query, language])

  const [openKeys, toggleKey, setOpenKeys] = useToggledIds()
  /** What nobody pressed opens without motion. */
  const [pressedKey, setPressedKey] = useState<string | null>(null)
  const [opened, setOpened] = useState<{ tree?: EndpointRequestTree; selectedId?: string | null }>(
    {},
  )
  if (opened.tree !== tree || opened.selectedId !== selectedId) {
    setOpened({ tree, selectedId })
    setOpenKeys(openGroupKeys(tree, openKeys, selectedId, isFiltering))
    setPressedKey(null)
  }

  return {
    search,
    filter,
    setFilter,
    isFiltering,
    tree,
    foundCount,
    openKeys,
    pressedKey,
    toggle(key: string) {
      setPressedKey(key)
      toggleKey(key)
    },
    /** Shows all requests again, and the way to the selected one. */
    reset() {
      search.setText('')
      setFilter('ALL')
      setOpened({})
    },
  }
}
