import type { BrowserWindow } from 'electron'
import { loadPage } from './loadPage.ts'
import { toolsWindowTitle } from './options.ts'

interface ToolsWindowOptions {
  readonly baseUrl: string
  readonly open: () => BrowserWindow
}

/** The small window with the JSON and SQL formatters. */
export function createToolsWindowOpener({ baseUrl, open }: ToolsWindowOptions) {
  let window: BrowserWindow | null = null

  return async function openDeveloperTools(request: unknown): Promise<true> {
    const address = new URL('/tools/developer-tools', baseUrl)
    address.searchParams.set('tab', wantsSql(request) ? 'sql' : 'json')
    const target = window && !window.isDestroyed() ? window : create()
    await loadPage(target, address.href)
    if (!target.isDestroyed()) {
      target.show()
      target.focus()
    }
    return true
  }

  function create(): BrowserWindow {
    const created = open()
    window = created
    created.once('ready-to-show', () => created.show())
    // Its name is the host's. The page changes its title with the language.
    created.on('page-title-updated', (event) => {
      event.preventDefault()
      created.setTitle(toolsWindowTitle())
    })
    created.on('closed', () => {
      if (window === created) window = null
    })
    return created
  }
}

function wantsSql(request: unknown): boolean {
  return (
    typeof request === 'object' && request !== null && 'tab' in request && request.tab === 'sql'
  )
}
