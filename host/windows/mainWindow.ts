import type { BrowserWindow } from 'electron'
import type { EventChannel, EventChannels } from '../../contract/bridge.ts'
import { sendToPage } from './knownWindows.ts'
import { loadPage } from './loadPage.ts'

export type MainWindow = ReturnType<typeof createMainWindowKeeper>

interface MainWindowOptions {
  readonly url: string
  readonly platform: NodeJS.Platform
  /** Opens a guarded window of the application. */
  readonly open: () => BrowserWindow
  readonly isQuitting: () => boolean
  readonly onPageLoaded: () => void
  readonly onFailure: (error: unknown) => void
}

/** The one window with the whole interface: opens it, finds it again, brings it forward. */
export function createMainWindowKeeper(options: MainWindowOptions) {
  const { url, platform, open, isQuitting, onPageLoaded, onFailure } = options
  let window: BrowserWindow | null = null
  let hasStarted = false
  return { createMainWindow, current, reveal, send }

  /** Ends when the first page has loaded. */
  async function createMainWindow(): Promise<void> {
    hasStarted = true
    const created = open()
    window = created
    created.once('ready-to-show', () => {
      if (created.isDestroyed()) return
      created.maximize()
      created.show()
    })
    created.on('closed', () => {
      if (window === created) window = null
    })
    created.on('close', (event) => {
      if (platform !== 'darwin' || isQuitting()) return
      // Hidden, it stays signed in and keeps receiving live events.
      event.preventDefault()
      // Hidden in full screen, it would leave a black screen.
      if (created.isFullScreen()) {
        created.once('leave-full-screen', () => created.hide())
        created.setFullScreen(false)
      } else created.hide()
    })
    created.webContents.on('did-finish-load', onPageLoaded)
    await loadPage(created, url)
  }

  function current(): BrowserWindow | null {
    return window?.isDestroyed() ? null : window
  }

  /** Brings the window forward, or opens a new one. Before the start has opened the first, nothing happens. */
  function reveal(): void {
    const existing = current()
    if (existing) {
      // Nobody has answered yet whether it shall be loaded again.
      if (existing.webContents.isCrashed()) existing.webContents.reload()
      if (existing.isMinimized()) existing.restore()
      existing.show()
      existing.focus()
    } else if (hasStarted) {
      createMainWindow().catch(onFailure)
    }
  }

  function send<Name extends EventChannel>(channel: Name, payload: EventChannels[Name]): void {
    const existing = current()
    if (existing) sendToPage(existing.webContents, channel, payload)
  }
}
