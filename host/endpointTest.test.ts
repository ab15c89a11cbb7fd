import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, expect, test, vi } from 'vitest'
import { createEndpointTester, validateEndpointRequest } from './endpointTest.ts'
import { setNativeLanguage } from './texts.ts'

const TEN_MB = 10 * 1024 * 1024
const REQUEST = { method: 'GET', url: 'http://127.0.0.1/', headers: [], body: '' }
const closers: (() => void)[] = []

afterEach(() => {
  for (const close of closers.splice(0)) close()
})

const header = (key: unknown, value: unknown) => ({ headers: [{ key, value }] })

test.each([
  ['a method in small letters', { method: 'get' }, '지원하지 않는 요청 메서드입니다.'],
  ['a password in the URL', { url: 'http://a:b@c/' }, 'HTTP 또는 HTTPS 주소를 입력해 주세요.'],
  ['101 headers', { headers: Array(101).fill({}) }, '요청 헤더가 올바르지 않습니다.'],
  ['a line break', header('X-Note', 'a\r\nb'), '요청 헤더 형식이 올바르지 않습니다.'],
  ['a Korean value', header('X-Note', '한글'), '요청 헤더 형식이 올바르지 않습니다.'],
  ['a control character', header('X-Note', '\u0001'), '요청 헤더 형식이 올바르지 않습니다.'],
  ['a blank in a name', header('X Note', ''), '요청 헤더 형식이 올바르지 않습니다.'],
  ['a long value', header('X', 'a'.repeat(16385)), '요청 헤더 형식이 올바르지 않습니다.'],
  [
    'a forbidden header',
    header('Content-LENGTH', '1'),
    'Content-LENGTH 헤더는 앱에서 직접 설정할 수 없습니다.',
  ],
  [
    'a long body',
    { body: `가${'a'.repeat(TEN_MB - 2)}` },
    '요청 본문은 10MB 이하의 텍스트여야 합니다.',
  ],
])('%s is refused', (_name, change, message) => {
  expect(() => validateEndpointRequest({ ...REQUEST, ...change })).toThrow(message)
})

test('the longest header value and body are accepted', () => {
  const longest = { ...header('X-Note', 'a'.repeat(16384)), body: 'a'.repeat(TEN_MB) }
  expect(() => validateEndpointRequest({ ...REQUEST, ...longest })).not.toThrow()
})

test('a request arrives as the user wrote it, and the answer comes back as it is', async () => {
  const url = await listen((request, answer) => {
    answer.writeHead(302, { Location: '/elsewhere', 'Set-Cookie': ['a=1', 'b=2'] })
    const { 'content-type': type, 'x-note': note, cookie } = request.headers
    request.setEncoding('utf8').on('data', (body) => answer.write(body))
    request.on('end', () => answer.end(JSON.stringify([request.method, type, note, cookie])))
  })
  const headers = [
    { key: 'X-Note', value: 'one' },
    { key: 'x-note', value: 'two' },
  ]
  const test = createEndpointTester().executeEndpointTest
  const answer = await test({ method: 'DELETE', url, headers, body: '본문' })
  expect(answer).toMatchObject({ finalUrl: url, statusCode: 302, statusText: 'Found' })
  expect(answer.body).toBe('본문["DELETE",null,"one, two",null]')
  expect(answer.durationMs).toBeGreaterThanOrEqual(1)
  const named = (name: string) => answer.headers.filter(({ key }) => key === name).length
  expect([named('location'), named('set-cookie')]).toEqual([1, 2])
  expect((await test({ ...REQUEST, url, body: 'unsent' })).body).toBe('["GET",null,null,null]')
})

test('an answer may have 10 MB and not one byte more', async () => {
  const url = await listen((request, answer) => {
    answer.end(Buffer.alloc(TEN_MB + Number(request.url === '/more')))
  })
  const { executeEndpointTest } = createEndpointTester()
  expect((await executeEndpointTest({ ...REQUEST, url })).body).toHaveLength(TEN_MB)
  await expect(executeEndpointTest({ ...REQUEST, url: `${url}more` })).rejects.toThrow(
    '응답 본문이 10MB 제한을 초과했습니다.',
  )
})

test('eight tests run at once, and all end when the application quits', async () => {
  const url = await listen(() => {})
  const tester = createEndpointTester()
  const running = Array.from({ length: 8 }, () => tester.executeEndpointTest({ ...REQUEST, url }))
  const ended = Promise.allSettled(running)
  await expect(tester.executeEndpointTest({ ...REQUEST, url })).rejects.toThrow(
    '실행 중인 요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.',
  )
  tester.abortAll()
  for (const result of await ended) {
    expect(result).toMatchObject({ reason: { message: 'API 요청 시간이 30초를 초과했습니다.' } })
  }
})

test('the 30 seconds cover the body, and a refused connection names its reason', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  closers.push(() => vi.useRealTimers())
  let begin = () => {}
  const hasBegun = new Promise<void>((resolve) => {
    begin = resolve
  })
  const url = await listen((_request, answer) => answer.write('begins', begin))
  const { executeEndpointTest } = createEndpointTester()
  const ended = expect(executeEndpointTest({ ...REQUEST, url })).rejects.toThrow(
    'API 요청 시간이 30초를 초과했습니다.',
  )
  await hasBegun
  vi.advanceTimersByTime(30_000)
  await ended
  // Not the same server: after an abort the client connects again, and that would be reset.
  const closed = await listen(() => {})
  closers.pop()?.()
  await expect(executeEndpointTest({ ...REQUEST, url: closed })).rejects.toThrow('ECONNREFUSED')
})

test('a server that speaks no TLS is explained in the language of the user', async () => {
  const url = (await listen(() => {})).replace('http:', 'https:')
  const { executeEndpointTest } = createEndpointTester()
  closers.push(() => setNativeLanguage('ko'))
  for (const [language, sentence] of [
    ['ko', /^http:\/\/와 .* 주세요\. \(wrong version number\)$/i],
    ['en', /^Change the address to http:\/\/ .*\. \(wrong version number\)$/i],
  ] as const) {
    setNativeLanguage(language)
    await expect(executeEndpointTest({ ...REQUEST, url })).rejects.toThrow(sentence)
  }
})

test('a port that the client refuses is explained without its own words', async () => {
  const { executeEndpointTest } = createEndpointTester()
  const test = executeEndpointTest({ ...REQUEST, url: 'http://127.0.0.1:6000/' })
  await expect(test).rejects.toThrow(/^보안을 위해 .* 주세요\.$/)
})

async function listen(listener: RequestListener): Promise<string> {
  const server = createServer(listener)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  closers.push(() => {
    server.closeAllConnections()
    server.close()
  })
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
}

const EUC_KR = Buffer.from([0xc7, 0xd1, 0xb1, 0xdb])
const UTF_8 = Buffer.from('한글')

test.each([
  ['text/plain; charset="EUC-KR"', '', EUC_KR],
  ['text/plain; charset=unheard-of', '', UTF_8],
  ['text/plain; charset=MS949', '', EUC_KR],
  ['application/json', '', EUC_KR],
  ['text/xml', "<?xml version='1.0' encoding='euc-kr'?>", EUC_KR],
  ['text/xml; charset=utf-8', '<?xml version="1.0" encoding="euc-kr"?>', UTF_8],
  ['text/xml', '<?xml version="1.0" encoding="utf-16"?>', UTF_8],
])('an answer of the type %s that begins with "%s" is readable', async (type, head, bytes) => {
  const url = await listen((_, answer) => {
    const names = { 'X-Name': bytes.toString('latin1'), 'X-German': 'Größe' }
    answer.writeHead(200, { 'Content-Type': type, ...names })
    answer.end(Buffer.concat([Buffer.from(head), bytes]))
  })
  const { headers, body } = await createEndpointTester().executeEndpointTest({ ...REQUEST, url })
  expect(body).toBe(`${head}한글`)
  expect(headers).toContainEqual({ key: 'x-name', value: '한글' })
  expect(headers).toContainEqual({ key: 'x-german', value: 'Größe' })
})
