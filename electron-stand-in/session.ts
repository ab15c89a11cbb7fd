import { EventEmitter } from 'node:events'
import type { Session as ElectronSession } from 'electron'
import { runningBrowser } from './browser.ts'
import { Cookies } from './cookies.ts'
import { type ProtocolHandler, passToBrowser, RequestInterceptor } from './requests.ts'
import { anyPage, pageOf } from './targets.ts'
import type { WebContents } from './webContents.ts'

type RequestHandler = (
  page: WebContents,
  permission: string,
  answer: (isGranted: boolean) => void,
  details: { readonly requestingUrl: string; readonly isMainFrame: boolean },
) => void

type CheckHandler = (page: WebContents, permission: string, requestingOrigin: string) => boolean

/** What all windows share: cookies, requests, permissions. The browser keeps them in the profile. */
class Session extends EventEmitter {
  readonly cookies = new Cookies(() => runningBrowser().devtools.browser)
  readonly #requests = new RequestInterceptor({
    cookies: this.cookies,
    preparePage: (targetId, url) => this.#grantPermissions(targetId, url),
  })
  readonly protocol = {
    handle: (scheme: string, handler: ProtocolHandler) =>
      this.#requests.setHandler(scheme, handler),
  }
  readonly #decidedOrigins = new Set<string>()
  #mayAsk: RequestHandler = (_page, _permission, answer) => answer(false)
  #mayUse: CheckHandler = () => false

  start(): void {
    this.#requests.start()
  }

  setPermissionRequestHandler(handler: RequestHandler): void {
    this.#mayAsk = handler
  }

  setPermissionCheckHandler(handler: CheckHandler): void {
    this.#mayUse = handler
  }

  /** Cookies of an answer are kept when a page receives it, and only then. */
  async fetch(input: string | Request, init: RequestInit = {}): Promise<Response> {
    const passed = passToBrowser(input, init)
    if (passed) return passed
    const request = new Request(input, init)
    if (request.credentials !== 'omit') {
      const cookies = await this.cookies.get({ url: request.url })
      const header = cookies.map(({ name, value }) => `${name}=${value}`).join('; ')
      if (header) request.headers.set('cookie', header)
    }
    return await fetch(request)
  }

  /** The browser doesn't tell what becomes of a file, so whether there is one is asked before. */
  downloadURL(url: string): void {
    const item = Object.assign(new EventEmitter(), {
      getURLChain: () => [url],
      getState: () => 'progressing',
      // The browser chooses the folder and doesn't name it.
      getSavePath: () => '',
    })
    this.emit('will-download', {}, item)
    const end = (isThere: boolean) => {
      if (isThere) anyPage()?.download(url)
      item.emit('done', {}, isThere ? 'completed' : 'interrupted')
    }
    if (url.startsWith('blob:')) end(true)
    else {
      void fetch(url, { method: 'HEAD' }).then(
        ({ ok }) => end(ok),
        () => end(false),
      )
    }
  }

  /** The browser wants to know before the page asks: once for each origin. */
  #grantPermissions(targetId: string, url: string): void {
    const { origin } = new URL(url)
    const page = pageOf(targetId)
    if (!page || this.#decidedOrigins.has(origin)) return
    this.#decidedOrigins.add(origin)
    const permission = 'clipboard-sanitized-write'
    const grant = (isGranted: boolean) => {
      const isUsable = isGranted && this.#mayUse(page, permission, `${origin}/`)
      // Everything that is not named is refused. The notifications are the host's own.
      runningBrowser().devtools.browser.tell('Browser.grantPermissions', {
        origin,
        permissions: ['notifications', ...(isUsable ? ['clipboardSanitizedWrite' as const] : [])],
      })
    }
    this.#mayAsk(page, permission, grant, { requestingUrl: url, isMainFrame: true })
  }
}

const defaultSession = new Session()

export const session = {
  defaultSession,
  fromPartition: () => defaultSession as unknown as ElectronSession,
}
