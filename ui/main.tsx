// First, so that the styles beside a component come after the shared ones of their layer.
import './styles/main.css'
import { StrictMode } from 'react'
import { createRoot } from 'react-dom/client'
import { ErrorBoundary } from './core/components/ErrorBoundary.tsx'
import { setDemoLoader } from './core/http/demoLayer.ts'
import { installApiPerformanceReport } from './core/http/timingReport.ts'
import { initialLanguageReady } from './core/language/languageStore.ts'
import { DesktopTitleBar } from './root/DesktopTitleBar.tsx'
import { LateDecisionDialogHost } from './root/LateDecisionDialogHost.tsx'
import { installPageLanguage } from './root/pageLanguage.ts'
import { RequestProgressNotice } from './root/RequestProgressNotice.tsx'
import { RootSwitch } from './root/RootSwitch.tsx'
import { installSelectListKeyGuard } from './root/selectListKeyGuard.ts'

installApiPerformanceReport()
installSelectListKeyGuard()
installPageLanguage()
setDemoLoader(async () => (await import('../demo/index.ts')).demoLayer)

const container = document.getElementById('root')
if (!container) throw new Error('The page has no root element')
// No `await` at the top: the dictionary may import from this module and would wait for its end.
void initialLanguageReady.then(() =>
  createRoot(container).render(
    <StrictMode>
      <DesktopTitleBar />
      <ErrorBoundary>
        <RootSwitch />
      </ErrorBoundary>
      <LateDecisionDialogHost />
      <RequestProgressNotice />
    </StrictMode>,
  ),
)
