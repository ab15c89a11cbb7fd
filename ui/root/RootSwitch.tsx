import { lazy, Suspense, useEffect } from 'react'
import { PlaceholderPage } from '../core/components/PlaceholderPage.tsx'
import { Spinner } from '../core/components/Spinner.tsx'
import { desktopBridge } from '../core/desktop.ts'
import { hasDemoLayer } from '../core/http/demoLayer.ts'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { menuIdFromHash } from '../core/menus/menuIds.ts'
import { replaceLocation } from '../core/routes/history.ts'
import { DEMO_PATH } from '../core/routes/paths.ts'
import { useRouteState } from '../core/routes/useRouteState.ts'
import { enableAutoHideScrollbars } from './autoHideScrollbars.ts'
import { PublicRouteSwitch } from './PublicRouteSwitch.tsx'

const App = lazy(() => import('../shell/App.tsx'))

const ignoreMenu = () => {}

/** The signed-in application in the desktop application and in the web demo, else the public pages. */
export function RootSwitch() {
  useAppLanguage()
  const route = useRouteState(ignoreMenu)
  const isDesktop = desktopBridge()?.isDesktop === true
  const isWebDemo =
    !isDesktop &&
    route.isDemoRoute &&
    !route.publicLinkToken &&
    !route.isDesktopSocialAuthCallbackRoute

  useEffect(() => {
    if (!isWebDemo) return
    moveToDemoPath()
    return enableAutoHideScrollbars()
  }, [isWebDemo])

  if (!isDesktop && !isWebDemo) return <PublicRouteSwitch route={route} />
  if (isWebDemo && !hasDemoLayer()) return <PlaceholderPage name={translate('데모')} />
  return (
    <Suspense fallback={<AppLoadingFallback />}>
      <App />
    </Suspense>
  )
}

function AppLoadingFallback() {
  useAppLanguage()
  return (
    <div role="status" className="app-loading-fallback">
      <Spinner />
      {translate('화면을 불러오고 있어요')}
    </div>
  )
}

/** The demo may be named by the hash or with a trailing slash: it has one address. */
function moveToDemoPath(): void {
  if (window.location.pathname === DEMO_PATH) return
  const menu = menuIdFromHash(window.location.hash)
  replaceLocation(menu ? `${DEMO_PATH}#${menu}` : DEMO_PATH)
}
