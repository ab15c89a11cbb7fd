import { EventEmitter } from 'node:events'
import type Protocol from 'devtools-protocol'
import type { Cookie, CookiesGetFilter, CookiesSetDetails } from 'electron'
import type { DevToolsSession } from './devtools.ts'

const SAME_SITE = { Strict: 'strict', Lax: 'lax', None: 'no_restriction' } as const

/** The browser's cookie store. */
export class Cookies extends EventEmitter {
  readonly #browser: () => DevToolsSession
  #known = new Map<string, Cookie>()

  constructor(browser: () => DevToolsSession) {
    super()
    this.#browser = browser
  }

  async get({ url, name }: Pick<CookiesGetFilter, 'url' | 'name'>): Promise<Cookie[]> {
    const cookies = await this.#readAll()
    return cookies.filter(
      (cookie) =>
        (name === undefined || cookie.name === name) &&
        (url === undefined || isSentTo(cookie, new URL(url))),
    )
  }

  async set(details: CookiesSetDetails): Promise<void> {
    const { url, name = '', value = '', domain, path, secure, httpOnly, expirationDate } = details
    const sameSite = Object.entries(SAME_SITE).find(([, site]) => site === details.sameSite)?.[0]
    const cookie = { url, name, value, domain, path, secure, httpOnly, expires: expirationDate }
    await this.#browser().send('Storage.setCookies', {
      cookies: [{ ...cookie, sameSite: sameSite as Protocol.Network.CookieSameSite | undefined }],
    })
    await this.reportChanges()
  }

  async remove(url: string, name: string): Promise<void> {
    for (const cookie of await this.get({ url, name })) {
      const { domain, path } = cookie
      const domainPart = cookie.hostOnly ? {} : { domain }
      await this.set({ url, name, path, ...domainPart, expirationDate: 1 })
    }
  }

  /** The browser writes its store itself, at the latest when it closes. */
  async flushStore(): Promise<void> {}

  /** The browser reports no changes of its own: this is called after whatever may have caused one. */
  async reportChanges(): Promise<void> {
    if (this.listenerCount('changed') === 0) return
    const cookies = await this.#readAll()
    const before = this.#known
    this.#known = new Map(cookies.map((cookie) => [keyOf(cookie), cookie]))
    for (const [key, cookie] of before) {
      if (!this.#known.has(key)) this.emit('changed', {}, cookie, 'explicit', true)
    }
    for (const [key, cookie] of this.#known) {
      if (JSON.stringify(before.get(key)) !== JSON.stringify(cookie)) {
        this.emit('changed', {}, cookie, 'explicit', false)
      }
    }
  }

  async #readAll(): Promise<Cookie[]> {
    const { cookies } = await this.#browser().send('Storage.getCookies')
    return cookies.map(fromProtocol)
  }
}

function fromProtocol(cookie: Protocol.Network.Cookie): Cookie {
  const { name, value, domain, path, secure, httpOnly, session, expires, sameSite } = cookie
  return {
    name,
    value,
    domain,
    hostOnly: !domain.startsWith('.'),
    path,
    secure,
    httpOnly,
    session,
    ...(!session && { expirationDate: expires }),
    sameSite: sameSite ? SAME_SITE[sameSite] : 'unspecified',
  }
}

function keyOf({ name, domain, path }: Cookie): string {
  return JSON.stringify([name, domain, path])
}

function isSentTo({ domain = '', path = '/', secure }: Cookie, url: URL): boolean {
  const isOwnHost = url.hostname === domain.replace(/^\./, '')
  const isBelow = domain.startsWith('.') && url.hostname.endsWith(domain)
  const folder = path.endsWith('/') ? path : `${path}/`
  const isPathBelow = url.pathname === path || url.pathname.startsWith(folder)
  const isSecure = url.protocol === 'https:' || ['127.0.0.1', 'localhost'].includes(url.hostname)
  return (isOwnHost || isBelow) && isPathBelow && (isSecure || !secure)
}
