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
    'downloads/latest-desktop.json': '{"version":"1.2.3"}',
    'quorvane.db': 'secret',
  }
  for (const [name, text] of Object.entries(files)) {
    mkdirSync(join(folder, name, '..'), { recursive: true })
    writeFileSync(join(folder, name), text)
  }
  server = createTestServer({
    site: { bundle: join(folder, 'bundle'), downloads: join(folder, 'downloads') },
  })
})
afterAll(async () => {
  await server.close()
  rmSync(folder, { recursive: true })
})

test.each([
  ['/', 200, 'entry page'],
  ['/invite/abc', 200, 'entry page'],
  ['/desktop-auth/callback?desktopAuthRequestId=1', 200, 'entry page'],
  ['/assets/main-1a2b.js', 200, 'code'],
  ['/assets/main-old.js', 404, ''],
  ['/desktop-env.json', 404, ''],
  ['/%64esktop-env.json', 404, ''],
  ['//desktop-env.json', 200, 'entry page'],
  ['/downloads/latest-desktop.json', 200, '{"version":"1.2.3"}'],
  ['/downloads/missing.exe', 404, ''],
  ['/downloads/..%2fquorvane.db', 404, ''],
  ['/downloads/%2e%2e/quorvane.db', 200, 'entry page'],
  ['/api/unknown', 404, 'Not Found'],
])('%s answers %i', async (path, status, text) => {
  const answer = await server.request(`http://127.0.0.1${path}`)
  expect(answer.status).toBe(status)
  expect(await answer.text()).toContain(text)
})
