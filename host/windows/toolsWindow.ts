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
  /** The address of the window's page, once that has loaded; null when it could not. */
  let loaded: Promise<string | null> = Promise.resolve(null)

  return async function openDeveloperTools(request: unknown): Promise<true> {
    const tab = wantsSql(request) ? 'sql' : 'json'
    const target = window && !window.isDestroyed() ? window : create()
    const loading = loaded.then((address) => showTab(target, address, tab))
    loaded = loading.catch(() => null)
    await loading
    if (!target.isDestroyed()) {
      target.show()
      target.focus()
    }
    return true
  }

  /** A page that is there hears of the tab by its hash: loading it anew would drop its texts. */
  async function showTab(target: BrowserWindow, address: string | null, tab: string) {
    if (target.isDestroyed()) return null
    const page = address ?? new URL(`/tools/developer-tools?tab=${tab}`, baseUrl).href
    await loadPage(target, address ? `${page}#${tab}` : page)
    return page
  }

  function create(): BrowserWindow {
    const created = open()
    window = created
    loaded = Promise.resolve(null)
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
