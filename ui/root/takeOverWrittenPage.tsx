import { StrictMode } from 'react'
import { hydrateRoot } from 'react-dom/client'
import { readRoute } from '../../contract/routes/readRoute.ts'
import { createSiteTranslator } from '../../site/language/siteTranslator.ts'
import { type DemoStart, loadPage } from '../../site/loadPage.tsx'
import { contentPageAt } from '../../site/pageNames.ts'
import { fillPlaceholders } from '../core/language/placeholders.ts'
import { LateDecisionDialogHost } from './LateDecisionDialogHost.tsx'
import { RequestProgressNotice } from './RequestProgressNotice.tsx'

interface Application {
  /** Draws whatever the location names, in place of the written page. */
  readonly draw: (followsPublicPage: boolean) => void
  readonly startDemo: DemoStart
}

/**
 * Brings a page that the build wrote to life, without drawing it anew. Fails, and leaves the page as
 * it is, when its script does not arrive.
 */
export async function takeOverWrittenPage(container: HTMLElement, application: Application) {
  const { pathname } = window.location
  const written = readRoute({ pathname, hash: '' })
  const namesAnotherPage = () =>
    JSON.stringify(readRoute(window.location)) !== JSON.stringify(written)
  if (namesAnotherPage()) return application.draw(false)

  delete document.documentElement.dataset.hashRoute
  const name = contentPageAt(written, pathname)
  const page = await loadPage(name, application.startDemo)
  // The visitor may have moved on while the script was on its way.
  if (namesAnotherPage()) return application.draw(true)
  const translateForPage = createSiteTranslator(name.kind === 'home' ? name.language : 'ko')
  const root = hydrateRoot(
    container,
    <StrictMode>
      {page}
      <LateDecisionDialogHost />
      <RequestProgressNotice
        t={(text, values = {}) => fillPlaceholders(translateForPage(text), values)}
      />
    </StrictMode>,
  )

  const following = new AbortController()
  const follow = () => {
    if (!namesAnotherPage()) return
    following.abort()
    root.unmount()
    application.draw(true)
  }
  window.addEventListener('popstate', follow, following)
  window.addEventListener('hashchange', follow, following)
}
