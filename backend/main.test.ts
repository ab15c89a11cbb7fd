import {
  copyFileSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { Database, type Reader } from './database/database.ts'
import { buildBackend, startBackend } from './testing/process.ts'
import { createRepositories, openApiText } from './testing/repositories.ts'
import { createTestServer } from './testing/server.ts'
import { addSharedDocuments } from './testing/sharedDocuments.ts'

const folder = mkdtempSync(join(tmpdir(), 'quorvane-main-'))
let built: Awaited<ReturnType<typeof buildBackend>>
let data: string

beforeAll(async () => {
  built = await buildBackend()
})
beforeEach(() => {
  data = mkdtempSync(join(folder, 'data-'))
})
afterAll(() => {
  built.remove()
  rmSync(folder, { recursive: true })
})

const start = (environment: Record<string, string> = {}) =>
  startBackend(built.program, { QUORVANE_DATA: data, ...environment })

/** Answers the cookie of a new session. */
async function signIn(url: string, email: string): Promise<string> {
  const query = new URLSearchParams({ email, redirect_to: url })
  const redirect = await fetch(`${url}/auth/v1/authorize?${query}`, { redirect: 'manual' })
  const fragment = new URL(redirect.headers.get('location') ?? '').hash.slice(1)
  const response = await fetch(`${url}/api/auth/google/supabase`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${new URLSearchParams(fragment).get('access_token')}` },
    body: JSON.stringify({
      termsOfServiceAgreed: true,
      privacyPolicyAgreed: true,
      deferSignupConsent: false,
      desktop: false,
    }),
  })
  return response.headers.get('set-cookie')?.split(';')[0] ?? ''
}

const soon = { timeout: 100_000, interval: 1 }

/** Runs SQL beside the backend. */
async function execute(sql: string) {
  const database = new Database(join(data, 'quorvane.db'))
  database.execute(sql)
  await database.close()
}

/** Whoever stores this document is not done before the process is killed, however late that is. */
const holdAt = (endpoint: string) =>
  execute(`
    CREATE TRIGGER hold AFTER INSERT ON documents WHEN NEW.endpoint = '${endpoint}'
    BEGIN SELECT count(*) FROM documents a, documents b, documents c, documents d; END`)
const holdNoMore = () => execute('DROP TRIGGER hold')

test('nothing that was answered is lost when the process is killed while it writes', async () => {
  const answered: string[] = []
  let cookie = ''
  for (const round of [1, 2, 3]) {
    const backend = await start({ QUORVANE_FAKE_GOOGLE: '1' })
    const url = backend.url ?? ''
    cookie ||= await signIn(url, 'anna@example.com')
    const write = async (writer: number) => {
      for (let number = 0; ; number++) {
        const name = `${round}-${writer}-${number}`
        const response = await fetch(`${url}/api/workspaces`, {
          method: 'POST',
          headers: { cookie },
          body: JSON.stringify({ name, scope: 'TEAM' }),
        })
        if (response.ok) answered.push(name)
      }
    }
    const writers = Array.from({ length: 8 }, (_, writer) => write(writer).catch(() => undefined))
    await vi.waitUntil(() => answered.length >= round * 20, soon)
    await backend.end('SIGKILL')
    await Promise.all(writers)
  }
  const backend = await start()
  const response = await fetch(`${backend.url}/api/workspaces`, { headers: { cookie } })
  const kept = new Set(((await response.json()) as { name: string }[]).map(({ name }) => name))
  expect(answered.filter((name) => !kept.has(name))).toEqual([])
  expect(await backend.end('SIGTERM')).toBe(0)

  const database = new Database(join(data, 'quorvane.db'))
  expect(database.reader.one`PRAGMA integrity_check`).toEqual({ integrity_check: 'ok' })
  await database.close()
})

test('after a clean end, the file of the database alone holds everything', async () => {
  const backend = await start({ QUORVANE_FAKE_GOOGLE: '1' })
  const cookie = await signIn(backend.url ?? '', 'anna@example.com')
  const listWorkspaces = async (url: string | null) =>
    (await fetch(`${url}/api/workspaces`, { headers: { cookie } })).json()
  const before = await listWorkspaces(backend.url)
  await backend.end('SIGTERM')

  const copied = mkdtempSync(join(folder, 'copied-'))
  copyFileSync(join(data, 'quorvane.db'), join(copied, 'quorvane.db'))
  const next = await start({ QUORVANE_DATA: copied })
  expect(await listWorkspaces(next.url)).toEqual(before)
  await next.end('SIGTERM')
})

test('an import that is killed half-way leaves nothing, and works the next time', async () => {
  const content = JSON.stringify({
    openapi: '3.0.0',
    paths: Object.fromEntries(
      Array.from({ length: 2000 }, (_, index) => [
        `/things/${index}`,
        { get: { tags: ['A'], description: 'text '.repeat(600) } },
      ]),
    ),
  })
  let backend = await start({ QUORVANE_FAKE_GOOGLE: '1' })
  const cookie = await signIn(backend.url ?? '', 'anna@example.com')
  const call = async (path: string, body?: object) => {
    const method = body ? 'POST' : 'GET'
    const headers = { cookie }
    const sent = { method, headers, body: body && JSON.stringify(body) }
    return (await fetch(`${backend.url}/api/workspaces${path}`, sent)).json()
  }
  const [{ id }] = await call('')
  await holdAt('/things/1999')
  const log = join(data, 'quorvane.db-wal')
  const before = statSync(log).size
  const commit = () => call(`/${id}/imports/openapi/commit`, { content })

  const killed = commit().catch(() => 'killed')
  await vi.waitUntil(() => statSync(log).size > before + 2 ** 20, soon)
  await backend.end('SIGKILL')
  expect(await killed).toBe('killed')
  await holdNoMore()

  backend = await start()
  expect(await call(`/${id}/documents`)).toEqual([])
  expect(await call(`/${id}/categories`)).toEqual([])
  expect(await commit()).toMatchObject({ createdDocumentCount: 2000, createdCategoryCount: 1 })
  await backend.end('SIGTERM')
})

test('a Git job that is killed half-way lands once after the next start, and a push follows by itself', async () => {
  const repositories = createRepositories()
  onTestFinished(repositories.remove)
  const shop = repositories.add('shop.git')
  const things = Object.fromEntries(
    Array.from({ length: 1500 }, (_, index) => [`GET /things/${index}`, 'text '.repeat(300)]),
  )
  shop.push({ 'openapi.json': openApiText(things) })
  const settings = { QUORVANE_FAKE_GOOGLE: '1', QUORVANE_GIT_REPOSITORIES: repositories.folder }
  let backend = await start(settings)
  const cookie = await signIn(backend.url ?? '', 'anna@example.com')
  const read = async (path: string) =>
    (await fetch(`${backend.url}/api/workspaces${path}`, { headers: { cookie } })).json()
  const [{ id }] = await read('')
  const git = `/${id}/git-automation`
  const patiently = { timeout: 100_000, interval: 100 }
  const hasLanded = (counts: string) => async () =>
    (await read(git)).connections[0].latestJob.message.endsWith(counts)
  const { id: authorizationId } = await vi.waitUntil(
    async () => (await read(git)).repositories[0],
    patiently,
  )
  await holdAt('/things/1499')
  const log = join(data, 'quorvane.db-wal')
  const before = statSync(log).size
  const connection = { branchName: 'main', openapiPath: 'openapi.json', categoryName: 'Things' }
  await fetch(`${backend.url}/api/workspaces${git}/connections`, {
    method: 'POST',
    headers: { cookie },
    body: JSON.stringify({ authorizationId, ...connection }),
  })

  await vi.waitUntil(() => statSync(log).size > before + 2 ** 20, soon)
  await backend.end('SIGKILL')
  const database = new Database(join(data, 'quorvane.db'))
  expect(database.reader.all`SELECT status FROM git_jobs`).toEqual([{ status: 'RUNNING' }])
  await database.close()
  await holdNoMore()

  backend = await start(settings)
  await vi.waitUntil(hasLanded('신규 1500 · 수정 0 · 삭제 0'), patiently)
  shop.push({ 'openapi.json': openApiText({ ...things, 'GET /things/0': 'First' }) })
  await vi.waitUntil(hasLanded('신규 0 · 수정 1 · 삭제 0'), patiently)
  expect(await read(`/${id}/categories`)).toMatchObject([{ documentCount: 1500 }])
  expect(await backend.end('SIGTERM')).toBe(0)
})

test('publishing and taking back that are killed half-way leave whole documents, and go on the next time', async () => {
  const [documents, receivers] = [1000, 100]
  const file = join(data, 'quorvane.db')
  const before = createTestServer({ database: file })
  before.wait(Date.now() - before.services.clock().getTime())
  const { id: annaId, cookie } = await before.person('anna')
  const people = await Promise.all(
    Array.from({ length: receivers }, (_, n) => before.person(`${n}`)),
  )
  const id = await before.team({ [annaId]: 'ADMIN' })
  const partnerId = await before.team(Object.fromEntries(people.map((one) => [one.id, 'ADMIN'])))
  const all = await before.change((change) => addSharedDocuments(change, id, partnerId, documents))
  await before.close()

  const stored = <Result>(read: (reader: Reader) => Result) => {
    const database = new Database(file)
    const result = database.read(read)
    return database.close().then(() => result)
  }
  const countState = (reader: Reader) => ({
    published: reader.count`SELECT count(*) FROM documents WHERE published_version_number = 2`,
    revoked: documents - reader.count`SELECT count(*) FROM direct_shares`,
    notifications: reader.count`SELECT count(*) FROM notifications`,
    teams: reader.count`SELECT count(*) FROM workspaces WHERE name = 'meanwhile'`,
  })
  let backend = await start()
  const post = (path: string, body: object) =>
    fetch(`${backend.url}/api/workspaces${path}`, {
      method: 'POST',
      headers: { cookie },
      body: JSON.stringify(body),
    }).then((response) => response.json())

  let teams = 0
  for (const [end, done, counted] of [
    ['publish-latest', 'published', 'publishedCount'],
    ['shares/revoke', 'revoked', 'removedCount'],
  ] as const) {
    const longCall = () => post(`/${id}/shared-documents/${end}`, all)
    const killed = longCall().catch(() => 'killed')
    const hasBegun = async () => (await stored(countState))[done] > 0
    await vi.waitUntil(hasBegun, soon)
    await post('', { name: 'meanwhile', scope: 'TEAM' })
    teams += 1
    await backend.end('SIGKILL')
    expect(await killed).toBe('killed')

    backend = await start()
    const state = await stored(countState)
    expect(state).toMatchObject({
      teams,
      notifications: (state.published - state.revoked) * receivers,
    })
    expect((await longCall())[counted]).toBe(documents - state[done])
  }
  await backend.end('SIGTERM')
  expect(await stored((reader) => reader.one`PRAGMA integrity_check`)).toEqual({
    integrity_check: 'ok',
  })
})

test('without a mail server a code lies in the outbox and shows in the terminal', async () => {
  const backend = await start()
  // A terminal would obey the first character.
  const username = '\u001banna@example.com'
  const response = await fetch(`${backend.url}/api/auth/register/email-code`, {
    method: 'POST',
    body: JSON.stringify({ username }),
  })
  expect(response.status).toBe(204)
  const [file = ''] = readdirSync(join(data, 'outbox'))
  const mail = JSON.parse(readFileSync(join(data, 'outbox', file), 'utf8'))
  expect(mail).toMatchObject({ to: username, createdAt: expect.stringMatching(/Z$/) })
  const code = /\d{6}/.exec(mail.text)?.[0]
  await backend.end('SIGTERM')
  expect(backend.output()).toContain(`Verification code for anna@example.com: ${code}`)
})

test('a data folder has one backend at a time, however the last one ended', async () => {
  const both = await Promise.all([start(), start()])
  const first = both.find(({ url }) => url !== null)
  const second = both.find(({ url }) => url === null)
  expect(second?.output().trim()).toBe(
    `The data folder ${data} can't be used: Another backend is running on it.`,
  )
  expect((await fetch(`${first?.url}/api/auth/me`)).status).toBe(401)
  await first?.end('SIGKILL')
  const next = await start()
  expect(next.url).not.toBeNull()
  await next.end('SIGTERM')
})

test('behind its proxy, callers do not use up each other’s limits', async () => {
  const backend = await start({ QUORVANE_TRUSTED_PROXY: '127.0.0.1' })
  const askForCode = async (address: string, name: number) => {
    const response = await fetch(`${backend.url}/api/auth/reset-password/email-code`, {
      method: 'POST',
      headers: { 'X-Forwarded-For': address },
      body: JSON.stringify({ username: `${name}@example.com` }),
    })
    return (await response.json()).code
  }
  const ways = [
    ['203.0.113.1', '203.0.113.1', '203.0.113.2'],
    // A single connection to the Internet has all addresses of such a network.
    ['2001:db8::', '2001:db8:0:0:f::1', '2001:db8:0:1::'],
  ]
  for (const [address = '', own = '', other = ''] of ways) {
    for (let name = 0; name < 30; name++) {
      await askForCode(address.replace(/::$/, `::${name}`), name)
    }
    expect(await askForCode(own, 30)).toBe('TOO_MANY_REQUESTS')
    expect(await askForCode(other, 30)).toBe('ACCOUNT_NOT_FOUND')
  }
  await backend.end('SIGTERM')
})

test('an address that does not fit is told in the terminal, each once', async () => {
  const address = 'https://docs.example/quorvane'
  const smtp = 'smtps://user:se%2Fcret@host/?pool=true'
  const backend = await start({ QUORVANE_URL: address, QUORVANE_SMTP_URL: smtp })
  const signOutAt = (origin: string) =>
    fetch(`${backend.url}/api/auth/logout`, { method: 'POST', headers: { origin } })
  const others = Array.from({ length: 12 }, (_, number) => `http://${number}.example`)
  for (const origin of [...others, ...others, 'https://docs.example']) await signOutAt(origin)
  await backend.end('SIGTERM')
  const lines = backend.output().trim().split('\n')
  expect(lines.filter((line) => /^(Refused|QUORVANE)/.test(line))).toEqual([
    'QUORVANE_URL has a path, but the pages work only at the top of a site.',
    ...others
      .slice(0, 10)
      .map((origin) => `Refused a call from a page at ${origin}: QUORVANE_URL is ${address}`),
  ])
})

const MAIL_SERVER =
  'QUORVANE_SMTP_URL must look like smtp://user:password@host:587, with %2F for "/", %3F for "?" and %23 for "#" in the password.'

test('whatever keeps it from starting is said in one sentence', async () => {
  const busy = createServer().listen(0, '127.0.0.1')
  await new Promise((resolve) => busy.once('listening', resolve))
  const address = busy.address()
  const port = String(typeof address === 'object' ? address?.port : '')
  writeFileSync(join(data, 'file'), '')
  const broken = mkdtempSync(join(folder, 'broken-'))
  writeFileSync(join(broken, 'quorvane.db'), 'no database'.repeat(100))
  const newer = mkdtempSync(join(folder, 'newer-'))
  const database = new Database(join(newer, 'quorvane.db'))
  database.execute('PRAGMA user_version = 1000')
  await database.close()

  for (const [environment, sentence] of [
    [
      { QUORVANE_PORT: port },
      `Port ${port} is in use: end the other program or set QUORVANE_PORT.`,
    ],
    [{ QUORVANE_PORT: 'http' }, 'QUORVANE_PORT must be a number from 0 to 65535, not "http".'],
    [
      { QUORVANE_URL: 'localhost' },
      'QUORVANE_URL must be an http or https address, not "localhost".',
    ],
    [
      { QUORVANE_HOST: '0.0.0.0' },
      'QUORVANE_URL must say under which address others reach this server, since it listens on 0.0.0.0.',
    ],
    [
      { QUORVANE_TRUSTED_PROXY: 'proxy' },
      'QUORVANE_TRUSTED_PROXY must be an IP address, not "proxy".',
    ],
    [{ QUORVANE_SMTP_URL: 'smtp://user:se/cret@host:587' }, MAIL_SERVER],
    [{ QUORVANE_SMTP_URL: 'smtp://user:12/3@host' }, MAIL_SERVER],
    [{ QUORVANE_SMTP_URL: 'smtp://user:1#23@host/?pool=true' }, MAIL_SERVER],
    [
      { QUORVANE_GIT_REPOSITORIES: 'nowhere' },
      'QUORVANE_GIT_REPOSITORIES must be a folder, not "nowhere".',
    ],
    [{ QUORVANE_DATA: join(data, 'file') }, /^The data folder .+ can't be used: E[A-Z]+: .+$/],
    [{ QUORVANE_DATA: broken }, /^The data folder .+ can't be used: file is not a database$/],
    [
      { QUORVANE_DATA: newer },
      /^The data folder .+ can't be used: The database was written by a newer version of Quorvane\.$/,
    ],
    [
      { QUORVANE_FAKE_GOOGLE: '1', QUORVANE_URL: 'https://docs.example.com' },
      'QUORVANE_FAKE_GOOGLE lets anybody sign in as anyone, so it works only on a loopback address.',
    ],
  ] as const) {
    const backend = await start(environment)
    expect(backend.url).toBeNull()
    const output = backend.output().trim()
    if (typeof sentence === 'string') expect(output).toBe(sentence)
    else expect(output).toMatch(sentence)
  }
  busy.close()
})

test('callers who leave in the middle of long reads do not end the process', async () => {
  const before = createTestServer({ database: join(data, 'quorvane.db') })
  before.wait(Date.now() - before.services.clock().getTime())
  const { id: userId, cookie } = await before.person('anna')
  const id = await before.team({ [userId]: 'ADMIN' })
  const partnerId = await before.team({ [userId]: 'ADMIN' })
  await before.change((change) => addSharedDocuments(change, id, partnerId, 3000))
  await before.close()

  const backend = await start()
  onTestFinished(() => void backend.end('SIGKILL'))
  const read = (signal?: AbortSignal) =>
    fetch(`${backend.url}/api/workspaces/${id}/shared-documents/shares`, {
      headers: { cookie },
      signal,
    }).then((response) => response.json())
  // The first of each pair meets a process that is reading, the second one that is starting.
  for (const milliseconds of [3, 6, 10, 15, 25, 40, 60, 90]) {
    expect(await read()).toHaveLength(3000)
    await read(AbortSignal.timeout(milliseconds)).catch(() => null)
    await read(AbortSignal.timeout(milliseconds)).catch(() => null)
  }
  expect(await read()).toHaveLength(3000)
})
