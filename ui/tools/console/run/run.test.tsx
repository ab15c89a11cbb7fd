import { afterEach, expect, test, vi } from 'vitest'
import type { EndpointTestRequest } from '../../../../contract/api/endpointTest.ts'
import { AI_ENDPOINT_TEST_CONTEXT_EVENT } from '../../../core/screens/endpointTestContext.ts'
import { stubBackend } from '../../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../../core/testing/stubDesktop.ts'
import { readAnswerBody } from '../answer/answerBody.ts'
import { aRequest, aRow } from '../testing.ts'
import { executeEndpointTestInBrowser } from './browserRun.ts'
import { isPrivateNetworkUrl } from './privateNetwork.ts'
import { runEndpointTest } from './run.ts'

const RESULT = { statusCode: 200, statusText: 'OK', durationMs: 1, headers: [], body: '' }
const LOCAL = { method: 'GET', url: 'http://localhost/', headers: [], body: '' }

afterEach(() => {
  stubDesktop(null)
  vi.unstubAllGlobals()
})

test('tells private hosts from the others', () => {
  const own = [
    'a.localhost',
    '[::1]',
    '0x7f.1',
    '172.31.255.255',
    '169.254.0.1',
    '[fd12::1]',
    '[febf::]',
  ]
  const others = ['fd12', '172.32.0.1', '0.0.0.0', '10.0.0.1.example.com', '[2001:db8::]', '[::2]']
  const hosts = [...own, ...others].filter((host) => isPrivateNetworkUrl(`http://${host}/`))
  expect(hosts).toEqual(own)
})

test('without a host, the page calls private addresses and the backend the others', async () => {
  const execute = 'POST /api/workspaces/7/endpoint-tests/execute'
  const { calls } = stubBackend({ [execute]: RESULT })
  await runEndpointTest(aRequest({ baseUrl: 'http://10.0.0.1/own' }), 7)
  await runEndpointTest(aRequest(), 7)
  expect(calls).toEqual(['GET /own', execute])
})

test.each([
  ['POST', 'XML', '<a/>'],
  ['POST', 'NONE', ''],
  ['GET', 'XML', ''],
] as const)('%s with the format %s sends the body %j', async (method, bodyFormat, body) => {
  const executeEndpointTest = vi.fn(async () => RESULT)
  stubDesktop({ executeEndpointTest })
  const headers = [
    aRow('Accept', 'a'),
    aRow(' X ', ' 1'),
    aRow('accept', 'b'),
    aRow('Y', '', false),
  ]
  await runEndpointTest(aRequest({ method, bodyFormat, body: '<a/>', headers }), 7)
  expect(executeEndpointTest).toHaveBeenCalledWith({
    method,
    url: 'https://shop.test',
    headers: [
      { key: 'accept', value: 'b' },
      { key: 'X', value: ' 1' },
    ],
    body,
  })
})

test('the assistant hears of a run, but of none of its secrets', async () => {
  const body = '{"token":"SECRET-4","received":["Cookie: SECRET-1"]}'
  stubDesktop({ executeEndpointTest: async () => ({ ...RESULT, body }) })
  const heard = new Promise<CustomEvent>((resolve) =>
    window.addEventListener(AI_ENDPOINT_TEST_CONTEXT_EVENT, resolve, { once: true }),
  )
  const request = aRequest({
    method: 'POST',
    headers: [aRow('Cookie', 'SECRET-1')],
    queryParams: [aRow('api_key', 'SECRET-2')],
    bodyFormat: 'JSON',
    body: '{"password":"SECRET-3"}',
    linkedDocumentId: 12,
  })
  await runEndpointTest(request, 7)
  const { detail } = await heard
  expect(detail).toMatchObject({ workspaceId: 7, documentId: 12, response: { statusCode: 200 } })
  expect(JSON.stringify(detail)).toMatch(/^(?!.*SECRET).*api_key.*password.*token/)
})

const silence = (_: string, { signal }: RequestInit) =>
  new Promise((_, reject) => signal?.addEventListener('abort', reject))

const refuse = () => Promise.reject(new TypeError('Failed to fetch'))

test.each([
  ['a silent server', {}, silence, '30초'],
  ['a refusal', {}, refuse, 'API 테스트는 대상'],
  ['a port that no page may use', { url: 'http://localhost:6000/' }, refuse, '다른 포트를 쓰게'],
  ['a large answer', {}, async () => new Response('a'.repeat(10 * 1024 * 1024 + 1)), '10MB 제한'],
  [
    'a header of its own',
    { headers: [{ key: 'Cookie', value: 'a' }] },
    silence,
    '헤더입니다: Cookie',
  ],
  ['a Korean header', { headers: [{ key: 'X-A', value: '한' }] }, silence, '헤더입니다: X-A'],
])('the page gives up on %s', async (what, values, answer, sentence) => {
  vi.stubGlobal('fetch', answer)
  const longestMs = what === 'a silent server' ? 1 : undefined
  const running = executeEndpointTestInBrowser({ ...LOCAL, ...values }, longestMs)
  await expect(running).rejects.toThrow(sentence)
})

test('the page reads an answer in its charset', async () => {
  const headers = { 'Content-Type': 'text/html; charset=EUC-KR' }
  vi.stubGlobal('fetch', async () => new Response(Uint8Array.of(0xc7, 0xd1), { headers }))
  expect((await executeEndpointTestInBrowser(LOCAL)).body).toBe('한')
})

test.each([
  [' [9007199254740993]', 'text/plain', '[\n  9007199254740993\n]'],
  ['12', 'Application/JSON', '12'],
  ['12', 'text/plain', null],
  ['{broken', 'application/json', null],
  [
    String.raw`"\uc8fc\ubb38\ud83d\ude00 \/ \\uc8fc\u0022\u200b\n"`,
    '',
    String.raw`"주문😀 / \\uc8fc\u0022\u200b\n"`,
  ],
])('the body %j of the type %s is indented as %j', (body, contentType, prettyJson) => {
  expect(readAnswerBody({ body, contentType }).prettyJson).toBe(prettyJson)
})

test('sends JSON fields as the form that the header names, with the border of its parts', async () => {
  const executeEndpointTest = vi.fn(async (_: EndpointTestRequest) => RESULT)
  stubDesktop({ executeEndpointTest })
  const headers = [aRow('content-type', 'multipart/form-data')]
  await runEndpointTest(
    aRequest({ method: 'POST', bodyFormat: 'JSON', body: '{"a": 1}', headers }),
    7,
  )
  const [sent] = executeEndpointTest.mock.lastCall ?? []
  const border = /boundary=(\S+)/.exec(sent?.headers[0]?.value ?? '')?.[1]
  expect(sent?.body).toContain(`--${border}\r\nContent-Disposition: form-data; name="a"\r\n\r\n1`)
})
