// First, since it declares the order of the layers.
import './styles/main.css'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { ErrorBoundary } from './core/components/ErrorBoundary.tsx'
import { desktopBridge } from './core/desktop.ts'
import { setDemoLoader } from './core/http/demoLayer.ts'
import { installApiPerformanceReport } from './core/http/timingReport.ts'
import { installPressGuard } from './core/keyboard/pressGuard.ts'
import { initialLanguageReady } from './core/language/languageStore.ts'
import { LateDecisionDialogHost } from './root/LateDecisionDialogHost.tsx'
import { installPageLanguage } from './root/pageLanguage.ts'
import { RequestProgressNotice } from './root/RequestProgressNotice.tsx'
import { RootSwitch, startWebDemo } from './root/RootSwitch.tsx'
import { installSelectListKeyGuard } from './root/selectListKeyGuard.ts'

installApiPerformanceReport()
installSelectListKeyGuard()
installPressGuard()
setDemoLoader(async () => (await import('../demo/index.ts')).demoLayer)

const container = document.getElementById('root')
if (!container) throw new Error('The page has no root element')

/** Before the first drawing, so that nothing moves down. */
const titleBar = desktopBridge() && import('./root/DesktopTitleBar.tsx')

const draw = (followsPublicPage: boolean) => {
  installPageLanguage()
  // No `await` at the top: the dictionary may import from this module and would wait for its end.
  void Promise.all([titleBar, initialLanguageReady]).then(([late]) => {
    container.replaceChildren()
    delete container.dataset.written
    delete document.documentElement.dataset.alwaysLight
    createRoot(container).render(
      <StrictMode>
        {late && <late.DesktopTitleBar />}
        <ErrorBoundary>
          <RootSwitch followsPublicPage={followsPublicPage} />
        </ErrorBoundary>
        <LateDecisionDialogHost />
        <RequestProgressNotice />
      </StrictMode>,
    )
  })
}

if (container.dataset.written === undefined) draw(false)
else {
  import('./root/takeOverWrittenPage.tsx')
    .then(({ takeOverWrittenPage }) =>
      takeOverWrittenPage(container, { draw, startDemo: startWebDemo }),
    )
    // Its text and its links work without a script.
    .catch(() => delete container.dataset.written)
}
