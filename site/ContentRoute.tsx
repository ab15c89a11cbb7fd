import { type ReactElement, useEffect, useLayoutEffect, useState } from 'react'
import { readRoute } from '../contract/routes/readRoute.ts'
import { LatePart } from '../ui/core/components/LatePart.tsx'
import { useAppLanguage } from '../ui/core/language/useAppLanguage.ts'
import { replaceLocation } from '../ui/core/routes/history.ts'
import { pageHead } from './head/routeHead.ts'
import { setPageHead } from './head/setPageHead.ts'
import { type DemoStart, loadPage } from './loadPage.tsx'
import { type ContentPageName, contentPageAt, pathOf } from './pageNames.ts'

interface ContentRouteProps {
  readonly onDemoStart: DemoStart
}

/** Draws the page of the location where no written one came: in the application, or in development. */
export function ContentRoute({ onDemoStart }: ContentRouteProps) {
  const page = contentPageAt(readRoute(window.location), window.location.pathname)
  return <LatePage key={pathOf(page)} page={page} onDemoStart={onDemoStart} />
}

function LatePage({ page, onDemoStart }: ContentRouteProps & { readonly page: ContentPageName }) {
  const appLanguage = useAppLanguage()
  useEffect(() => {
    setPageHead(pageHead(page))
    return () => {
      document.documentElement.lang = appLanguage
    }
  }, [page, appLanguage])

  useEffect(() => {
    // The links to its sections change the hash, which must not be what names the page.
    if (page.kind === 'legal' && window.location.hash.startsWith('#/')) {
      replaceLocation(pathOf(page))
    }
  }, [page])

  // Another page has another key.
  const [load] = useState(() => async () => {
    const element = await loadPage(page, onDemoStart)
    return () => <AtItsSection>{element}</AtItsSection>
  })
  return <LatePart load={load}>{(Page) => <Page />}</LatePart>
}

/** The browser looked for the section before it was there. */
function AtItsSection({ children }: { readonly children: ReactElement }) {
  useLayoutEffect(() => {
    document.getElementById(window.location.hash.slice(1))?.scrollIntoView()
  }, [])
  return children
}
