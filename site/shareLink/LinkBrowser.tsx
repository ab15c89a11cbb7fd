import { useEffectEvent, useLayoutEffect, useMemo } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { PublishedDocument } from '../../contract/api/published.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import type { Loaded } from '../../ui/core/state/useLoaded.ts'
import {
  buildPublishedCategoryTree,
  filterPublishedTree,
  publishedBranchKeys,
} from '../../ui/editors/published/publishedCategories.ts'
import { useTreeSearch } from '../../ui/editors/published/useTreeSearch.ts'
import { LinkContent } from './LinkContent.tsx'
import { LinkSidePane } from './LinkSidePane.tsx'
import { type LinkKey, withoutRefused } from './linkSource.ts'
import { useLinkReading } from './useLinkReading.ts'
import './LinkBrowser.css'

interface LinkBrowserProps {
  readonly link: LinkKey
  readonly meta: PublicShareLinkMeta
  readonly list: Loaded<readonly PublishedDocument[] | null>
}

/** The documents of an open link. Nothing reloads by itself: a new version comes with the next visit. */
export function LinkBrowser({ link, meta, list }: LinkBrowserProps) {
  useAppLanguage()
  const tree = useMemo(() => buildPublishedCategoryTree(list.value ?? []), [list.value])
  const search = useTreeSearch(tree, filterPublishedTree)
  const chosen = useLinkReading(link, list, tree, search)
  const { shown, refusal } = withoutRefused(chosen.shown.reading)

  // So that its mark is seen, also after a reload. A search leaves the tree as it was.
  const reveal = useEffectEvent(() => {
    const keys = publishedBranchKeys(chosen.document?.categoryPath ?? chosen.category?.path ?? [])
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
