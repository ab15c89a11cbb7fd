import { lazy, type ReactNode, Suspense } from 'react'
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
  if (route.isDesktopSocialAuthCallbackRoute) {
    return <DesktopSocialAuthCallbackPage />
  }
  if (route.publicLinkToken) return <PlaceholderPage name={translate('공개 문서')} />
  if (route.invitationToken || route.receivedShareEmail) {
    return <OpenInAppNoticePage targetEmail={route.receivedShareEmail} />
  }
  if (route.legalDocumentId) return <PlaceholderPage name={translate('정책 문서')} />
  if (route.isSecurityPageRoute) return <PlaceholderPage name={translate('보안 안내')} />
  if (route.isGitIntegrationGuideRoute) {
    return <PlaceholderPage name={translate('Git 연동 안내')} />
  }
  if (route.publicGuideId) return <PlaceholderPage name={translate('개발자 가이드')} />
  if (route.seoTopicId) return <PlaceholderPage name={translate('기능 소개')} />
  if (route.isDeveloperToolsWindowRoute) return <PlaceholderPage name={translate('개발 도구')} />
  if (route.isJsonFormatterToolRoute) return <PlaceholderPage name="JSON Formatter" />
  if (route.isSqlFormatterToolRoute) return <PlaceholderPage name="SQL Formatter" />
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
