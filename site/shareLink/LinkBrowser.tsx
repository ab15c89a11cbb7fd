import { useEffect, useEffectEvent, useLayoutEffect, useMemo } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { PublishedDocument } from '../../contract/api/published.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import type { Loaded } from '../../ui/core/state/useLoaded.ts'
import { filterPublishedTree } from '../../ui/editors/published/publishedCategories.ts'
import { useChosenReading } from '../../ui/editors/published/useTreeReading.ts'
import { useTreeSearch } from '../../ui/editors/published/useTreeSearch.ts'
import { LinkContent } from './LinkContent.tsx'
import { LinkSidePane } from './LinkSidePane.tsx'
import { type LinkKey, linkSource, withoutRefused } from './linkSource.ts'
import { buildLinkTree, linkBranchKeys } from './linkTree.ts'
import { useChoiceInHistory } from './useChoiceInHistory.ts'
import './LinkBrowser.css'

interface LinkBrowserProps {
  readonly link: LinkKey
  readonly meta: PublicShareLinkMeta
  readonly list: Loaded<readonly PublishedDocument[] | null>
}

/** The documents of an open link. Nothing reloads by itself: a new version comes with the next visit. */
export function LinkBrowser({ link, meta, list }: LinkBrowserProps) {
  useAppLanguage()
  const tree = useMemo(() => buildLinkTree(list.value ?? []), [list.value])
  const search = useTreeSearch(tree, filterPublishedTree)
  const isListAwaited = !list.isLoaded && list.failure === null
  const chosen = useChosenReading(
    useChoiceInHistory(),
    linkSource(link, list.replace),
    isListAwaited ? null : tree,
    search,
    0,
  )
  const { shown, refusal } = withoutRefused(chosen.shown.reading)

  // A document is found by its number, and may tell of a category that was renamed or moved since the list came.
  const read = shown.document.value?.categoryPath
  const listed = chosen.shown.document?.categoryPath
  const isElsewhere = read && listed && JSON.stringify(read) !== JSON.stringify(listed)
  const { reload } = list
  useEffect(() => {
    if (isElsewhere) reload()
  }, [isElsewhere, reload])

  // So that its mark is seen, also after a reload. A search leaves the tree as it was.
  const reveal = useEffectEvent(() => {
    const path = chosen.document?.categoryPath ?? chosen.category?.path ?? []
    const keys = linkBranchKeys(tree, path)
    if (!search.isSearching && keys.some((key) => !search.openMap[key])) search.open(keys)
  })
  const place = chosen.document ?? chosen.category
  useLayoutEffect(() => {
    if (place && chosen.choice) reveal()
  }, [place, chosen.choice])

  return (
    <div className="app-shell public-share">
      <LinkSidePane
        {...{ meta, list, search, chosen, refusal }}
        isBehindGate={link.password !== null}
      />
      <LinkContent meta={meta} chosen={chosen} reading={shown} />
    </div>
  )
}
