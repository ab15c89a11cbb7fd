import { useState } from 'react'
import { openDemo } from '../../site/PublicPage.tsx'
import { LatePart } from '../core/components/LatePart.tsx'
import { PageLoading } from '../core/components/PageLoading.tsx'
import { desktopBridge } from '../core/desktop.ts'
import { loadDemoLayer } from '../core/http/demoLayer.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { useRouteState } from '../core/routes/useRouteState.ts'
import { loadAhead } from '../core/state/useLateComponent.ts'
import { loadDecisionDialogHost } from './LateDecisionDialogHost.tsx'
import { PublicRouteSwitch } from './PublicRouteSwitch.tsx'
import { useWebDemo } from './useWebDemo.ts'

/** With its dialogs, so that no question about unsaved work depends on the network. */
const loadApp = async () =>
  (await Promise.all([import('../shell/App.tsx'), loadDecisionDialogHost()]))[0].default
const loadAppAhead = () => loadAhead(loadApp)

const ignoreMenu = () => {}

/** The signed-in application in the desktop application and in the web demo, else the public pages. */
export function RootSwitch({
  followsPublicPage = false,
}: {
  readonly followsPublicPage?: boolean
}) {
  useAppLanguage()
  const route = useRouteState(ignoreMenu)
  const isDesktop = desktopBridge()?.isDesktop === true
  const isWebDemo =
    route.isDemoRoute && !route.publicLinkToken && !route.isDesktopSocialAuthCallbackRoute
  const [hasSeenPublicPage, setHasSeenPublicPage] = useState(followsPublicPage)
  if (!isWebDemo && !hasSeenPublicPage) setHasSeenPublicPage(true)

  if (isDesktop) return <Application />
  if (isWebDemo) return <WebDemo comesFromPublicPage={hasSeenPublicPage} />
  return <PublicRouteSwitch route={route} onDemoStart={startWebDemo} />
}

/** The public page stays until the demo can be shown, and for good when it can't be loaded. */
export async function startWebDemo(): Promise<void> {
  await Promise.all([loadDemoLayer(), loadAppAhead()])
  await openDemo()
}

function WebDemo({ comesFromPublicPage }: { readonly comesFromPublicPage: boolean }) {
  useAppLanguage()
  const isReady = useWebDemo(loadAppAhead, comesFromPublicPage)
  return isReady ? <Application /> : <PageLoading />
}

function Application() {
  return (
    <LatePart load={loadApp} waiting={<PageLoading />}>
      {(App) => <App />}
    </LatePart>
  )
}
