import { EventEmitter } from 'node:events'
import type Protocol from 'devtools-protocol'
import type { BrowserWindowConstructorOptions } from 'electron'
import { isHeadless, runningBrowser, type WindowSize } from './browser.ts'
import type { DevToolsSession } from './devtools.ts'
import { isAllowed } from './events.ts'
import type { WindowMessage } from './page/messages.ts'
import { openTarget } from './targets.ts'
import { WebContents } from './webContents.ts'

type WindowState = NonNullable<Protocol.Browser.Bounds['windowState']>

const ENTERED: Partial<Record<WindowState, string>> = {
  maximized: 'maximize',
  minimized: 'minimize',
  fullscreen: 'enter-full-screen',
}
const LEFT: Partial<Record<WindowState, string>> = {
  maximized: 'unmaximize',
  minimized: 'restore',
  fullscreen: 'leave-full-screen',
}

/** A window on a screen has the title bar of the browser, and the page's own would stand below that. */
const OWN_TITLE_BAR = '--quorvane-custom-window-controls=true'

const windows = new Set<BrowserWindow>()
/** Tells the application what concerns all windows. */
export const windowEvents = new EventEmitter()

/** A window of its own, without address bar and tabs. It is visible from the start. */
export class BrowserWindow extends EventEmitter {
  readonly webContents: WebContents
  #state: WindowState = 'normal'
  #isFocused = false
  #isDestroyed = false
  #windowId: Promise<number> | undefined

  constructor(options: BrowserWindowConstructorOptions) {
    super()
    const { width = 800, height = 600, webPreferences = {} } = options
    const { additionalArguments = [] } = webPreferences
    this.webContents = new WebContents({
      session: webPreferences.session,
      preload: webPreferences.preload ?? '',
      additionalArguments: additionalArguments.filter(
        (text) => isHeadless || text !== OWN_TITLE_BAR,
      ),
      open: async (url) => {
        const { targetId, session } = await openTarget(this.webContents, url, { width, height })
        this.#windowId = fitWindow(targetId, session, { width, height })
        this.emit('ready-to-show')
      },
      onWindowMessage: (message) => this.#receive(message),
    })
    this.webContents.once('destroyed', () => this.#end())
    this.webContents.on('refused-to-close', () => windowEvents.emit('refused-to-close'))
    windows.add(this)
  }

  static getAllWindows(): BrowserWindow[] {
    return [...windows]
  }

  loadURL(url: string): Promise<void> {
    return this.webContents.loadURL(url)
  }

  isDestroyed(): boolean {
    return this.#isDestroyed
  }

  isMaximized(): boolean {
    return this.#state === 'maximized'
  }

  isMinimized(): boolean {
    return this.#state === 'minimized'
  }

  isFullScreen(): boolean {
    return this.#state === 'fullscreen'
  }

  isFocused(): boolean {
    return this.#isFocused
  }

  maximize(): void {
    this.#change('maximized')
  }

  unmaximize(): void {
    this.#change('normal')
  }

  minimize(): void {
    this.#change('minimized')
  }

  restore(): void {
    this.#change('normal')
  }

  setFullScreen(isFullScreen: boolean): void {
    this.#change(isFullScreen ? 'fullscreen' : 'normal')
  }

  hide(): void {
    this.minimize()
  }

  show(): void {
    this.focus()
  }

  focus(): void {
    this.webContents.bringToFront()
  }

  close(): void {
    if (isAllowed(this, 'close')) this.webContents.close()
    else windowEvents.emit('refused-to-close')
  }

  destroy(): void {
    this.webContents.closeNow()
  }

  #change(windowState: WindowState): void {
    void this.#request(windowState).catch(() => {})
  }

  async #request(windowState: WindowState): Promise<void> {
    const windowId = await this.#windowId
    if (windowId === undefined) return
    await runningBrowser().devtools.browser.send('Browser.setWindowBounds', {
      windowId,
      bounds: { windowState },
    })
    await this.#readState()
  }

  async #readState(): Promise<void> {
    const windowId = await this.#windowId
    if (windowId === undefined) return
    const { browser } = runningBrowser().devtools
    const { bounds } = await browser.send('Browser.getWindowBounds', { windowId })
    const before = this.#state
    this.#state = bounds.windowState ?? 'normal'
    if (this.#state === before) return
    for (const name of [LEFT[before], ENTERED[this.#state]]) if (name) this.emit(name)
  }

  #receive(message: WindowMessage): void {
    if (message.kind === 'key') {
      windowEvents.emit('key', message)
      return
    }
    void this.#readState().catch(() => {})
    if (this.#isFocused === message.isFocused) return
    this.#isFocused = message.isFocused
    this.emit(message.isFocused ? 'focus' : 'blur')
    if (message.isFocused) windowEvents.emit('focus', this)
  }

  #end(): void {
    this.#isDestroyed = true
    windows.delete(this)
    this.emit('closed')
    windowEvents.emit('closed')
  }
}

/** Gives the page's window its size, which a running browser ignores at the opening, and answers its id. */
export async function fitWindow(
  targetId: string,
  page: DevToolsSession,
  size: WindowSize,
  { mayBeMaximised = true } = {},
): Promise<number> {
  const { browser } = runningBrowser().devtools
  const { windowId, bounds } = await browser.send('Browser.getWindowForTarget', { targetId })
  // One that the browser opens maximised, as the user left it, stays so.
  if (bounds.windowState !== 'normal') {
    if (mayBeMaximised) return windowId
    await browser.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'normal' } })
  }
  const { left = 0, top = 0, width = 0, height = 0 } = bounds
  const x = left + width / 2
  const y = top + height / 2
  // Older browsers don't tell, and the window keeps the size that they chose.
  const { screenInfos } = await page
    .send('Emulation.getScreenInfos')
    .catch(() => ({ screenInfos: [] }))
  const screen = screenInfos.find(
    (one) => x >= one.left && x < one.left + one.width && y >= one.top && y < one.top + one.height,
  )
  if (screen) {
    browser.tell('Browser.setWindowBounds', { windowId, bounds: placeOn(screen, size) })
  }
  return windowId
}

/** In the middle. Of a smaller screen it takes all, since what lies beyond the edges would be out of reach. */
function placeOn(
  { availLeft, availTop, availWidth, availHeight }: Protocol.Emulation.ScreenInfo,
  { width, height }: WindowSize,
): Protocol.Browser.Bounds {
  if (width > availWidth || height > availHeight) return { windowState: 'maximized' }
  const left = availLeft + Math.round((availWidth - width) / 2)
  const top = availTop + Math.round((availHeight - height) / 2)
  return { left, top, width, height }
}
