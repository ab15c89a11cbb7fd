import { useLayoutEffect, useMemo } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { PublishedDocument } from '../../contract/api/published.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import type { Loaded } from '../../ui/core/state/useLoaded.ts'
import {
  buildPublishedCategoryTree,
  filterPublishedTree,
} from '../../ui/editors/published/publishedCategories.ts'
import { useTreeReading } from '../../ui/editors/published/useTreeReading.ts'
import { useTreeSearch } from '../../ui/editors/published/useTreeSearch.ts'
import { LinkContent } from './LinkContent.tsx'
import { LinkSidePane } from './LinkSidePane.tsx'
import { type LinkKey, linkSource, withoutRefused } from './linkSource.ts'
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
  const chosen = useTreeReading(linkSource(link), tree, search, 0)
  const { shown, refusal } = withoutRefused(chosen.shown.reading)

  // On a phone the page itself scrolls.
  const documentId = chosen.shown.document?.id
  useLayoutEffect(() => {
    if (documentId !== undefined) document.documentElement.scrollTop = 0
  }, [documentId])

  return (
    <div className="app-shell public-share">
      <LinkSidePane {...{ meta, list, search, chosen, refusal }} />
      <LinkContent meta={meta} chosen={chosen} reading={shown} />
    </div>
  )
}
