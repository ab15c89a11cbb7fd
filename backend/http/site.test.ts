import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

const folder = mkdtempSync(join(tmpdir(), 'quorvane-site-'))
let server: TestServer

beforeAll(() => {
  const files = {
    'bundle/index.html': 'entry page',
    'bundle/desktop-env.json': '{}',
    'bundle/assets/main-1a2b.js': 'code',
    'bundle/theme.js': 'theme',
    'pages/index.html': 'home page',
    'pages/security/index.html': 'security page',
    'pages/blog/404.html': 'no such post',
    'pages/public/index.html': '<head></head>link page',
    'pages/public/open.html': '<head></head>reading page',
    'downloads/latest-desktop.json': JSON.stringify({
      latestVersion: '1.2.3',
      artifacts: {
        macArm64: { url: 'https://elsewhere.example/downloads/Quorvane-1.2.3-arm64.dmg?a=1' },
        macX64: { url: 'https://quorvane.example/downloads/Quorvane-1.2.3-x64.dmg' },
        windowsX64: { url: 'https://quorvane.example/other/Quorvane-Setup-1.2.3-x64.exe' },
      },
    }),
    'downloads/Quorvane-1.2.3-arm64.dmg': 'installer',
    'downloads/Quorvane-Setup-1.2.3-x64.exe': 'installer',
    'quorvane.db': 'secret',
  }
  for (const [name, text] of Object.entries(files)) {
    mkdirSync(join(folder, name, '..'), { recursive: true })
    writeFileSync(join(folder, name), text)
  }
  server = createTestServer({
    site: {
      pages: join(folder, 'pages'),
      bundle: join(folder, 'bundle'),
      downloads: join(folder, 'downloads'),
    },
  })
})
afterAll(async () => {
  await server.close()
  rmSync(folder, { recursive: true })
})

test.each([
  ['/', 200, 'home page'],
  ['/security', 200, 'security page'],
  ['/security/', 200, 'security page'],
  ['/security/INDEX.HTML', 200, 'security page'],
  ['/security/extra', 404, 'entry page'],
  ['/demo/index.html', 200, 'entry page'],
  ['/demo/extra', 404, 'entry page'],
  ['/en/', 200, 'entry page'],
  ['/tools/developer-tools', 200, 'entry page'],
  // Cut by a mail program.
  ['/public/orders', 200, 'link page'],
  ['/blog/unknown/', 404, 'no such post'],
  ['/examples/orders-openapi.json', 404, ''],
  // The manifest names a file that is not there, and one in another folder.
  ['/downloads/Quorvane-latest-x64.dmg', 404, ''],
  ['/downloads/Quorvane-Setup-latest.exe', 404, ''],
  ['/invite/abc', 200, 'entry page'],
  ['/desktop-auth/callback?desktopAuthRequestId=1', 200, 'entry page'],
  ['/assets/main-1a2b.js', 200, 'code'],
  ['/assets/main-old.js', 404, ''],
  ['/desktop-env.json', 404, ''],
  ['/%64esktop-env.json', 404, ''],
  ['//desktop-env.json', 404, ''],
  ['/downloads/latest-desktop.json', 200, '"1.2.3"'],
  ['/downloads/missing.exe', 404, ''],
  ['/downloads/..%2fquorvane.db', 404, ''],
  ['/downloads/%2e%2e/quorvane.db', 404, ''],
  ['/api/unknown', 404, 'Not Found'],
])('%s answers %i', async (path, status, text) => {
  const answer = await server.request(`http://127.0.0.1${path}`)
  expect(answer.status).toBe(status)
  expect(await answer.text()).toContain(text)
})

test('only a link that opens at once names its first answers in its page', async () => {
  const anna = await server.person('anna')
  const workspace = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}`
  const { id } = (await anna.post(`${workspace}/documents`, { document: { title: 'Orders' } })).body
  const [{ id: versionId }] = (await anna.get(`/api/documents/${id}/versions`)).body
  const published = (await anna.post(`/api/documents/${id}/versions/${versionId}/publish`)).body
  const create = async (password: string | null) =>
    (
      await anna.post(`${workspace}/public-links`, {
        targetType: 'DOCUMENT',
        publishedDocumentIds: [published.id],
        label: 'Orders',
        password,
        expiresAt: null,
      })
    ).body
  const pageOf = async (token: string) =>
    (await server.request(`http://127.0.0.1/public/orders/${token}`)).text()

  const open = await create(null)
  const page = await pageOf(open.token)
  expect(page).toContain('reading page')
  expect(page).toContain(`href="/api/public-links/${open.token}"`)
  expect(page).toContain(`href="/api/public-links/${open.token}/documents"`)
  expect(await pageOf((await create('secret')).token)).toBe('<head></head>link page')
  await anna.delete(`${workspace}/public-links/${open.id}`)
  expect(await pageOf(open.token)).toBe('<head></head>link page')
})

test.each([
  ['/downloads/Quorvane-latest-arm64.dmg', 'Location', '/downloads/Quorvane-1.2.3-arm64.dmg'],
  ['/downloads/desktop-latest.html', 'Location', '/#download'],
  ['/downloads/latest-desktop.json', 'Access-Control-Allow-Origin', '*'],
  ['/public/orders/token', 'X-Robots-Tag', 'noindex'],
  ['/invite/abc', 'X-Robots-Tag', 'noindex'],
  ['/security', 'X-Robots-Tag', null],
  ['/security', 'Cache-Control', 'no-cache'],
  ['/security', 'X-Content-Type-Options', 'nosniff'],
  [
    '/security',
    'Content-Security-Policy',
    expect.stringMatching(/script-src 'self';.*; frame-ancestors 'none'$/),
  ],
  ['/invite/abc', 'Content-Security-Policy', expect.stringContaining("script-src 'self'")],
  ['/api/unknown', 'X-Content-Type-Options', 'nosniff'],
  ['/assets/main-1a2b.js', 'X-Content-Type-Options', 'nosniff'],
  ['/assets/main-1a2b.js', 'Cache-Control', 'max-age=31536000, immutable'],
  ['/theme.js', 'Cache-Control', expect.stringContaining('stale-while-revalidate')],
])('%s has the header %s: %s', async (path, name, value) => {
  const answer = await server.request(`http://127.0.0.1${path}`)
  expect(answer.headers.get(name)).toEqual(value)
})
