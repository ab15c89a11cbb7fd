import { EventEmitter } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import type { Worker } from 'node:worker_threads'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { routes } from '../routes.ts'
import { buildBackend } from '../testing/process.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { answerCall } from './answer.ts'
import { CallBody } from './body.ts'
import { Thread, type ThreadLimits } from './thread.ts'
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
const waiting = new AbortController().signal

test.each<[string, Partial<ThreadLimits>, object, AbortSignal, number]>([
  ['takes too long', { milliseconds: 1 }, file(5000), waiting, 413],
  ['needs too much memory', { megabytes: 32 }, heavyFile, waiting, 413],
  ['has the memory that it needs', {}, heavyFile, waiting, 200],
  ['is allowed less memory than a thread needs', { megabytes: 1 }, file(1), waiting, 200],
  ['nobody waits for', {}, file(5000), AbortSignal.timeout(1), 413],
])('a call that %s ends at most its own thread', async (_, limits, body, gone, status) => {
  const threads = new Threads(built.threadFile, database, server.services, limits)
  const [preview] = routes.filter(({ path }) => path.endsWith('imports/openapi/preview'))
  if (!preview) throw new Error('No such route')
  const response = await answerCall(threads.take(preview), {
    services: server.services,
    headers: new Headers({ cookie: anna.cookie }),
    url: new URL('http://127.0.0.1/'),
    parameters: { workspaceId: String(workspaceId) },
    body: new CallBody([Buffer.from(JSON.stringify(body))]),
    address: '',
    gone: () => gone,
    usage: { queries: 0, milliseconds: 0 },
  })
  expect(response.status).toBe(status)
  await threads.close()
})

test('a thread that ends while it writes lets the others write', async () => {
  const worker = Object.assign(new EventEmitter(), { postMessage: vi.fn() })
  new Thread(worker as unknown as Worker, server.services, {
    milliseconds: 1,
    megabytes: 1,
    idleMilliseconds: 1,
  })
  worker.emit('message', { kind: 'WANTS_TURN' })
  await vi.waitFor(() => expect(worker.postMessage).toHaveBeenCalled())
  const next = server.database.write(() => 'written')
  expect(await Promise.race([next, 'waiting'])).toBe('waiting')
  worker.emit('exit')
  expect(await next).toBe('written')
})
