import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createBundleServer, resolveBundleFile } from './bundle.ts'

const ORIGIN = 'https://quorvane.example'
let root: string

beforeAll(() => {
  root = mkdtempSync(join(tmpdir(), 'quorvane-bundle-'))
  mkdirSync(join(root, 'assets'))
  writeFileSync(join(root, 'index.html'), '<h1>Quorvane</h1>')
  writeFileSync(join(root, 'desktop-env.json'), '{}')
  writeFileSync(join(root, '.env'), 'secret')
  writeFileSync(join(root, 'assets/app.js'), 'run()')
})

afterAll(() => rmSync(root, { recursive: true }))

test.each([
  ['a page', 'GET /demo', 'text/html', '200 page'],
  ['the root without an Accept header', 'GET /', '', '200 page'],
  ['a page without its body', 'HEAD /demo', 'text/html', '200 page without body'],
  ['a file', 'GET /assets/app.js', '*/*', '200 text/javascript; charset=utf-8'],
  ['a missing asset', 'GET /assets/old.js', '*/*', '404'],
  ['the configuration', 'GET /desktop-env.json', '*/*', '404'],
  ['the configuration in capitals', 'GET /Desktop-Env.JSON', '*/*', '404'],
  ['a hidden file', 'GET /.env', '*/*', 'network with cookies'],
  ['a page path asked for as data', 'GET /demo', '*/*', 'network with cookies'],
  [
    'a name longer than file systems allow',
    `GET /${'a'.repeat(300)}`,
    '*/*',
    'network with cookies',
  ],
  ['a read of the API', 'GET /api/auth/me', 'text/html', 'relay'],
  ['a write to the API', 'POST /api/auth/logout', '*/*', 'network with cookies'],
  ['a write to a page', 'POST /demo', 'text/html', 'network with cookies'],
])('%s', async (_name, target, accept, expected) => {
  expect(await serve(target, accept)).toBe(expected)
})

test('another origin is asked as it is, and another API origin with cookies', async () => {
  const elsewhere = 'https://cdn.example'
  expect(await serve('GET /', 'text/html', { requested: elsewhere })).toBe('network')
  const api = { requested: elsewhere, apiOrigin: elsewhere }
  expect(await serve('GET /api/auth/me', '*/*', api)).toBe('relay')
  expect(await serve('GET /downloads/a', '*/*', api)).toBe('network with cookies')
})

test('a cancelled read answers 499, and any other failure fails the request', async () => {
  const failWith = (error: Error) =>
    createBundleServer({
      root,
      appOrigin: ORIGIN,
      apiOrigin: ORIGIN,
      read: () => Promise.reject(error),
      pass: () => Promise.reject(error),
    })(new Request(`${ORIGIN}/api/auth/me`))
  expect((await failWith(new DOMException('Read cancelled', 'AbortError'))).status).toBe(499)
  await expect(failWith(new Error('Unregistered API read'))).rejects.toThrow('Unregistered')
})

test.each([
  '/%2e%2e/%2e%2e/etc/passwd',
  '/..%2fsecret',
  '/assets/..%5c..%5csecret',
  '/assets/%00',
  '/assets/%zz',
  '/assets/.git/config',
  '/',
])('%s names no file of the bundle', (path) => {
  expect(resolveBundleFile(root, path)).toBeNull()
})

test('a page keeps what carries a hash in its name, and nothing else', async () => {
  const serveBundle = createServer()
  const cacheControl = async (path: string, accept: string) => {
    const answer = await serveBundle(new Request(`${ORIGIN}${path}`, { headers: { accept } }))
    return answer.headers.get('cache-control')
  }
  expect(await cacheControl('/assets/app.js', '*/*')).toContain('immutable')
  expect(await cacheControl('/assets/app.js', 'text/html')).toBeNull()
  expect(await cacheControl('/', 'text/html')).toBeNull()
})

async function serve(
  target: string,
  accept: string,
  { requested = ORIGIN, apiOrigin = ORIGIN } = {},
): Promise<string> {
  const [method = '', path = ''] = target.split(' ')
  const headers = accept ? { accept } : undefined
  const request = new Request(`${requested}${path}`, { method, headers })
  const answer = await createServer(apiOrigin)(request)
  const body = await answer.text()
  if (!answer.headers.has('x-content-type-options')) {
    return answer.status === 404 ? '404' : body
  }
  const isPage = answer.headers.get('content-security-policy')?.startsWith("default-src 'self'; ")
  const kind = isPage ? 'page' : answer.headers.get('content-type')
  return `${answer.status} ${kind}${body ? '' : ' without body'}`
}

function createServer(apiOrigin = ORIGIN) {
  return createBundleServer({
    root,
    appOrigin: ORIGIN,
    apiOrigin,
    read: async () => new Response('relay'),
    pass: async (_request, { credentials }) =>
      new Response(credentials === 'include' ? 'network with cookies' : 'network'),
  })
}
