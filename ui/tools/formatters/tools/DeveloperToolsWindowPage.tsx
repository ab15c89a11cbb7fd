import { Wrench, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { DEVELOPER_TOOLS_CLOSED_AT_STORAGE_KEY } from '../../../../contract/routes/paths.ts'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { desktopBridge } from '../../../core/desktop.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { writeStoredText } from '../../../core/storage.ts'
import { ThemeButton } from '../../../core/theme/ThemeButton.tsx'
import { DeveloperToolsBody } from './DeveloperToolsBody.tsx'
import { DeveloperToolsTitle } from './DeveloperToolsTitle.tsx'
import type { ToolTab } from './toolsWindow.ts'

const EDITOR_HEIGHT = 'clamp(22rem, calc(var(--app-viewport-height, 100vh) - 24rem), 44rem)'

export function DeveloperToolsWindowPage() {
  const t = useTranslator()
  const [tab, setTab] = useRequestedTab()
  useEffect(() => {
    window.addEventListener('pagehide', markDeveloperToolsWindowClosed)
    return () => window.removeEventListener('pagehide', markDeveloperToolsWindowClosed)
  }, [])
  return (
    <div className="app-shell app-tools-window">
      <main className="app-tools-frame">
        <header className="app-tools-head">
          <Wrench />
          <DeveloperToolsTitle as="h1" />
          <ThemeButton />
          <IconButton icon={X} label={t('창 닫기')} onClick={closeWindow} />
        </header>
        <DeveloperToolsBody activeTab={tab} onTabChange={setTab} editorHeight={EDITOR_HEIGHT} />
      </main>
    </div>
  )
}

/** The query names the first tab. Later requests come by the hash, which does not reload the page. */
function useRequestedTab() {
  const [tab, setTab] = useState<ToolTab>(() =>
    new URLSearchParams(window.location.search).get('tab') === 'sql' ? 'sql' : 'json',
  )
  useEffect(() => {
    const takeRequest = () => {
      const { hash, pathname, search } = window.location
      if (hash !== '#json' && hash !== '#sql') return
      setTab(hash === '#sql' ? 'sql' : 'json')
      // So that the same request is a change the next time, too.
      window.history.replaceState(null, '', pathname + search)
    }
    takeRequest()
    window.addEventListener('hashchange', takeRequest)
    return () => window.removeEventListener('hashchange', takeRequest)
  }, [])
  return [tab, setTab] as const
}

function closeWindow(): void {
  markDeveloperToolsWindowClosed()
  const bridge = desktopBridge()
  // Chromium lets no page close a window whose address has changed, unless a page opened it.
  if (bridge) void bridge.closeWindow()
  else window.close()
}

function markDeveloperToolsWindowClosed(): void {
  writeStoredText(DEVELOPER_TOOLS_CLOSED_AT_STORAGE_KEY, String(Date.now()))
}
