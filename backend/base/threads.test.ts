import { EventEmitter } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import type { Worker } from 'node:worker_threads'
import { gunzipSync } from 'node:zlib'
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { endpointTestFailure } from '../endpointTests/failures.ts'
import { routes } from '../routes.ts'
import { buildBackend } from '../testing/process.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { anyone, type Entry, member } from './access.ts'
import { answerCall } from './answer.ts'
import { CallBody } from './body.ts'
import { createNativeCalls } from './nativeCalls.ts'
import { type Incoming, type Route, route } from './route.ts'
import { type SentCall, Thread, type ThreadLimits } from './thread.ts'
import { Threads } from './threads.ts'

const folder = mkdtempSync(join(tmpdir(), 'quorvane-threads-'))
const database = join(folder, 'test.db')
let built: Awaited<ReturnType<typeof buildBackend>>
let server: TestServer
let anna: Awaited<ReturnType<TestServer['person']>>
let workspaceId: number

beforeAll(async () => {
  built = await buildBackend()
  server = createTestServer({ database, threadFile: built.threadFile })
  // The threads have a real clock.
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
  content: `openapi: 3.0.0\npaths: { /a: { get: {} } }\nx-notes: [${'a,'.repeat(200_000)}]`,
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
  connection: '',
  gone: waiting,
  answered: () => ({ over: Promise.resolve(), hurry: () => {} }),
  usage: { queries: 0, milliseconds: 0 },
})

test.each<[string, Partial<ThreadLimits>, object, Incoming['gone'], number]>([
  ['takes too long', { milliseconds: 1 }, file(5000), waiting, 413],
  ['needs too much memory', { megabytes: 32 }, heavyFile, waiting, 413],
  ['has the memory that it needs', { milliseconds: 100_000 }, heavyFile, waiting, 200],
  ['is allowed less memory than a thread needs', { megabytes: 1 }, file(1), waiting, 200],
  ['nobody waits for', {}, file(5000), () => AbortSignal.timeout(1), 413],
  ['was given up before its turn came', {}, file(1), () => AbortSignal.abort(), 204],
])('a call that %s ends at most its own thread', async (_, limits, body, gone, status) => {
  const threads = new Threads(built.threadFile, database, server.services, limits)
  const [preview] = routes.filter(({ path }) => path.endsWith('imports/openapi/preview'))
  if (!preview) throw new Error('No such route')
  const response = await answerCall(threads.take(preview), {
    ...incoming(anna.cookie, workspaceId, body),
    gone,
  })
  expect(response.status).toBe(status)
  await threads.close()
})

test('a stranger is refused before his body is read', async () => {
  const response = await server.request(`/api/workspaces/${workspaceId}/imports/openapi/preview`, {
    method: 'POST',
    body: new ReadableStream({ pull: (body) => body.error(new Error('It was read.')) }),
    duplex: 'half',
  } as RequestInit)
  expect(response.status).toBe(401)
})

test('a large save is answered by another thread, a small one and an API test by this one', async () => {
  const inThread = vi.spyOn(Thread.prototype, 'answer')
  const bodyInThread = vi.spyOn(Thread.prototype, 'readBody')
  onTestFinished(() => {
    inThread.mockRestore()
    bodyInThread.mockRestore()
  })
  const path = `/api/workspaces/${workspaceId}`
  const long = 'a'.repeat(2 ** 20)
  await anna.post(`${path}/documents`, { document: { description: 'short' } })
  const apiTest = { method: 'POST', url: 'http://127.0.0.1/', headers: [], body: long }
  const refused = await anna.post(`${path}/endpoint-tests/execute`, apiTest)
  expect([refused.body.message, inThread.mock.calls]).toEqual([
    endpointTestFailure('PRIVATE_ADDRESS').message,
    [],
  ])
  const wrong = await anna.post(`${path}/endpoint-tests/execute`, { ...apiTest, method: 'TRACE' })
  expect(wrong.body.message).toBe(endpointTestFailure('METHOD').message)
  expect(bodyInThread).toHaveBeenCalledTimes(2)

  const { body } = await anna.post(`${path}/documents`, { document: { description: long } })
  expect(inThread).toHaveBeenCalledOnce()
  expect((await anna.get(`/api/documents/${body.id}`)).body.description).toBe(long)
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

test('a large answer comes packed from its thread, so that this one only hands it on', async () => {
  const inThread = vi.spyOn(Thread.prototype, 'answer')
  onTestFinished(() => inThread.mockRestore())
  const answer = await server.request(`/api/workspaces/${workspaceId}/imports/openapi/preview`, {
    method: 'POST',
    headers: { cookie: anna.cookie, 'accept-encoding': 'gzip' },
    body: JSON.stringify(file(100)),
  })
  const fromThread: Response = await inThread.mock.results[0]?.value
  expect(fromThread.headers.get('content-encoding')).toBe('gzip')
  expect(gunzipSync(await answer.arrayBuffer()).toString()).toContain('"/99"')
})

/** Threads whose calls, named by their address, run until the test ends them. */
function heldThreads() {
  const running = new Map<string, () => void>()
  const inThread = vi.spyOn(Thread.prototype, 'answer').mockImplementation(async ({ address }) => {
    await new Promise<void>((end) => running.set(address, end))
    running.delete(address)
    return new Response()
  })
  const threads = new Threads(built.threadFile, database, server.services)
  onTestFinished(() => {
    inThread.mockRestore()
    return threads.close()
  })
  const runningAfter = async (ended = '') => {
    running.get(ended)?.()
    await nextTurn()
    return [...running.keys()].sort()
  }
  return { threads, running, runningAfter }
}

test('each user has one import, one long read and one long write; imports leave a thread free', async () => {
  const [ben, carl] = [await server.person('ben'), await server.person('carl')]
  const id = await server.team({ [anna.id]: 'ADMIN', [ben.id]: 'ADMIN', [carl.id]: 'ADMIN' })
  const { threads, running, runningAfter } = heldThreads()
  const ask = (name: string, { cookie }: typeof anna, method: string, long: Route['long']) =>
    threads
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

test('visitors prove themselves before a thread answers them, and leave one free for members', async () => {
  const { threads, running, runningAfter } = heldThreads()
  const prove = async ({ request }: Entry) => {
    if (request.address === 'stranger') throw new Error('refused')
  }
  const page = threads.take(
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

test('a call that has begun to store is not broken off between its portions', async () => {
  const worker = Object.assign(new EventEmitter(), { postMessage: vi.fn(), terminate: vi.fn() })
  const limits = { milliseconds: 60_000, megabytes: 1, idleMilliseconds: 60_000 }
  const thread = new Thread(
    worker as unknown as Worker,
    createNativeCalls(),
    server.services,
    limits,
  )
  const caller = new AbortController()
  const usage = { queries: 0, milliseconds: 0 }
  const answer = thread.answer({ body: [] } as unknown as SentCall, usage, caller.signal)
  worker.emit('message', { kind: 'WANTS_TURN' })
  await nextTurn()
  worker.emit('message', { kind: 'TURN_OVER' })
  await server.database.takeTurn(() => caller.abort())
  worker.emit('message', {
    kind: 'ANSWER',
    status: 204,
    headers: [],
    body: new Uint8Array(),
    usage,
  })
  await answer
  expect(worker.terminate).not.toHaveBeenCalled()
})

test('a thread that ends while it writes lets the others write', async () => {
  const worker = Object.assign(new EventEmitter(), { postMessage: vi.fn() })
  new Thread(worker as unknown as Worker, createNativeCalls(), server.services, {
    milliseconds: 1,
    megabytes: 1,
    idleMilliseconds: 1,
  })
  worker.emit('message', { kind: 'WANTS_TURN' })
  await expect.poll(() => worker.postMessage).toHaveBeenCalled()
  const next = server.database.write(() => 'written')
  expect(await Promise.race([next, 'waiting'])).toBe('waiting')
  worker.emit('exit')
  expect(await next).toBe('written')
})
