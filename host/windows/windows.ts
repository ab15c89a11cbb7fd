import type { BrowserWindow, Dialog, Menu, NativeTheme, Screen, Session } from 'electron'
import type { HostConfiguration } from '../configuration.ts'
import { offerContextMenu } from '../menu/contextMenu.ts'
import { createDesktopWindowController } from './controller.ts'
import { reviveAfterCrash } from './crashes.ts'
import type { ExternalLinks } from './externalLinks.ts'
import { guardWindow } from './guard.ts'
import { createKnownWindows } from './knownWindows.ts'
import { createMainWindowKeeper } from './mainWindow.ts'
import { windowOptions } from './options.ts'
import { createToolsWindowOpener } from './toolsWindow.ts'

interface WindowsOptions {
  readonly BrowserWindow: typeof BrowserWindow
  readonly dialog: Dialog
  readonly Menu: typeof Menu
  readonly nativeTheme: NativeTheme
  readonly screen: Pick<Screen, 'getAllDisplays' | 'getPrimaryDisplay'>
  readonly platform: NodeJS.Platform
  readonly arch: string
  readonly configuration: HostConfiguration
  /** Exists once Electron is ready. */
  readonly session: () => Session
  readonly preload: string
  readonly icon: string
  readonly links: ExternalLinks
  readonly consumeProtocolUrl: (url: string) => boolean
  readonly isQuitting: () => boolean
  readonly onMainPageLoaded: () => void
  readonly onPageGone: (pageId: number) => void
  /** Another page has loaded in the place of this one, or the same one anew. */
  readonly onPageReplaced: (pageId: number) => void
  /** The user keeps a page that has unsaved changes. */
  readonly onStay: () => void
  readonly onFailure: (error: unknown) => void
}

export type Windows = ReturnType<typeof createWindows>

/** The windows of the host: the main one with the whole interface, and a small one with the formatters. */
export function createWindows(options: WindowsOptions) {
  const { configuration, platform } = options
  const { rendererBaseUrl } = configuration
  const known = createKnownWindows()
  const controller = createDesktopWindowController({ windowFromSender: known.windowOf })
  const main = createMainWindowKeeper({
    url: rendererBaseUrl,
    platform,
    open: () => openWindow(),
    isQuitting: options.isQuitting,
    onPageLoaded: options.onMainPageLoaded,
    onFailure: options.onFailure,
  })
  const openDeveloperTools = createToolsWindowOpener({
    baseUrl: rendererBaseUrl,
    open: () => openWindow({ tools: true }),
  })
  return { known, controller, main, openDeveloperTools }

  function openWindow({ tools = false } = {}): BrowserWindow {
    const prefersDark = options.nativeTheme.shouldUseDarkColors
    const { screen } = options
    const displays = [screen.getPrimaryDisplay(), ...screen.getAllDisplays()]
    const workAreas = displays.map(({ workAreaSize }) => workAreaSize)
    const environment = { ...options, session: options.session(), workAreas, prefersDark }
    const window = new options.BrowserWindow(windowOptions(environment, { tools }))
    secureWindow(window)
    return window
  }

  /** From here on the window's page may use the bridge, and nothing else gets into the window. */
  function secureWindow(window: BrowserWindow): void {
    const { id } = window.webContents
    known.add(window)
    controller.watch(window)
    window.webContents.once('destroyed', () => options.onPageGone(id))
    window.webContents.on('did-navigate', () => options.onPageReplaced(id))
    // What a crashed page had asked for goes nowhere.
    window.webContents.on('render-process-gone', () => options.onPageGone(id))
    guardWindow(window, { ...options, ...configuration })
    reviveAfterCrash(window, options.dialog)
    offerContextMenu(window, options.Menu)
  }
}
