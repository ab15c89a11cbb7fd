import childProcess from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import { gunzipSync } from 'node:zlib'
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { Database } from '../database/database.ts'
import { endpointTestFailure } from '../endpointTests/failures.ts'
import { anyone, type Entry, member } from '../http/access.ts'
import { answerCall } from '../http/answer.ts'
import { CallBody } from '../http/body.ts'
import { type Incoming, type Route, route } from '../http/route.ts'
import { routes } from '../routes.ts'
import { buildBackend } from '../testing/process.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { addSharedDocuments } from '../testing/sharedDocuments.ts'
import { Process, type ProcessLimits } from './process.ts'
import { Processes } from './processes.ts'

const folder = mkdtempSync(join(tmpdir(), 'quorvane-processes-'))
const database = join(folder, 'test.db')
let built: Awaited<ReturnType<typeof buildBackend>>
let server: TestServer
let anna: Awaited<ReturnType<TestServer['person']>>
let workspaceId: number

beforeAll(async () => {
  built = await buildBackend()
  server = createTestServer({ database, longCalls: built.longCalls })
  // The processes have a real clock.
  server.wait(Date.now() - server.services.clock().getTime())
  anna = await server.person('anna')
  workspaceId = await server.team({ [anna.id]: 'ADMIN' })
})
afterAll(async () => {
  await server.close()
  built.remove()
  rmSync(folder, { recursive: true })
})

const file = (count: number) => ({
  content: JSON.stringify({
    openapi: '3.0.0',
    paths: Object.fromEntries(
      Array.from({ length: count }, (_, index) => [`/${index}`, { get: {} }]),
    ),
  }),
})

test('whoever reads during an import sees all of it or nothing, and whoever writes comes after it', async () => {
  const path = `/api/workspaces/${workspaceId}`
  const events = vi.spyOn(server.services.hub, 'send')
  let isRunning = true
  const commit = anna.post(`${path}/imports/openapi/commit`, file(300)).finally(() => {
    isRunning = false
  })
  const counts = new Set<number>()
  const writes = []
  while (isRunning) {
    await nextTurn()
    counts.add((await anna.get(`${path}/documents`)).body.length)
    writes.push(anna.post(`${path}/categories`, { name: '주문' }))
  }
  expect((await commit).body.createdDocumentCount).toBe(300)
  expect((await Promise.all(writes)).filter(({ status }) => status !== 200)).toEqual([])
  expect([0, 300]).toEqual(expect.arrayContaining([...counts]))
  expect(events).toHaveBeenCalledWith([anna.id], 'team-workflow-updated', { workspaceId })
})

/** YAML is read piece by piece, into many small objects. */
const heavyFile = {
  content: `openapi: 3.0.0\npaths: { /a: { get: {} } }\nx-notes: [${'[a],'.repeat(200_000)}]`,
}
const waiting = () => new AbortController().signal

const incoming = (cookie: string, id: number, body: object): Incoming => ({
  services: server.services,
  headers: new Headers({ cookie }),
  url: new URL('http://127.0.0.1/'),
  parameters: { workspaceId: String(id) },
  body: new CallBody([Buffer.from(JSON.stringify(body))]),
  address: '',
  network: '',
  gone: waiting,
  answered: () => ({ over: Promise.resolve(), taken: () => 0, hangUp: () => {} }),
  usage: { queries: 0, milliseconds: 0 },
})

test.each<[string, Partial<ProcessLimits>, object, Incoming['gone'], number]>([
  ['takes too long', { milliseconds: 1 }, file(5000), waiting, 413],
  ['needs too much memory', { megabytes: 32 }, heavyFile, waiting, 413],
  ['has the memory that it needs', { milliseconds: 100_000 }, heavyFile, waiting, 200],
  ['nobody waits for', { abandonedMilliseconds: 1 }, file(5000), () => AbortSignal.timeout(1), 413],
  ['was given up before its turn came', {}, file(1), () => AbortSignal.abort(), 204],
])('a call that %s ends at most its own process', async (_, limits, body, gone, status) => {
  const processes = new Processes(built.longCalls, database, server.services, limits)
  const [preview] = routes.filter(({ path }) => path.endsWith('imports/openapi/preview'))
  if (!preview) throw new Error('No such route')
  const response = await answerCall(processes.take(preview), {
    ...incoming(anna.cookie, workspaceId, body),
    gone,
  })
  expect(response.status).toBe(status)
  await processes.close()
})

test('a stranger is refused before his body is read', async () => {
  const response = await server.request(`/api/workspaces/${workspaceId}/imports/openapi/preview`, {
    method: 'POST',
    body: new ReadableStream({ pull: (body) => body.error(new Error('It was read.')) }),
    duplex: 'half',
  } as RequestInit)
  expect(response.status).toBe(401)
})

test('a large save is answered by another process, a small one and an API test by this one', async () => {
  const elsewhere = vi.spyOn(Process.prototype, 'answer')
  const bodyElsewhere = vi.spyOn(Process.prototype, 'readBody')
  onTestFinished(() => {
    elsewhere.mockRestore()
    bodyElsewhere.mockRestore()
  })
  const path = `/api/workspaces/${workspaceId}`
  const long = 'a'.repeat(2 ** 20)
  await anna.post(`${path}/documents`, { document: { description: 'short' } })
  const apiTest = { method: 'POST', url: 'http://127.0.0.1/', headers: [], body: long }
  const refused = await anna.post(`${path}/endpoint-tests/execute`, apiTest)
  expect([refused.body.message, elsewhere.mock.calls]).toEqual([
    endpointTestFailure('PRIVATE_ADDRESS').message,
    [],
  ])
  const wrong = await anna.post(`${path}/endpoint-tests/execute`, { ...apiTest, method: 'TRACE' })
  expect(wrong.body.message).toBe(endpointTestFailure('METHOD').message)
  expect(bodyElsewhere).toHaveBeenCalledTimes(2)

  const { body } = await anna.post(`${path}/documents`, { document: { description: long } })
  expect(elsewhere).toHaveBeenCalledOnce()
  expect((await anna.get(`/api/documents/${body.id}`)).body.description).toBe(long)
})

test.each([
  ['reads', 'here', 300_000],
  ['reads', 'elsewhere', 2_000_000],
  ['moves', 'here', 10_000],
  ['moves', 'elsewhere', 300_000],
])(
  'a call that brings little and %s a document is answered %s when that has %i bytes',
  async (does, where, size) => {
    const sent = { document: { description: 'a'.repeat(size) } }
    const { id } = (await anna.post(`/api/workspaces/${workspaceId}/documents`, sent)).body
    const elsewhere = vi.spyOn(Process.prototype, 'answer')
    onTestFinished(() => elsewhere.mockRestore())
    const target = { categoryId: null, targetIndex: 0, expectedLatestVersionNumber: 1 }
    const { body } = await (does === 'reads'
      ? anna.get(`/api/documents/${id}`)
      : anna.put(`/api/documents/${id}/move`, target))
    expect(body.description).toHaveLength(size)
    expect(elsewhere).toHaveBeenCalledTimes(where === 'elsewhere' ? 1 : 0)
  },
)

test('lists of long texts are read elsewhere', async () => {
  const path = `/api/workspaces/${workspaceId}`
  const headers = [{ keyName: 'X-Long', valueExample: 'a'.repeat(60_000), description: '' }]
  const { id } = (await anna.post(`${path}/documents`, { document: {} })).body
  const versionComment = '가'.repeat(20_000)
  for (let number = 0; number < 20; number++) {
    const template = await anna.post(`${path}/header-templates`, { name: `${number}`, headers })
    const document = { title: `${number}`, expectedLatestVersionNumber: number + 1 }
    const version = await anna.put(`/api/documents/${id}`, { document, versionComment })
    expect([template.status, version.status]).toEqual([200, 200])
  }
  const elsewhere = vi.spyOn(Process.prototype, 'answer')
  onTestFinished(() => elsewhere.mockRestore())
  for (const list of [`${path}/header-templates`, `/api/documents/${id}/versions`]) {
    elsewhere.mockClear()
    expect((await anna.get(list)).body.length).toBeGreaterThanOrEqual(20)
    expect(elsewhere).toHaveBeenCalledOnce()
  }
})

test('a large call counts, mails and tells its status like a small one', async () => {
  const elsewhere = vi.spyOn(Process.prototype, 'answer')
  const counted = vi.spyOn(server.services.limits, 'count')
  onTestFinished(() => {
    elsewhere.mockRestore()
    counted.mockRestore()
  })
  const invite = async (email: string, more: object) => {
    const body = { email, role: 'VIEWER', ...more }
    const answer = await anna.post(`/api/workspaces/${workspaceId}/invitations`, body)
    return [
      answer.status,
      answer.body.mailStatusMessage,
      server.mails.at(-1)?.to,
      counted.mock.calls.length,
    ]
  }
  const small = await invite('ben@example.com', {})
  expect(elsewhere).not.toHaveBeenCalled()
  const large = await invite('carl@example.com', { unread: 'a'.repeat(300_000) })
  expect(elsewhere).toHaveBeenCalledOnce()
  expect(small).toEqual([200, expect.any(String), 'ben@example.com', 2])
  expect(large).toEqual([200, small[1], 'carl@example.com', 4])
})

test('a fault in another process is logged with the place where it happened', async () => {
  const log = vi.spyOn(server.services, 'log').mockImplementation(() => {})
  server.database.execute(`
    CREATE TRIGGER fault BEFORE INSERT ON documents BEGIN SELECT RAISE(ABORT, 'provoked'); END`)
  onTestFinished(() => {
    server.database.execute('DROP TRIGGER fault')
    log.mockRestore()
  })
  const path = `/api/workspaces/${workspaceId}/documents`
  expect((await anna.post(path, largeSave)).status).toBe(500)
  const [[line, error] = []] = log.mock.calls
  expect(line).toBe('POST /api/workspaces/:workspaceId/documents')
  expect(error).toMatchObject({
    message: expect.stringContaining('provoked'),
    stack: expect.stringContaining(new URL('.', built.longCalls).pathname),
  })
})

test('a large document is read elsewhere, and the visit of its link is recorded', async () => {
  const elsewhere = vi.spyOn(Process.prototype, 'answer')
  onTestFinished(() => elsewhere.mockRestore())
  const path = `/api/workspaces/${workspaceId}`
  const post = async (end: string, body: object) => (await anna.post(`${path}/${end}`, body)).body
  const { id } = await post('documents', { document: { description: 'a'.repeat(2 ** 21) } })
  const { items } = await post('shared-documents/publish-latest', { sourceDocumentIds: [id] })
  const publishedDocumentIds = [items[0].publishedDocumentId]
  const link = { targetType: 'DOCUMENT', publishedDocumentIds, label: 'For a partner' }
  const { token } = await post('public-links', link)
  elsewhere.mockClear()
  const opened = `/api/public-links/${token}/documents`
  expect((await server.signedOut.get(opened)).body).toHaveLength(1)
  expect(elsewhere).not.toHaveBeenCalled()
  const document = await server.signedOut.get(`${opened}/${publishedDocumentIds[0]}`)
  expect(document.body.description).toHaveLength(2 ** 21)
  expect(elsewhere).toHaveBeenCalledOnce()
  const visits = () => server.database.reader.count`SELECT count(*) FROM public_link_visits`
  await expect.poll(visits).toBe(2)
})

test('long lists of published documents are made elsewhere, short ones and deletions here', async () => {
  const id = await server.team({ [anna.id]: 'ADMIN' })
  const beginnersId = await server.team({ [anna.id]: 'ADMIN' })
  await server.change((change) => {
    addSharedDocuments(change, id, workspaceId, 5300)
    addSharedDocuments(change, beginnersId, workspaceId, 6)
    for (const token of 'abcdefghij') {
      const linkId = change.database.insert`
        INSERT INTO public_links (workspace_id, token, label, target_type, created_at)
        VALUES (${id}, ${token}, '', 'CATEGORY', ${change.now})`
      change.database.run`
        INSERT INTO public_link_documents (link_id, position, published_document_id)
        SELECT ${linkId}, id, id FROM published_documents WHERE workspace_id = ${id}`
    }
  })
  const elsewhere = vi.spyOn(Process.prototype, 'answer')
  onTestFinished(() => elsewhere.mockRestore())
  const links = `/api/workspaces/${id}/public-links`
  const { body: listed } = await anna.get(links)
  expect(listed).toMatchObject(Array.from({ length: 10 }, () => ({ documentCount: 5300 })))
  const link = `${links}/${listed[0].id}`
  expect((await anna.get(link)).body.documents).toHaveLength(5300)
  expect((await anna.get('/api/public-links/a/documents')).body).toHaveLength(5300)
  const published = (workspaceId: number) => `/api/workspaces/${workspaceId}/shared-documents`
  expect((await anna.get(published(id))).body).toHaveLength(5300)
  expect((await anna.get(`${published(id)}/shares`)).body).toHaveLength(5300)
  expect(elsewhere).toHaveBeenCalledTimes(5)
  expect((await anna.get(`${published(beginnersId)}/shares`)).body).toHaveLength(6)
  expect((await anna.delete(link)).status).toBe(204)
  expect(elsewhere).toHaveBeenCalledTimes(5)
})

test('large API tests do not pile up behind a slow write of the same user', async () => {
  const slow = new TransformStream<Uint8Array>()
  const stored = vi.fn()
  const headers = { cookie: anna.cookie }
  const sent = { method: 'POST', headers, body: slow.readable, duplex: 'half' }
  const writing = (async () => server.request('/api/workspaces', sent))().finally(stored)
  const apiTest = {
    method: 'POST',
    url: 'http://127.0.0.1/',
    headers: [],
    body: 'a'.repeat(2 ** 20),
  }
  const path = `/api/workspaces/${workspaceId}/endpoint-tests/execute`
  expect((await anna.post(path, apiTest)).status).toBe(400)
  expect(stored).not.toHaveBeenCalled()
  await slow.writable.close()
  await writing
})

test('a large answer comes packed from its process, so that this one only hands it on', async () => {
  const elsewhere = vi.spyOn(Process.prototype, 'answer')
  onTestFinished(() => elsewhere.mockRestore())
  const answer = await server.request(`/api/workspaces/${workspaceId}/imports/openapi/preview`, {
    method: 'POST',
    headers: { cookie: anna.cookie, 'accept-encoding': 'gzip' },
    body: JSON.stringify(file(100)),
  })
  const fromProcess: Response = await elsewhere.mock.results[0]?.value
  expect(fromProcess.headers.get('content-encoding')).toBe('gzip')
  expect(gunzipSync(await answer.arrayBuffer()).toString()).toContain('"/99"')
})

/** Processes whose calls, named by their address, run until the test ends them. */
function heldProcesses() {
  const running = new Map<string, () => void>()
  const elsewhere = vi
    .spyOn(Process.prototype, 'answer')
    .mockImplementation(async ({ address }) => {
      await new Promise<void>((end) => running.set(address, end))
      running.delete(address)
      return new Response()
    })
  const processes = new Processes(built.longCalls, database, server.services)
  onTestFinished(() => {
    elsewhere.mockRestore()
    return processes.close()
  })
  const runningAfter = async (ended = '') => {
    running.get(ended)?.()
    await nextTurn()
    return [...running.keys()].sort()
  }
  return { processes, running, runningAfter }
}

test('each user has one import, one long read and one long write; imports leave a process free', async () => {
  const [ben, carl] = [await server.person('ben'), await server.person('carl')]
  const id = await server.team({ [anna.id]: 'ADMIN', [ben.id]: 'ADMIN', [carl.id]: 'ADMIN' })
  const { processes, running, runningAfter } = heldProcesses()
  const ask = (name: string, { cookie }: typeof anna, method: string, long: Route['long']) =>
    processes
      .take({
        ...route('GET /api/workspaces/:workspaceId/members', member, () => []),
        method,
        long,
      })
      .answer({ ...incoming(cookie, id, {}), address: name })

  const answers = [
    ask('anna import', anna, 'POST', 'IMPORT'),
    ask('anna import 2', anna, 'POST', 'IMPORT'),
    ask('anna write', anna, 'POST', true),
    ask('anna write 2', anna, 'POST', true),
    ask('anna read', anna, 'GET', true),
    ask('ben import', ben, 'POST', 'IMPORT'),
  ]
  expect(await runningAfter()).toEqual(['anna import', 'anna read', 'anna write'])
  answers.push(ask('carl write', carl, 'POST', true))
  expect(await runningAfter()).toContain('carl write')
  expect(await runningAfter('anna read')).toEqual(['anna import', 'anna write', 'carl write'])
  expect(await runningAfter('carl write')).toEqual(['anna import', 'anna write', 'ben import'])
  while (running.size > 0) await runningAfter([...running.keys()][0])
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual(Array(7).fill(200))
})

test('visitors prove themselves before a process answers them, and leave one free for members', async () => {
  const { processes, running, runningAfter } = heldProcesses()
  const prove = async ({ request }: Entry) => {
    if (request.address === 'stranger') throw new Error('refused')
  }
  const page = processes.take(
    route(
      'GET /api/public-links/:token',
      { ...anyone, prove },
      { long: true, run: () => new Response() },
    ),
  )
  const ask = (address: string, cookie = '') =>
    page.answer({ ...incoming(cookie, workspaceId, {}), address, network: address })
  await expect(ask('stranger')).rejects.toThrow('refused')
  const answers = ['a', 'b', 'c', 'd'].map((address) => ask(address))
  expect(await runningAfter()).toEqual(['a', 'b', 'c'])
  answers.push(ask('member', anna.cookie))
  expect(await runningAfter()).toEqual(['a', 'b', 'c', 'member'])
  expect(await runningAfter('a')).toEqual(['b', 'c', 'member'])
  expect(await runningAfter('b')).toEqual(['c', 'd', 'member'])
  while (running.size > 0) await runningAfter([...running.keys()][0])
  await Promise.all(answers)
})
/** Those that are started from now on. */
function watchProcesses() {
  const spawn = vi.spyOn(childProcess, 'spawn')
  syncBuiltinESMExports()
  onTestFinished(() => {
    spawn.mockRestore()
    syncBuiltinESMExports()
  })
  return {
    latest: (): childProcess.ChildProcess => spawn.mock.results.at(-1)?.value,
  }
}

test('a process without work ends, also when its first call was given up', async () => {
  const { latest } = watchProcesses()
  const limits = { idleMilliseconds: 1 }
  const processes = new Processes(built.longCalls, database, server.services, limits)
  const members = route('GET /api/workspaces/:workspaceId/members', member, {
    long: true,
    run: () => [],
  })
  const gone = () => AbortSignal.abort()
  await processes.take(members).answer({ ...incoming(anna.cookie, workspaceId, {}), gone })
  await expect.poll(() => latest().signalCode).toBe('SIGKILL')
})

/** A team of its own with documents to publish, where the database comes to no end when it should `hold`. */
async function newTeam() {
  const file = join(mkdtempSync(join(folder, 'team-')), 'test.db')
  const own = createTestServer({ database: file, longCalls: built.longCalls })
  const beside = new Database(file)
  beside.execute('PRAGMA busy_timeout = 0')
  onTestFinished(async () => {
    await beside.close()
    await own.close()
  })
  own.wait(Date.now() - own.services.clock().getTime())
  const admin = await own.person('admin')
  const id = await own.team({ [admin.id]: 'ADMIN' })
  const partnerId = await own.team({ [admin.id]: 'ADMIN' })
  const { sourceDocumentIds } = await own.change((change) =>
    addSharedDocuments(change, id, partnerId, 500),
  )
  const count = beside.reader.count.bind(beside.reader)
  return {
    post: (end: string, body: object) => admin.post(`/api/workspaces/${id}/${end}`, body),
    events: vi.spyOn(own.services.hub, 'send'),
    sourceDocumentIds,
    dataVersion: () => count`PRAGMA data_version`,
    countDocuments: () => count`SELECT count(*) FROM documents`,
    countPublished: () => count`SELECT count(*) FROM documents WHERE published_version_number = 2`,
    hold: (event: string) =>
      own.database.execute(`
        CREATE TRIGGER hold AFTER ${event}
        BEGIN SELECT count(*) FROM documents a, documents b, documents c, documents d; END;
        PRAGMA wal_checkpoint`),
    letGo: () => own.database.execute('DROP TRIGGER hold'),
    isBeingWritten: () => {
      try {
        beside.execute('BEGIN IMMEDIATE; ROLLBACK')
        return false
      } catch {
        return true
      }
    },
  }
}

const largeSave = { document: { description: 'a'.repeat(2 ** 20) } }

test.each([
  ['a save', 'documents', largeSave, 1],
  ['an import', 'imports/openapi/commit', file(100), 100],
])(
  'a process that is killed in the middle of %s leaves nothing, and the next call works',
  async (_, end, body, created) => {
    const { latest } = watchProcesses()
    const team = await newTeam()
    const before = team.countDocuments()
    team.hold(`INSERT ON documents WHEN (SELECT count(*) FROM documents) = ${before + created}`)
    const answer = team.post(end, body)
    await expect.poll(team.isBeingWritten).toBe(true)
    latest().kill('SIGKILL')
    expect((await answer).status).toBe(413)
    expect([team.countDocuments(), team.events.mock.calls]).toEqual([before, []])

    team.letGo()
    expect((await team.post(end, body)).status).toBe(200)
    expect(team.countDocuments()).toBe(before + created)
    expect(team.events).toHaveBeenCalled()
  },
)

test('what a process has announced, but not stored when it is killed, is neither answered nor told', async () => {
  const { latest } = watchProcesses()
  const team = await newTeam()
  const before = team.dataVersion()
  team.hold('INSERT ON documents')
  const answer = team.post('documents', { document: { description: 'a'.repeat(2 ** 24) } })
  // So long a text is written to the disk before it is stored.
  await expect.poll(team.dataVersion).toBeGreaterThan(before + 1)
  const sending = { kind: 'EVENT', userIds: [1], name: 'team-workflow-updated', data: {} }
  const announced = { sendings: [sending], answer: { status: 200, headers: [] } }
  latest().emit('message', { kind: 'HANDS_OVER', ...announced })
  latest().kill('SIGKILL')
  expect((await answer).status).toBe(413)
  expect(team.events).not.toHaveBeenCalled()
})

test('a process that is killed between two calls fails neither', async () => {
  const { latest } = watchProcesses()
  const { post } = await newTeam()
  const before = await post('documents', largeSave)
  latest().kill('SIGKILL')
  expect([before.status, (await post('documents', largeSave)).status]).toEqual([200, 200])
})

test('what a process has stored before it is killed is answered and told to everybody', async () => {
  const { latest } = watchProcesses()
  const team = await newTeam()
  const answer = team.post('documents', largeSave)
  await expect.poll(latest).toBeDefined()
  const child = latest()
  const emit = child.emit.bind(child)
  child.emit = (name: string, ...values: unknown[]) => {
    // It says no more from then on.
    if (name === 'message' && Object(values[0]).kind === 'TURN_OVER') child.kill('SIGKILL')
    return name === 'message' && child.killed ? true : emit(name, ...values)
  }
  expect(await answer).toMatchObject({ status: 200, body: largeSave.document })
  expect(team.events).toHaveBeenCalledOnce()
})

test('publishing that is killed half-way is told as far as it came, and goes on the next time', async () => {
  const { latest } = watchProcesses()
  const team = await newTeam()
  const { sourceDocumentIds } = team
  team.hold(`UPDATE ON documents WHEN NEW.id = ${sourceDocumentIds.at(-1)}`)
  const publish = () => team.post('shared-documents/publish-latest', { sourceDocumentIds })
  const answer = publish()
  await expect.poll(team.countPublished).toBeGreaterThan(0)
  latest().kill('SIGKILL')
  expect((await answer).status).toBe(413)
  const done = team.countPublished()
  expect(team.events.mock.calls.map(([, name]) => name)).toContain('published-documents-updated')

  team.letGo()
  expect((await publish()).body.publishedCount).toBe(sourceDocumentIds.length - done)
})
