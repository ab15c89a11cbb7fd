import { once } from 'node:events'
import { type AddressInfo, connect } from 'node:net'
import { setImmediate as nextRound } from 'node:timers/promises'
import { gunzipSync } from 'node:zlib'
import { serve } from '@hono/node-server'
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { hashPassword } from '../base/secrets.ts'
import { addExamples } from '../testing/examples.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
beforeAll(async () => {
  server = createTestServer()
  anna = await server.person('anna')
})
afterAll(() => server.close())

const MIB = 1024 * 1024

test.each<[string, string, string | undefined, number, string]>([
  ['malformed JSON', '/api/workspaces', '{"name":', 400, 'VALIDATION_FAILED'],
  ['a list in place of a record', '/api/workspaces', '[]', 400, 'VALIDATION_FAILED'],
  ['no body', '/api/workspaces', undefined, 400, 'VALIDATION_FAILED'],
  ['a wrong type', '/api/workspaces', '{"name":7,"scope":"TEAM"}', 400, 'VALIDATION_FAILED'],
  [
    'a query with a member that nobody reads',
    '/api/workspaces?color=red',
    '{"name":"팀","scope":"TEAM"}',
    400,
    'VALIDATION_FAILED',
  ],
  ['21 MiB', '/api/workspaces', ' '.repeat(21 * MIB), 413, 'TOO_LARGE'],
  ['an unknown id', '/api/workspaces/99/leave', undefined, 404, 'WORKSPACE_NOT_FOUND'],
  [
    'an id beyond all numbers',
    `/api/workspaces/${'9'.repeat(400)}/leave`,
    undefined,
    404,
    'WORKSPACE_NOT_FOUND',
  ],
  ['an id that is none', '/api/workspaces/-1/leave', undefined, 404, 'NOT_FOUND'],
])('%s is answered with a sentence', async (_, path, body, status, code) => {
  const answer = await server.request(path, {
    method: 'POST',
    headers: { cookie: anna.cookie },
    ...(body === undefined ? {} : { body }),
  })
  expect([answer.status, (await answer.json()).code]).toEqual([status, code])
})

test('many reads of one user do not keep another waiting for all of them', async () => {
  const ben = await server.person('ben')
  const answered: Person[] = []
  const callers = [...Array<Person>(20).fill(anna), ben]
  await Promise.all(
    callers.map(async (caller) => {
      expect((await caller.get('/api/workspaces')).status).toBe(200)
      answered.push(caller)
    }),
  )
  expect(answered.indexOf(ben)).toBeLessThan(3)
})

test('visitors who share an address do not wait for each other like the calls of one user', async () => {
  const answered: string[] = []
  const ask = async (name: string, { get }: Pick<Person, 'get'>) => {
    await get('/api/public-links/unknown')
    answered.push(name)
  }
  const calls = Array.from({ length: 8 }, () => [
    ask('anna', anna),
    ask('visitor', server.signedOut),
  ])
  await Promise.all(calls.flat())
  expect(answered.lastIndexOf('visitor')).toBeLessThan(10)
})

test('the many networks of one customer are no more callers than a single one', async () => {
  const answered: string[] = []
  const ask = async (address: string) => {
    await server.caller(undefined, address).get('/api/public-links/unknown')
    answered.push(address)
  }
  const networks = Array.from({ length: 30 }, (_, network) => `2001:db8:0:${network}::1`)
  await Promise.all([...networks, '203.0.113.1'].map(ask))
  expect(answered.indexOf('203.0.113.1')).toBeLessThan(10)
})

test('writes of one user that piled up behind a long one do not all come before another’s', async () => {
  const [cleo, dora] = [await server.person('cleo'), await server.person('dora')]
  void server.database.takeTurn(async () => {
    for (let round = 0; round < 50; round += 1) await nextRound()
  })
  const answered: Person[] = []
  await Promise.all(
    [...Array<Person>(20).fill(cleo), dora].map(async (caller) => {
      const { status } = await caller.post('/api/notifications/read', { notificationIds: [1] })
      expect(status).toBeLessThan(300)
      answered.push(caller)
    }),
  )
  expect(answered.indexOf(dora)).toBeLessThan(3)
})

test('what a user sends is read only when their call before is stored, whoever else sends', async () => {
  const eva = await server.person('eva')
  const read: string[] = []
  const send = (name: string, { cookie }: Person, ready = Promise.resolve()) => {
    const pull = async (body: ReadableStreamDefaultController) => {
      read.push(name)
      await ready
      body.enqueue(Buffer.from('{"notificationIds":[]}'))
      body.close()
    }
    const body = new ReadableStream({ pull }, { highWaterMark: 0 })
    const sent = { method: 'POST', headers: { cookie }, body, duplex: 'half' }
    return server.request('/api/notifications/read', sent as RequestInit)
  }
  let finish = () => {}
  const slow = send('slow', anna, new Promise<void>((resolve) => (finish = resolve)))
  const next = send('next', anna)
  await send('other', eva)
  expect(read).toEqual(['slow', 'other'])
  finish()
  expect([(await slow).ok, (await next).ok]).toEqual([true, true])
})

test('a full disk refuses writes and goes on answering reads', async () => {
  const pages = server.database.reader.count`SELECT page_count FROM pragma_page_count`
  server.database.execute(`PRAGMA max_page_count = ${pages}`)
  const settings = {
    xmlEnabled: true,
    brandingName: null,
    brandingLogoDataUrl: 'data:image/png,'.padEnd(300_000, 'x'),
    hideQuorvaneBranding: false,
    publicShareDomain: '',
  }
  const path = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}/settings`
  const refused = await server.expectFault('full', () => anna.put(path, settings))
  expect([refused.status, refused.body.code]).toEqual([500, 'SERVER_ERROR'])
  server.wait(25 * 60 * 60 * 1000)
  expect((await anna.get('/api/workspaces')).body).toMatchObject([{ xmlEnabled: false }])

  server.database.execute('PRAGMA max_page_count = 1000000')
  expect((await anna.put(path, settings)).status).toBe(200)
})

test('only the application’s own pages may write with a cookie', async () => {
  const from = (origin: string, method: string) =>
    server.request('/api/auth/logout', { method, headers: { origin, cookie: anna.cookie } })
  expect((await from('https://evil.example', 'POST')).status).toBe(403)
  expect((await anna.get('/api/auth/me')).status).toBe(200)

  const preflight = await from('http://localhost:5173', 'OPTIONS')
  expect(preflight.status).toBe(204)
  expect(preflight.headers.get('access-control-allow-origin')).toBe('http://localhost:5173')
  expect(preflight.headers.get('access-control-allow-headers')).toContain('X-Public-Link-Password')
  const foreign = await from('https://evil.example', 'OPTIONS')
  expect(foreign.headers.get('access-control-allow-origin')).toBeNull()
})

test('answers tell how long they took and are never kept', async () => {
  const { headers } = await anna.get('/api/auth/me')
  expect(headers.get('server-timing')).toMatch(/^app;dur=[\d.]+, sql;dur=[\d.]+;desc="queries=1"$/)
  expect(headers.get('cache-control')).toBe('no-store')
})

test('large answers travel packed for whoever can unpack them, small ones and events never', async () => {
  const workspaceId = await server.team({ [anna.id]: 'ADMIN' })
  const path = `/api/workspaces/${workspaceId}/categories`
  for (let count = 0; count < 80; count += 1) await anna.post(path, { name: `주문 ${count}` })
  const get = (address: string, encoding = 'gzip, deflate') =>
    server.request(address, { headers: { cookie: anna.cookie, 'accept-encoding': encoding } })

  const packed = await get(path)
  expect(Object.fromEntries(packed.headers)).toMatchObject({
    'content-encoding': 'gzip',
    'content-type': 'application/json',
    vary: 'Accept-Encoding, Origin',
  })
  const text = gunzipSync(await packed.arrayBuffer()).toString()
  expect(text).toBe(await (await get(path, 'gzip;q=0')).text())
  expect(await (await get('/api/auth/me')).json()).toMatchObject({ id: anna.id })

  const events = await get('/api/notifications/stream')
  expect(events.headers.get('content-type')).toContain('text/event-stream')
  expect(events.headers.get('content-encoding')).toBeNull()
  await events.body?.cancel()
})

/** The port of the same server, for what needs real connections. */
async function openPort(): Promise<number> {
  const http = serve({ fetch: server.fetch, hostname: '127.0.0.1', port: 0 })
  onTestFinished(() => void http.close())
  await once(http, 'listening')
  return (http.address() as AddressInfo).port
}

const requestOf = (path: string, header: string) =>
  `GET ${path} HTTP/1.1\r\nHost: a\r\n${header}\r\n\r\n`

test('calls wait for the answer before theirs on the same connection, and end when that breaks', async () => {
  const read = vi.spyOn(server.services.turns, 'read')
  onTestFinished(() => read.mockRestore())
  const socket = connect(await openPort(), '127.0.0.1')
  const warned = vi.fn()
  process.on('warning', warned)
  onTestFinished(() => void process.off('warning', warned))
  const paths = ['/api/notifications/stream', ...Array(12).fill('/api/workspaces')]
  socket.write(paths.map((path) => requestOf(path, `Cookie: ${anna.cookie}`)).join(''))
  await once(socket, 'data')
  expect(read).toHaveBeenCalledTimes(1)
  socket.destroy()
  await expect.poll(() => read.mock.results).toHaveLength(13)
  const answers = await Promise.all(read.mock.results.map(({ value }) => value))
  expect(answers.slice(1).map(({ status }) => status)).toEqual(Array(12).fill(204))
  expect(warned).not.toHaveBeenCalled()
})

test('a visitor who does not take a large answer holds up only their own calls, and can be hung up on', async () => {
  const workspaceId = await server.team({ [anna.id]: 'ADMIN' })
  const passwordHash = await hashPassword(anna.id.toString(), 'secret')
  const { token, publishedDocumentId } = await server.change((change) => {
    const examples = addExamples(change, workspaceId, anna.id)
    const { linkId, publishedDocumentId, versionId } = examples
    change.database
      .run`UPDATE public_links SET password_hash = ${passwordHash} WHERE id = ${linkId}`
    change.database.run`
      INSERT INTO public_link_documents (link_id, position, published_document_id)
      VALUES (${linkId}, 0, ${publishedDocumentId})`
    change.database.run`
      UPDATE document_versions
      SET content = json_set(content, '$.description', ${'a'.repeat(20 * MIB)})
      WHERE id = ${versionId}`
    return examples
  })
  const carry = vi.spyOn(server.services.turns, 'carry')
  onTestFinished(() => carry.mockRestore())
  const port = await openPort()
  const path = `/api/public-links/${token}/documents/${publishedDocumentId}`
  const askWithoutReading = (times: number) => {
    const socket = connect(port, '127.0.0.1')
    onTestFinished(() => void socket.destroy())
    socket.write(requestOf(path, 'X-Public-Link-Password: secret').repeat(times))
    return socket
  }
  const slow = askWithoutReading(1)
  await expect.poll(() => carry.mock.calls).toHaveLength(1)
  askWithoutReading(20)
  await expect.poll(() => carry.mock.calls).toHaveLength(2)
  const visits = Array.from({ length: 10 }, () =>
    fetch(`http://127.0.0.1:${port}/api/public-links/unknown`),
  )
  expect((await Promise.all(visits)).map(({ status }) => status)).toEqual(Array(10).fill(404))
  expect(carry).toHaveBeenCalledTimes(2)

  const [slowly, never] = carry.mock.calls.map(([, , departure]) => departure)
  const takenBefore = slowly?.taken() ?? 0
  slow.resume()
  await expect.poll(() => slowly?.taken()).toBeGreaterThan(takenBefore)
  never?.hangUp()
  await never?.over
})
