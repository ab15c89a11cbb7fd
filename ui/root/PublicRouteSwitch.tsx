import { lazy, type ReactNode, Suspense } from 'react'
import type { DemoStart } from '../../site/loadPage.tsx'
import { FormatterFrame, PublicPage } from '../../site/PublicPage.tsx'
import { choosePublicPage } from '../../site/publicPages.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { RouteState } from '../core/routes/useRouteState.ts'
import { useColorTheme } from '../core/theme/useColorTheme.ts'
import { isToolPage, ToolRoute } from '../tools/formatters/ToolRoute.tsx'

const OpenInAppNoticePage = lazy(async () => ({
  default: (await import('./OpenInAppNoticePage.tsx')).OpenInAppNoticePage,
}))

const DesktopSocialAuthCallbackPage = lazy(async () => ({
  default: (await import('../core/session/DesktopSocialAuthCallbackPage.tsx'))
    .DesktopSocialAuthCallbackPage,
}))

const PrivateHead = lazy(async () => ({
  default: (await import('../../site/head/PrivateHead.tsx')).PrivateHead,
}))

interface PublicRouteSwitchProps {
  readonly route: RouteState
  readonly onDemoStart: DemoStart
}

const BLOG_PATH = /^\/blog(?:\/([^/]+))?\/?$/

/** What a browser shows outside the demo. Each page loads when it is opened. */
export function PublicRouteSwitch({ route, onDemoStart }: PublicRouteSwitchProps) {
  useAppLanguage()
  useColorTheme()
  return <Suspense>{selectPage(route, window.location.pathname, onDemoStart)}</Suspense>
}

/** The first that fits. */
function selectPage(route: RouteState, path: string, onDemoStart: DemoStart): ReactNode {
  if (BLOG_PATH.test(path)) return <PublicPage kind="blog" linkToken={null} />
  if (route.isDesktopSocialAuthCallbackRoute) {
    return unlisted(<DesktopSocialAuthCallbackPage />, route)
  }
  const page = choosePublicPage(route)
  if (page !== 'public-link' && (route.invitationToken || route.receivedShareEmail)) {
    return unlisted(<OpenInAppNoticePage targetEmail={route.receivedShareEmail} />, route)
  }
  if (isToolPage(page)) {
    const tool = <ToolRoute Frame={FormatterFrame} kind={page} />
    return page === 'developer-tools' ? unlisted(tool, route) : tool
  }
  return (
    <PublicPage kind={page ?? 'home'} linkToken={route.publicLinkToken} onDemoStart={onDemoStart} />
  )
}

function unlisted(page: ReactNode, route: RouteState): ReactNode {
  return (
    <>
      <PrivateHead route={route} />
      {page}
    </>
  )
}
