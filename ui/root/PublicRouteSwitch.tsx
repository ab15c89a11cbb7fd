import type { ReactNode } from 'react'
import { blogPageFromPath } from '../../contract/routes/locations.ts'
import type { RouteState } from '../../contract/routes/readRoute.ts'
import type { DemoStart } from '../../site/loadPage.tsx'
import { loadFormatterFrame, PublicPage } from '../../site/PublicPage.tsx'
import { choosePublicPage } from '../../site/publicPages.ts'
import { LatePart } from '../core/components/LatePart.tsx'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { useLateComponent } from '../core/state/useLateComponent.ts'
import { useColorTheme } from '../core/theme/useColorTheme.ts'
import { isToolPage, ToolRoute } from '../tools/formatters/ToolRoute.tsx'

interface PublicRouteSwitchProps {
  readonly route: RouteState
  readonly onDemoStart: DemoStart
}

/** What a browser shows outside the demo. Each page loads when it is opened. */
export function PublicRouteSwitch({ route, onDemoStart }: PublicRouteSwitchProps) {
  useAppLanguage()
  useColorTheme()
  return selectPage(route, window.location.pathname, onDemoStart)
}

/** The first that fits. */
function selectPage(route: RouteState, path: string, onDemoStart: DemoStart): ReactNode {
  if (blogPageFromPath(path)) return <PublicPage kind="blog" linkToken={null} />
  if (route.isDesktopSocialAuthCallbackRoute) {
    return unlisted(<LatePart load={loadSignInCallback}>{(Page) => <Page />}</LatePart>, route)
  }
  const page = choosePublicPage(route)
  if (page !== 'public-link' && (route.invitationToken || route.receivedShareEmail)) {
    return unlisted(
      <LatePart load={loadNotice}>
        {(Page) => (
          <Page targetEmail={route.receivedShareEmail} invitationToken={route.invitationToken} />
        )}
      </LatePart>,
      route,
    )
  }
  if (isToolPage(page)) {
    const tool = <ToolRoute loadFrame={loadFormatterFrame} kind={page} />
    return page === 'developer-tools' ? unlisted(tool, route) : tool
  }
  return (
    <PublicPage kind={page ?? 'home'} linkToken={route.publicLinkToken} onDemoStart={onDemoStart} />
  )
}

function unlisted(page: ReactNode, route: RouteState): ReactNode {
  return (
    <>
      <LateHead route={route} />
      {page}
    </>
  )
}

const loadSignInCallback = async () =>
  (await import('../core/session/DesktopSocialAuthCallbackPage.tsx')).DesktopSocialAuthCallbackPage

const loadNotice = async () => (await import('./OpenInAppNoticePage.tsx')).OpenInAppNoticePage

const loadHead = async () => (await import('../../site/head/PrivateHead.tsx')).PrivateHead

/** The page works under any title. */
function LateHead({ route }: { readonly route: RouteState }) {
  const { Component: Head } = useLateComponent(loadHead)
  return Head && <Head route={route} />
}
