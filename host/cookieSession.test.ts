import { EventEmitter } from 'node:events'
import { existsSync, mkdtempSync, readFileSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Cookie, Cookies, CookiesSetDetails } from 'electron'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createCookieSession } from './cookieSession.ts'

const API = 'https://api.example'
const NOW = 1_700_000_000_000
let folder: string
let file: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'quorvane-session-'))
  file = join(folder, 'desktop-session-state.json')
})

afterEach(() => rmSync(folder, { recursive: true }))

test('cookies of the API come back after a restart, encrypted in between', async () => {
  const { jar, session } = open()
  session.watchCookies()
  await jar.set({ url: API, name: 'session', value: 'signed-in', httpOnly: true })
  await session.queueSessionSave()
  expect(readFileSync(file, 'latin1')).not.toContain('signed-in')
  expect(statSync(file).mode & 0o777).toBe(0o600)

  const restarted = open()
  await restarted.session.restoreSession()
  expect(restarted.jar.list()).toMatchObject([
    { name: 'session', value: 'signed-in', httpOnly: true },
  ])
})

test('expired and foreign cookies stay away, and a refused one does not drop the rest', async () => {
  const { jar, session } = open()
  const inTime = NOW / 1000 + 60
  for (const cookie of [
    { name: 'expired', domain: 'api.example', expirationDate: NOW / 1000 },
    { name: 'foreign', domain: 'elsewhere.example' },
    { name: 'refused', domain: 'api.example' },
    { name: 'kept', domain: '.api.example', expirationDate: inTime },
  ]) {
    jar.put({ value: 'x', sameSite: 'lax', ...cookie })
  }
  await session.queueSessionSave()
  const restarted = open()
  await restarted.session.restoreSession()
  expect(restarted.jar.list()).toMatchObject([{ name: 'kept', expirationDate: inTime }])
})

test('nothing is written when the secure storage would not keep a secret', async () => {
  for (const storage of [{ isAvailable: false }, { backend: 'basic_text' as const }]) {
    const { jar, session } = open(storage)
    await jar.set({ url: API, name: 'session', value: 'signed-in' })
    await session.queueSessionSave()
    expect(existsSync(file)).toBe(false)
  }
})

test('signing out removes the cookies and the file, also while saves are waiting', async () => {
  const { jar, session } = open()
  session.watchCookies()
  await jar.set({ url: API, name: 'session', value: 'signed-in' })
  await jar.set({ url: API, name: 'device', value: 'known' })
  await session.clear()
  expect(jar.list()).toEqual([])
  expect(existsSync(file)).toBe(false)
  // As after a change that the browser reports late.
  await session.queueSessionSave()
  expect(existsSync(file)).toBe(false)
})

test('a file that does not decrypt restores nothing and raises nothing', async () => {
  const { jar, session } = open()
  jar.put({ name: 'session', value: 'x', domain: 'api.example', sameSite: 'lax' })
  await session.queueSessionSave()
  const elsewhere = open({ key: 7 })
  await elsewhere.session.restoreSession()
  expect(elsewhere.jar.list()).toEqual([])
})

interface Storage {
  readonly isAvailable?: boolean
  readonly backend?: 'basic_text' | 'gnome_libsecret'
  readonly key?: number
}

function open({ isAvailable = true, backend = 'gnome_libsecret', key = 42 }: Storage = {}) {
  const jar = createJar()
  const scramble = (bytes: Buffer) => Buffer.from(bytes.map((byte) => byte ^ key))
  const session = createCookieSession({
    cookies: () => jar as unknown as Cookies,
    safeStorage: {
      isEncryptionAvailable: () => isAvailable,
      getSelectedStorageBackend: () => backend,
      encryptString: (text) => scramble(Buffer.from(text)),
      decryptString: (bytes) => scramble(bytes).toString(),
    },
    platform: 'linux',
    file,
    apiBaseUrl: API,
    apiHostName: 'api.example',
    now: () => NOW,
  })
  return { jar, session }
}

/** A cookie store that tells of each change and refuses the cookie named "refused". */
function createJar() {
  const cookies = new Map<string, Cookie>()
  const events = new EventEmitter()
  return {
    on: (name: string, listener: () => void) => events.on(name, listener),
    list: () => [...cookies.values()],
    put: (cookie: Cookie) => cookies.set(cookie.name, cookie),
    get: async () => [...cookies.values()],
    flushStore: async () => {},
    async set({ url, ...details }: CookiesSetDetails) {
      if (details.name === 'refused') throw new Error('Failed to set cookie')
      const domain = new URL(url).hostname
      const cookie = { sameSite: 'lax', domain, ...details } as Cookie
      cookies.set(cookie.name, cookie)
      events.emit('changed', {}, cookie)
    },
    async remove(_url: string, name: string) {
      const cookie = cookies.get(name)
      cookies.delete(name)
      events.emit('changed', {}, cookie)
    },
  }
}
