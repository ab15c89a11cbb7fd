import { lazy, type ReactNode, Suspense } from 'react'
import { PublicPage } from '../../site/PublicPage.tsx'
import { Button } from '../core/components/Button.tsx'
import { PlaceholderPage } from '../core/components/PlaceholderPage.tsx'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { pushLocation } from '../core/routes/history.ts'
import { DEMO_PATH } from '../core/routes/paths.ts'
import type { RouteState } from '../core/routes/useRouteState.ts'
import { useColorTheme } from '../core/theme/useColorTheme.ts'
import { OpenInAppNoticePage } from './OpenInAppNoticePage.tsx'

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
  if (BLOG_PATH.test(path)) return <PlaceholderPage name={translate('블로그')} />
  if (route.isDesktopSocialAuthCallbackRoute) return <DesktopSocialAuthCallbackPage />
  if (route.publicLinkToken) return <PublicPage kind="public-link" />
  if (route.invitationToken || route.receivedShareEmail) {
    return <OpenInAppNoticePage targetEmail={route.receivedShareEmail} />
  }
  if (route.legalDocumentId) return <PublicPage kind="legal" />
  if (route.isSecurityPageRoute) return <PublicPage kind="security" />
  if (route.isGitIntegrationGuideRoute) return <PublicPage kind="git-guide" />
  if (route.publicGuideId) return <PublicPage kind="guide" />
  if (route.seoTopicId) return <PublicPage kind="topic" />
  if (route.isDeveloperToolsWindowRoute) return <PublicPage kind="developer-tools" />
  if (route.isJsonFormatterToolRoute) return <PublicPage kind="json-formatter" />
  if (route.isSqlFormatterToolRoute) return <PublicPage kind="sql-formatter" />
  return (
    <PlaceholderPage name={translate('홈')}>
      <Button kind="primary" size="lg" block onClick={startWebDemo}>
        {translate('데모 보기')}
      </Button>
    </PlaceholderPage>
  )
}

function startWebDemo(): void {
  pushLocation(`${DEMO_PATH}#share-management`)
}
