import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { brotliCompressSync, deflateRawSync, deflateSync, gzipSync } from 'node:zlib'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { download } from './download.ts'

const PACKED = {
  gzip: ['gzip', gzipSync],
  deflate: ['deflate', deflateSync],
  raw: ['deflate', deflateRawSync],
  br: ['br', brotliCompressSync],
} as const

let server: Server
let origin: string
let requests: string[] = []

beforeAll(async () => {
  server = createServer((request, response) => {
    requests.push(request.url ?? '')
    const [, path, count = '0'] = /^\/([a-z]+)(\d*)/.exec(request.url ?? '') ?? []
    if (path === 'redirect') {
      const next = Number(count) > 1 ? `/redirect${Number(count) - 1}` : '/text'
      response.writeHead(302, { location: next }).end()
    } else if (path === 'file') response.writeHead(302, { location: 'file:///etc/passwd' }).end()
    else if (path === 'large') response.end(Buffer.alloc(11 * 1024 * 1024, 'a'))
    else if (path && path in PACKED) {
      const [encoding, pack] = PACKED[path as keyof typeof PACKED]
      const bytes = Buffer.alloc(Number(count) * 1024 * 1024, 'a')
      const packed = pack(bytes)
      const end = request.url?.endsWith('/half') ? packed.length / 2 : undefined
      response.writeHead(200, { 'content-encoding': encoding }).end(packed.subarray(0, end))
    } else if (path === 'korean') response.end(Buffer.from('bbf3c1a1', 'hex'))
    else if (path === 'missing') response.writeHead(404).end('not here')
    else response.end(`cookie: ${request.headers.cookie}`)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})
afterAll(() => server.close())

test.each(['/text', '/redirect3'])('%s is fetched without cookies', async (path) => {
  const file = { text: 'cookie: undefined', address: `${origin}/text` }
  expect(await download(origin + path, true)).toEqual(file)
})

test.each(Object.keys(PACKED))('an answer packed with %s is read up to 10 MB', async (name) => {
  expect((await download(`${origin}/${name}1`, true)).text).toBe('a'.repeat(1024 * 1024))
  // What is left of a file could pass for a shorter one.
  for (const end of ['11', '1/half']) {
    const refused = download(`${origin}/${name}${end}`, true)
    await expect(refused).rejects.toMatchObject({ code: 'IMPORT_URL_FAILED' })
  }
})

test('a file in the older Korean encoding is read as one', async () => {
  expect((await download(`${origin}/korean`, true)).text).toBe('상점')
})

test.each(['/redirect4', '/file', '/large', '/missing'])('%s is refused', async (path) => {
  await expect(download(origin + path, true)).rejects.toMatchObject({ code: 'IMPORT_URL_FAILED' })
})

test.each(['/text', 'ftp://example.com/a', 'no address'])(
  '%s: nothing is asked of the own network or in another way',
  async (address) => {
    requests = []
    const url = address.startsWith('/') ? origin + address : address
    await expect(download(url, false)).rejects.toMatchObject({ code: 'IMPORT_URL_FAILED' })
    expect(requests).toEqual([])
  },
)
