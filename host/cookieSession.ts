import { readFile, rm } from 'node:fs/promises'
import type { Cookie, Cookies } from 'electron'
import { replacePrivateFile } from './files.ts'
import { canEncrypt, type SecureStorageOptions } from './secureStorage.ts'

export type CookieSession = ReturnType<typeof createCookieSession>

interface CookieSessionOptions extends SecureStorageOptions {
  /** The browser's own store; exists once Electron is ready. */
  readonly cookies: () => Cookies
  readonly file: string
  readonly apiBaseUrl: string
  readonly apiHostName: string
  readonly now?: () => number
}

/** Keeps the user signed in: an encrypted copy of the API's cookies outlives the browser's own store. */
export function createCookieSession(options: CookieSessionOptions) {
  const { cookies, safeStorage, file, apiBaseUrl, apiHostName, now = Date.now } = options
  let pendingSave: Promise<void> = Promise.resolve()
  return { restoreSession, watchCookies, queueSessionSave, clear }

  /** Whatever cannot be restored only means that the user signs in again. */
  async function restoreSession(): Promise<void> {
    if (!canEncrypt(options)) return
    for (const record of await readRecords()) {
      if (!isRestorable(record)) continue
      const { name, value, path = '/', secure, httpOnly, sameSite, expirationDate } = record
      const details = { url: apiBaseUrl, name, value, path, secure, httpOnly, sameSite }
      await cookies()
        .set(expirationDate === undefined ? details : { ...details, expirationDate })
        .catch(() => {})
    }
  }

  function watchCookies(): void {
    cookies().on('changed', (_event, cookie) => {
      if (belongsToApi(cookie.domain)) void queueSessionSave()
    })
  }

  /** Ends when the cookies of this moment are saved. One save runs at a time, and a failed one holds up nothing. */
  function queueSessionSave(): Promise<void> {
    pendingSave = pendingSave.then(persistSession).catch(() => {})
    return pendingSave
  }

  async function persistSession(): Promise<void> {
    if (!canEncrypt(options)) return
    const records = await cookies().get({ url: apiBaseUrl })
    // The browser may report a removal late, after signing out has deleted the file.
    if (records.length === 0) await rm(file, { force: true })
    else await replacePrivateFile(file, safeStorage.encryptString(JSON.stringify(records)))
    await cookies().flushStore()
  }

  async function clear(): Promise<true> {
    await pendingSave
    for (const { name } of await cookies().get({ url: apiBaseUrl })) {
      await cookies().remove(apiBaseUrl, name)
    }
    // The removals have queued saves, which must not bring the file back.
    await pendingSave
    await rm(file, { force: true })
    await cookies().flushStore()
    return true
  }

  async function readRecords(): Promise<readonly Partial<Cookie>[]> {
    try {
      const records: unknown = JSON.parse(safeStorage.decryptString(await readFile(file)))
      return Array.isArray(records) ? records.filter((record) => record !== null) : []
    } catch {
      return []
    }
  }

  function isRestorable(record: Partial<Cookie>): record is Cookie {
    const { name, value, domain, expirationDate } = record
    return (
      typeof name === 'string' &&
      typeof value === 'string' &&
      !(expirationDate !== undefined && expirationDate * 1000 <= now()) &&
      belongsToApi(domain)
    )
  }

  function belongsToApi(domain: unknown): boolean {
    return typeof domain === 'string' && domain.replace(/^\./, '') === apiHostName
  }
}
