import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { gzipSync } from 'node:zlib'
import { afterEach, expect, test, vi } from 'vitest'
import { MOST_ON_THE_WAY } from '../base/turns.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'
import { runEndpointTest } from './run.ts'

const TEN_MB = 10 * 1024 * 1024
const closers: (() => unknown)[] = []

afterEach(() => {
  for (const close of closers.splice(0)) close()
})

async function listen(answer: RequestListener): Promise<string> {
  const api = createServer(answer)
  await new Promise<void>((resolve) => api.listen(0, '127.0.0.1', resolve))
  closers.push(
    () => new Promise((resolve) => api.close(resolve)),
    () => api.closeAllConnections(),
  )
  return `http://127.0.0.1:${(api.address() as AddressInfo).port}/`
}

/** A member who can run tests, on a server that may reach this computer or not. */
async function tester(privateAddresses: boolean) {
  const server: TestServer = createTestServer({
    outside: { contactAddress: null, privateAddresses },
  })
  closers.push(() => void server.close())
  const vera = await server.person('vera')
  const workspaceId = await server.team({ [vera.id]: 'VIEWER' })
  const run = (test: object) =>
    vera.post(`/api/workspaces/${workspaceId}/endpoint-tests/execute`, {
      method: 'GET',
      url: 'http://127.0.0.1/',
      headers: [],
      body: '',
      ...test,
    })
  /** The user takes nothing of a large answer until the returned function is called. */
  const stall = () => {
    let take = () => {}
    const over = new Promise<void>((resolve) => (take = resolve))
    const caller = { name: `user ${vera.id}`, atOnce: 1 }
    void server.services.turns.carry(caller, MOST_ON_THE_WAY + 1, {
      over,
      taken: () => 0,
      hangUp: () => {},
    })
    return take
  }
  return Object.assign(run, { stall })
}

test('a request arrives as the user wrote it, and any answer is a result', async () => {
  const url = await listen((request, answer) => {
    const { 'x-note': note, cookie, 'content-length': length } = request.headers
    answer.writeHead(401, { Location: '/elsewhere', 'Set-Cookie': ['a=1', 'b=2'] })
    request.setEncoding('utf8').on('data', (body) => answer.write(body))
    request.on('end', () => answer.end(JSON.stringify([request.method, note, cookie, length])))
  })
  const run = await tester(true)
  const headers = [
    { key: 'X-Note', value: 'one' },
    { key: 'x-note', value: 'two' },
  ]
  const { status, body: result } = await run({ method: 'DELETE', url, headers, body: '본문' })
  expect(status).toBe(200)
  expect(result).toMatchObject({ finalUrl: url, statusCode: 401, statusText: 'Unauthorized' })
  expect(result.body).toBe('본문["DELETE","one, two",null,"6"]')
  expect(result.durationMs).toBeGreaterThanOrEqual(1)
  const cookies = result.headers.filter(({ key }: { key: string }) => key === 'set-cookie')
  expect(cookies).toHaveLength(2)
  expect((await run({ url, body: 'unsent' })).body.body).toBe('["GET",null,null,null]')
})

test.each([
  ['지원하지 않는 요청 메서드입니다.', { method: 'TRACE' }],
  ['HTTP 또는 HTTPS 주소를 입력해 주세요.', { url: 'http://a:b@example.com/' }],
  ['HTTP 또는 HTTPS 주소를 입력해 주세요.', { url: 'file:///etc/passwd' }],
  ['요청 헤더가 올바르지 않습니다.', { headers: Array(101).fill({ key: 'a', value: '' }) }],
  ['요청 헤더 형식이 올바르지 않습니다.', { headers: [{ key: 'X', value: 'a\r\nb' }] }],
  ['Host 헤더는 앱에서 직접 설정할 수 없습니다.', { headers: [{ key: 'Host', value: 'a' }] }],
  ['요청 본문은 10MB 이하의 텍스트여야 합니다.', { body: 'a'.repeat(TEN_MB + 1) }],
])('a wrong request is refused: %s', async (message, test) => {
  const { status, body } = await (await tester(true))(test)
  expect([status, body.message]).toEqual([400, message])
})

test('nobody reaches the network of the server through it', async () => {
  let requests = 0
  const url = new URL(await listen((_, answer) => answer.end(String(requests++))))
  const run = await tester(false)
  for (const host of ['127.0.0.1', 'localhost', '2130706433', '[::ffff:127.0.0.1]']) {
    const { status, body } = await run({ url: `http://${host}:${url.port}/` })
    expect([status, body.message]).toEqual([400, '서버에서 접근할 수 없는 주소입니다.'])
  }
  expect(requests).toBe(0)
})

test('an answer is unpacked, and ends at 10 MB', async () => {
  const url = await listen((request, answer) => {
    if (request.url === '/empty') return answer.writeHead(302, { 'Content-Encoding': 'br' }).end()
    const size = TEN_MB + Number(request.url === '/more')
    answer.writeHead(200, { 'Content-Encoding': 'gzip' }).end(gzipSync(Buffer.alloc(size, 'a')))
  })
  const run = await tester(true)
  expect((await run({ url })).body.body).toHaveLength(TEN_MB)
  expect((await run({ url: `${url}empty` })).body).toMatchObject({ statusCode: 302, body: '' })
  const { status, body } = await run({ url: `${url}more` })
  expect([status, body.message]).toEqual([502, '응답 본문이 10MB 제한을 초과했습니다.'])
})

test('one person runs eight at once; silence ends them', async () => {
  const url = await listen(() => undefined)
  const run = (longestMs?: number) =>
    runEndpointTest(1, { method: 'GET', url, headers: [], body: '' }, true, longestMs)
  const running = Promise.allSettled(Array.from({ length: 8 }, () => run(200)))
  await expect(run()).rejects.toMatchObject({ status: 429 })
  for (const { status, reason } of (await running) as PromiseRejectedResult[]) {
    expect([status, reason.status]).toEqual(['rejected', 504])
  }
  closers.pop()?.()
  // Until then the system may still accept a connection, and break it.
  await closers.pop()?.()
  await expect(run()).rejects.toMatchObject({
    status: 502,
    message: expect.stringMatching(/^이 주소와 포트에서 .* \(connect ECONNREFUSED .*\)$/),
  })
})

test.each([
  ['text/html;charset=euc-kr', Buffer.from([0xc7, 0xd1, 0xb1, 0xdb]), '한글'],
  [
    'text/xml',
    Buffer.from('<?xml version="1.0" encoding="euc-kr"?><a>\xc7\xd1</a>', 'latin1'),
    '<?xml version="1.0" encoding="euc-kr"?><a>한</a>',
  ],
  ['application/json', Buffer.from('{"a":"한\\n😀"}'), '{"a":"한\\n😀"}'],
])('an answer of the type %s is readable, wherever it is cut', async (type, bytes, text) => {
  const url = await listen((_, answer) => {
    answer.writeHead(200, { 'Content-Type': type })
    for (const byte of bytes) answer.write(Buffer.of(byte))
    answer.end()
  })
  const run = await tester(true)
  expect((await run({ url })).body.body).toBe(text)
})

test('a result is written only when its user has taken the large ones before', async () => {
  const run = await tester(true)
  let take = () => {}
  const url = await listen((_, answer) => {
    take = run.stall()
    answer.end('late')
  })
  const done = vi.fn()
  const result = run({ url }).finally(done)
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(done).not.toHaveBeenCalled()
  take()
  expect((await result).body.body).toBe('late')
})
