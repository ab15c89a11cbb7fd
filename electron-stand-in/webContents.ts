import { EventEmitter } from 'node:events'
import { setImmediate as nextTurn, setTimeout as wait } from 'node:timers/promises'
import type { HandlerDetails } from 'electron'
import { runningBrowser, type WindowSize } from './browser.ts'
import type { DevToolsSession } from './devtools.ts'
import { isAllowed, isAllowedByUser } from './events.ts'
import { invokeHandler } from './ipcMain.ts'
import { receiveNotificationEvent } from './notification.ts'
import {
  type HostMessage,
  type PageMessage,
  PRELOAD_WORLD,
  type WindowMessage,
} from './page/messages.ts'
import { installPreload, type PreloadOptions } from './preload.ts'

/** The page stands still while it takes in a message, so a long one comes in portions. */
const MESSAGE_PORTION = 250_000

const SAME_MOMENT_MS = 500

interface WebContentsOptions extends PreloadOptions {
  readonly session: unknown
  /** Opens the window on its first address. */
  readonly open: (url: string) => Promise<void>
  readonly onWindowMessage: (message: WindowMessage) => void
}

let lastId = 0

/** The page of a window. */
export class WebContents extends EventEmitter {
  readonly id: number
  readonly session: unknown
  /** Embedded frames have no bridge, so every message comes from this one. */
  readonly mainFrame = { url: '' }
  readonly #options: WebContentsOptions
  /** Ends when all messages for the preload have left: none may come between the portions of another. */
  #sent = Promise.resolve()
  #target: { readonly id: string; readonly session: DevToolsSession } | undefined
  #opening: Promise<void> | undefined
  #preloadContext: number | undefined
  #isDestroyed = false
  #isCrashed = false
  /** An address that the host itself loads needs no permission. */
  #ownAddress: string | undefined
  #destination: { readonly url: string; readonly time: number } | undefined
  #mayLeave = false
  /** While the user is asked whether to leave unsaved changes. */
  #isStaying: Promise<boolean> | undefined
  #openWindow: (details: HandlerDetails) => unknown = () => {}

  constructor(options: WebContentsOptions) {
    super()
    lastId += 1
    this.id = lastId
    this.session = options.session
    this.#options = options
  }

  isDestroyed(): boolean {
    return this.#isDestroyed
  }

  isCrashed(): boolean {
    return this.#isCrashed
  }

  reload(): void {
    this.#target?.session.tell('Page.reload')
  }

  setWindowOpenHandler(handler: (details: HandlerDetails) => unknown): void {
    this.#openWindow = handler
  }

  send(channel: string, ...values: readonly unknown[]): void {
    this.tellPreload({ kind: 'event', channel, arguments: values })
  }

  /** Ends when the page has loaded. */
  async loadURL(url: string): Promise<void> {
    this.#ownAddress = withoutFragment(url)
    await Promise.all([this.#nextLoad(), this.#startLoading(url)])
  }

  /** Saves what the address holds, as a click on a link for it would. */
  download(url: string): void {
    this.#ownAddress = withoutFragment(url)
    const expression = `{
      const link = document.createElement('a')
      link.href = ${JSON.stringify(url)}
      link.download = ''
      link.click()
    }`
    this.#target?.session.tell('Runtime.evaluate', { expression, userGesture: true })
  }

  /** Takes over a page and ends when the preload is in place for whatever loads next. */
  async attach(id: string, session: DevToolsSession): Promise<void> {
    this.#target = { id, session }
    session.on('Runtime.executionContextCreated', ({ context }) => {
      const isPreload = context.name === PRELOAD_WORLD && context.auxData?.frameId === id
      if (isPreload) this.#preloadContext = context.id
    })
    session.on('Runtime.bindingCalled', ({ payload, executionContextId }) => {
      if (executionContextId === this.#preloadContext) this.#receive(JSON.parse(payload))
    })
    session.on('Inspector.targetCrashed', () => {
      this.#isCrashed = true
      this.emit('render-process-gone', {}, { reason: 'crashed' })
    })
    session.on('Page.frameNavigated', ({ frame }) => {
      if (frame.id !== id) return
      this.#isCrashed = false
      this.mainFrame.url = frame.url
      this.#destination = undefined
      if (frame.unreachableUrl)
        this.emit('did-fail-load', {}, -2, 'ERR_FAILED', frame.unreachableUrl)
      else this.emit('did-navigate', {}, frame.url)
    })
    session.on('Page.domContentEventFired', () => {
      // "Back" would lead to the empty page with which the window began.
      session.tell('Page.resetNavigationHistory')
    })
    session.on('Page.loadEventFired', () => {
      // A new window may be done with its empty page only now.
      if (this.mainFrame.url.startsWith('http')) this.emit('did-finish-load')
    })
    session.on('Page.frameRequestedNavigation', ({ frameId, url }) => this.#expect(frameId, url))
    session.on('Page.frameStartedNavigating', ({ frameId, url }) => this.#expect(frameId, url))
    session.on('Page.javascriptDialogOpening', ({ type }) => {
      if (type === 'beforeunload') void this.#askToLeave(id, session).catch(() => {})
    })
    installPreload(session, this.#options)
    await session.send('Runtime.runIfWaitingForDebugger')
  }

  /** Asks the page to close, which it may refuse. */
  close(): void {
    const opening = this.#opening ?? Promise.reject(new Error('Nothing was opened'))
    opening.then(
      () =>
        // While one page replaces another, the browser refuses to ask, and nothing is unsaved.
        this.#target?.session.send('Page.close').catch(() => this.closeNow()),
      () => this.destroy(),
    )
  }

  /** Without asking the page. */
  closeNow(): void {
    const targetId = this.#target?.id ?? ''
    runningBrowser().devtools.browser.tell('Target.closeTarget', { targetId })
  }

  /** Lets the page open an empty window: that is there at once, and belongs to the same application. */
  async openEmptyWindow({ width, height }: WindowSize): Promise<void> {
    // Without `noopener` this page would stand still meanwhile, and miss that it loses the focus.
    const expression = `{
      const left = screen.availLeft + (screen.availWidth - ${width}) / 2
      const top = screen.availTop + (screen.availHeight - ${height}) / 2
      open('', '', 'popup,noopener,width=${width},height=${height},left=' + left + ',top=' + top)
    }`
    const contextId = this.#preloadContext
    await this.#target?.session.send('Runtime.evaluate', {
      expression,
      userGesture: true,
      // In the page's own world, `open` asks the host.
      ...(contextId !== undefined && { contextId }),
    })
  }

  bringToFront(): void {
    this.#target?.session.tell('Page.bringToFront')
  }

  destroy(): void {
    if (this.#isDestroyed) return
    this.#isDestroyed = true
    this.emit('destroyed')
  }

  openWindow(url: string): void {
    this.#openWindow({ url } as HandlerDetails)
  }

  /** Whether the page may go there. */
  isNavigationAllowed(url: string, isRedirect: boolean): boolean {
    if (isRedirect) return isAllowed(this, 'will-redirect', { url, isMainFrame: true })
    if (this.#ownAddress === withoutFragment(url)) {
      this.#ownAddress = undefined
      return true
    }
    return isAllowed(this, 'will-navigate', { url, isMainFrame: true })
  }

  async #startLoading(url: string): Promise<void> {
    if (!this.#opening) {
      this.#opening = this.#options.open(url)
      return await this.#opening
    }
    await this.#opening
    const answer = await this.#target?.session.send('Page.navigate', { url })
    if (answer?.errorText) throw loadFailure(answer.errorText, url)
    // Only the hash has changed: nothing loads.
    if (answer && !answer.loaderId) {
      this.#ownAddress = undefined
      this.emit('did-navigate-in-page', {}, url, true)
    }
  }

  /** Whatever a page with unsaved changes is asked to do comes right before its objection. */
  #expect(frameId: string, url: string): void {
    if (frameId === this.#target?.id) this.#destination = { url, time: Date.now() }
  }

  /** Takes away the question of the browser, and lets the host ask its own. */
  async #askToLeave(id: string, session: DevToolsSession): Promise<void> {
    const { url, time } = this.#destination ?? { url: '', time: 0 }
    const isNavigation = Date.now() - time < SAME_MOMENT_MS
    await untilRestored(id)
    session.tell('Page.handleJavaScriptDialog', { accept: this.#mayLeave })
    if (this.#mayLeave) return
    // Asked once, however often the user wants to leave meanwhile. The veto of this event is the permission.
    this.#isStaying ??= isAllowedByUser(this, 'will-prevent-unload').finally(() => {
      this.#isStaying = undefined
    })
    const isStaying = await this.#isStaying
    if (!isStaying && !isNavigation) {
      this.closeNow()
      return
    }
    // A page that is only loaded anew keeps its window, too.
    this.emit('refused-to-close')
    if (isStaying || this.#mayLeave) return
    this.#mayLeave = true
    await this.#target?.session.send('Page.navigate', { url })
    this.#mayLeave = false
  }

  #receive(message: PageMessage): void {
    switch (message.kind) {
      case 'invoke':
        void this.#answer(message, this.#preloadContext)
        break
      case 'open-window':
        this.openWindow(message.url)
        break
      case 'navigate':
        isAllowed(this, 'will-navigate', { url: message.url, isMainFrame: true })
        break
      case 'notification':
        receiveNotificationEvent(message.id, message.event)
        break
      case 'window':
      case 'key':
        this.#options.onWindowMessage(message)
    }
  }

  /** The page may have been loaded anew meanwhile: the answer then goes nowhere. */
  async #answer(
    { id, channel, arguments: values, url }: PageMessage & { kind: 'invoke' },
    context: number | undefined,
  ): Promise<void> {
    this.mainFrame.url = url
    try {
      const event = { sender: this, senderFrame: this.mainFrame }
      const value = await invokeHandler(channel, event, values)
      this.tellPreload({ kind: 'answer', id, value }, context)
    } catch (error) {
      const message = `Error invoking remote method '${channel}': ${String(error)}`
      this.tellPreload({ kind: 'failure', id, message }, context)
    }
  }

  tellPreload(message: HostMessage, contextId = this.#preloadContext): void {
    if (contextId === undefined) return
    const text = JSON.stringify(message)
    this.#sent = this.#sent.then(() => this.#sendInPortions(text, contextId))
  }

  async #sendInPortions(text: string, contextId: number): Promise<void> {
    for (let start = 0; start < text.length; start += MESSAGE_PORTION) {
      // Lets the portion before leave, so that the browser reads while the next is made.
      if (start > 0) await nextTurn()
      const end = start + MESSAGE_PORTION
      const portion = toLiteral(text.slice(start, end))
      const expression = `preloadWorld.receivePortion(${portion}, ${end >= text.length})`
      this.#target?.session.tell('Runtime.evaluate', { expression, contextId })
    }
  }

  #nextLoad(): Promise<void> {
    return new Promise((resolve, reject) => {
      const settle = (error?: Error) => {
        this.off('did-finish-load', onLoad)
        this.off('did-navigate-in-page', onLoad)
        this.off('did-fail-load', onFailure)
        this.off('destroyed', onClose)
        if (error) reject(error)
        else resolve()
      }
      const onLoad = () => settle()
      const onFailure = (_event: unknown, _code: number, text: string, url: string) =>
        settle(loadFailure(text, url))
      const onClose = () => settle(new Error('The window was closed'))
      this.on('did-finish-load', onLoad)
      this.on('did-navigate-in-page', onLoad)
      this.on('did-fail-load', onFailure)
      this.on('destroyed', onClose)
    })
  }
}

/** To ask, the browser restores a minimised window, which would stay dark if the question went before. */
async function untilRestored(targetId: string): Promise<void> {
  const { browser } = runningBrowser().devtools
  for (let tries = 0; tries < 50; tries += 1) {
    const { bounds } = await browser.send('Browser.getWindowForTarget', { targetId })
    if (bounds.windowState !== 'minimized') return
    await wait(20)
  }
}

/** Callers look at the code. */
function loadFailure(text: string, url: string): Error {
  const code = text.replace('net::', '')
  return Object.assign(new Error(`${code} loading '${url}'`), { code })
}

function withoutFragment(url: string): string {
  const address = new URL(url)
  address.hash = ''
  return address.href
}

const ENDS_INSIDE_CHARACTER = /^[\udc00-\udfff]|[\ud800-\udbff\\]$/

/**
 * A script's literal for a part of a JSON text. As a string, each quote in an answer's body would take
 * eight characters on its way, so a text that has some is written as it stands wherever that works.
 */
function toLiteral(text: string): string {
  const canStand = !text.includes('`') && !text.includes('${') && !ENDS_INSIDE_CHARACTER.test(text)
  return canStand && text.includes('\\"') ? `String.raw\`${text}\`` : JSON.stringify(text)
}
