import { lazy, type ReactNode, Suspense } from 'react'
import { PublicPage } from '../../site/PublicPage.tsx'
import { choosePublicPage } from '../../site/publicPages.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import type { RouteState } from '../core/routes/useRouteState.ts'
import { useColorTheme } from '../core/theme/useColorTheme.ts'

const OpenInAppNoticePage = lazy(async () => ({
  default: (await import('./OpenInAppNoticePage.tsx')).OpenInAppNoticePage,
}))

const DesktopSocialAuthCallbackPage = lazy(async () => ({
  default: (await import('../core/session/DesktopSocialAuthCallbackPage.tsx'))
    .DesktopSocialAuthCallbackPage,
}))

const BLOG_PATH = /^\/blog(?:\/([^/]+))?\/?$/

/** What a browser shows outside the demo. Each page loads when it is opened. */
export function PublicRouteSwitch({ route }: { readonly route: RouteState }) {
  useAppLanguage()
  useColorTheme()
  return <Suspense>{selectPage(route, window.location.pathname)}</Suspense>
}

/** The first that fits. */
function selectPage(route: RouteState, path: string): ReactNode {
  if (BLOG_PATH.test(path)) return <PublicPage kind="blog" />
  if (route.isDesktopSocialAuthCallbackRoute) return <DesktopSocialAuthCallbackPage />
  const page = choosePublicPage(route)
  if (page !== 'public-link' && (route.invitationToken || route.receivedShareEmail)) {
    return <OpenInAppNoticePage targetEmail={route.receivedShareEmail} />
  }
  return <PublicPage kind={page ?? 'home'} linkToken={route.publicLinkToken} />
}
