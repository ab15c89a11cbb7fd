import type Protocol from 'devtools-protocol'
import { runningBrowser } from './browser.ts'
import type { Cookies } from './cookies.ts'
import { isNavigationAllowed } from './targets.ts'

export type ProtocolHandler = (request: Request) => Response | Promise<Response>

interface InterceptorOptions {
  readonly cookies: Cookies
  /** Runs before a page loads into the main frame of a window. */
  readonly preparePage: (targetId: string, url: string) => void
}

/** Requests as the protocol handlers received them. */
const received = new WeakSet<Request>()
/** Answers that stand for: let the browser make this request itself. */
const passes = new WeakSet<Response>()

/**
 * An answer with which a protocol handler leaves its request to the browser, or null when the request
 * was changed. The browser streams both ways, which answers that pass through here cannot.
 */
export function passToBrowser(
  input: unknown,
  { signal, ...changes }: RequestInit,
): Response | null {
  if (!(input instanceof Request) || !received.has(input)) return null
  const isOwnSignal = signal === undefined || signal === null || signal === input.signal
  if (!isOwnSignal || changes.method || changes.headers || changes.body) return null
  const answer = new Response()
  passes.add(answer)
  return answer
}

/** Shows the requests of all pages to the host before they leave. */
export class RequestInterceptor {
  readonly #options: InterceptorOptions
  readonly #handlers = new Map<string, ProtocolHandler>()

  constructor(options: InterceptorOptions) {
    this.#options = options
  }

  start(): void {
    runningBrowser().devtools.browser.on('Fetch.requestPaused', (paused) => {
      const { requestId } = paused
      this.#handle(paused).catch(() => {
        const { browser } = runningBrowser().devtools
        browser.tell('Fetch.failRequest', { requestId, errorReason: 'Failed' })
      })
    })
    this.#watch()
  }

  setHandler(scheme: string, handler: ProtocolHandler): void {
    this.#handlers.set(`${scheme}:`, handler)
    this.#watch()
  }

  /** Navigations always, everything else only where a handler wants to answer. */
  #watch(): void {
    const schemes = [...this.#handlers.keys()].map((scheme) => ({ urlPattern: `${scheme}*` }))
    runningBrowser().devtools.browser.tell('Fetch.enable', {
      patterns: [{ urlPattern: 'http*', resourceType: 'Document' }, ...schemes],
    })
  }

  async #handle(paused: Protocol.Fetch.RequestPausedEvent): Promise<void> {
    const { browser } = runningBrowser().devtools
    const { requestId, request, frameId, resourceType, redirectedRequestId } = paused
    if (paused.responseStatusCode !== undefined || paused.responseErrorReason !== undefined) {
      browser.tell('Fetch.continueRequest', { requestId })
      // Chromium leaves `Set-Cookie` out of these headers: only its store tells.
      await this.#options.cookies.reportChanges()
      return
    }
    if (resourceType === 'Document') {
      const url = request.url + (request.urlFragment ?? '')
      if (!isNavigationAllowed(frameId, url, redirectedRequestId !== undefined)) {
        browser.tell('Fetch.failRequest', { requestId, errorReason: 'Aborted' })
        return
      }
      this.#options.preparePage(frameId, url)
    }
    const answer = await this.#handlers.get(new URL(request.url).protocol)?.(toRequest(request))
    if (!answer || passes.has(answer)) {
      // A stream of events is not worth a second stop.
      const interceptResponse = resourceType !== 'EventSource'
      browser.tell('Fetch.continueRequest', { requestId, interceptResponse })
      return
    }
    const body = Buffer.from(await answer.arrayBuffer()).toString('base64')
    const responseHeaders = headerEntries(answer.headers)
    await browser.send('Fetch.fulfillRequest', {
      requestId,
      responseCode: answer.status,
      // Chromium refuses codes without a phrase that it does not know.
      responsePhrase: answer.statusText || String(answer.status),
      responseHeaders,
      body,
    })
    if (setsCookies(responseHeaders)) await this.#options.cookies.reportChanges()
  }
}

function toRequest({ url, method, headers, postDataEntries }: Protocol.Network.Request): Request {
  const parts = (postDataEntries ?? []).map(({ bytes = '' }) => Buffer.from(bytes, 'base64'))
  const body = parts.length > 0 ? Buffer.concat(parts) : null
  const request = new Request(url, { method, headers, body })
  received.add(request)
  return request
}

function headerEntries(headers: Headers): Protocol.Fetch.HeaderEntry[] {
  // Node.js has already unpacked the body.
  const isStale = (name: string) => name === 'content-encoding' || name === 'content-length'
  return [...headers].filter(([name]) => !isStale(name)).map(([name, value]) => ({ name, value }))
}

function setsCookies(headers: readonly Protocol.Fetch.HeaderEntry[]): boolean {
  return headers.some(({ name }) => name.toLowerCase() === 'set-cookie')
}
