/*
 * Checks how the server bounds request bodies: by bytes for each route other than GET, then by
 * nesting, list rows and text length, and by the time a body may stall. All tests share one
 * server, so each takes a fresh admin and team from newAdmin, whose send fills example ids into a
 * route's path. Limits are tried from both sides, one step beyond and exactly at the limit.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { EMPTY_API, numbered } from './content/content.ts'
import { toStored } from './content/stored.ts'
import { addSavedDocument } from './documents/rules.ts'
import { routes } from './routes.ts'
import { addExamples, examplePath } from './testing/examples.ts'
import { createTestServer, type TestServer } from './testing/server.ts'

const MIB = 1024 * 1024
const TOO_LARGE = {
  code: 'TOO_LARGE',
  message: '보낸 내용이 너무 큽니다. 내용을 줄여 다시 시도해 주세요.',
}

let server: TestServer
beforeAll(() => {
  server = createTestServer()
})
afterAll(() => server.close())

let people = 0

/** A person and a team for one test alone, since a call may end either. */
async function newAdmin() {
  const admin = await server.person(`admin${people++}`)
  const workspaceId = await server.team({ [admin.id]: 'ADMIN' })
  const examples = await server.change((change) => addExamples(change, workspaceId, admin.id))
  const send = async (method: string, path: string, body: BodyInit) => {
    // The Fetch standard demands duplex for a body that is a stream, as two tests below send.
    const sent = { method, headers: { cookie: admin.cookie }, body, duplex: 'half' }
    const response = await server.request(examplePath(path, examples), sent)
    return { status: response.status, body: await response.json().catch(() => null) }
  }
  return { ...admin, ...examples, send }
}

/**
 * Tested against method and path together; one match raises the limit from 1 MiB to 20 MiB. 'PUT
 * /api/drafts/:draftId' matches the second pattern, while a PUT to the settings of a workspace
 * matches none.
 */
const LARGE = [
  /^POST .*\/documents$/,
  /^PUT \/api\/(documents|drafts|category-drafts)\/:\w+$/,
  /\/guide$/,
  /\/imports\//,
  /\/ai-(preview|apply)$/,
  /\/endpoint-tests\//,
]
/**
 * An empty object followed by blanks: cut anywhere after the second byte it is still valid JSON,
 * so only its size can be refused.
 */
const blanks = Buffer.alloc(20 * MIB + 1, ' ').fill('{}', 0, 2)
/**
 * Ten million numbers in 20,000,009 bytes, just below 20 MiB, so on the large routes the byte
 * limit alone would let them pass. The same holds for the nine million levels below, in 18,000,000
 * bytes.
 */
const zeros = Buffer.from(`{"ids":[${'0,'.repeat(9_999_999)}0]}`)
const levels = Buffer.from('['.repeat(9_000_000) + ']'.repeat(9_000_000))

test.each(
  routes
    .filter(({ method }) => method !== 'GET')
    .map((route) => [`${route.method} ${route.path}`, route] as const),
)('%s takes a body up to its limit and nothing beyond', async (name, { method, path, least }) => {
  const usual = LARGE.some((pattern) => pattern.test(name)) ? 20 * MIB : MIB
  // A route open to anyone gets 64 KiB, even if a pattern above matches it.
  const limit = least === 'ANYONE' ? 64 * 1024 : usual
  const { send } = await newAdmin()
  for (const body of [blanks.subarray(0, limit + 1), zeros, levels]) {
    expect(await send(method, path, body)).toEqual({ status: 413, body: TOO_LARGE })
  }
  const { status, body } = await send(method, path, blanks.subarray(0, limit))
  // The body is only an empty object, so a route may well refuse it, but for its content and with
  // a message in Korean.
  expect([413, 500]).not.toContain(status)
  if (status >= 400) expect(body.message).toMatch(/[가-힣]/)
})

/**
 * Each letter takes three bytes in UTF-8, so 2000 of them make 6000 bytes and a limit counted in
 * bytes would show.
 */
const text = (length: number) => '가'.repeat(length)
const many = (count: number, item: object = {}) => Array(count).fill(item)
/**
 * Counts the outermost object, so nested(3) is { inner: { inner: {} } }. Spread into a body, that
 * object becomes the body itself and the levels stay the same.
 */
const nested = (levels: number): object => (levels > 1 ? { inner: nested(levels - 1) } : {})
const READ = 'POST /api/notifications/read'
const CREATE = 'POST /api/workspaces/:workspaceId/documents'
const CATEGORY = 'PUT /api/workspaces/:workspaceId/categories/:categoryId/settings'

// Each row holds a name, the largest size allowed, an endpoint and a maker of bodies of a given
// size. Rows of nested lists add up: 10,000 are 8,998 headers, 2 error responses and 2 times 500
// fields.
test.each<[string, number, string, (size: number, publishedDocumentId: number) => object]>([
  ['levels', 49, READ, (size) => ({ notificationIds: [], ...nested(size) })],
  ['ids', 100_000, READ, (size) => ({ notificationIds: Array(size).fill(1) })],
  ['letters of a title', 2000, CREATE, (size) => ({ document: { title: text(size) } })],
  [
    'letters of an endpoint',
    2000,
    'PUT /api/drafts/:draftId',
    (size) => ({ endpoint: text(size) }),
  ],
  ['letters of a base URL', 2000, CATEGORY, (size) => ({ baseUrl: text(size) })],
  ['headers of a category', 10_000, CATEGORY, (size) => ({ headers: many(size) })],
  [
    'rows in all lists of a document',
    10_000,
    CREATE,
    (size) => ({
      document: {
        headers: many(size - 1002),
        errorResponses: many(2, { fields: many(500, { type: 'STRING', depth: 0 }) }),
      },
    }),
  ],
  [
    'bytes of a template of headers',
    64 * 1024,
    'POST /api/workspaces/:workspaceId/header-templates',
    (size) => {
      const header = { keyName: 'a', valueExample: '', description: '', sortOrder: 0 }
      // With an empty description the list takes 66 bytes as JSON, so 65,470 letters fill it to
      // exactly 65,536.
      const description = 'x'.repeat(size - JSON.stringify([header]).length)
      return { name: '인증', headers: [{ ...header, description }] }
    },
  ],
  [
    'letters of the label of a link',
    2000,
    'POST /api/workspaces/:workspaceId/public-links',
    (size, id) => ({ targetType: 'DOCUMENT', publishedDocumentIds: [id], label: text(size) }),
  ],
  [
    'letters of a logo',
    300_000,
    'PUT /api/workspaces/:workspaceId/settings',
    (size) => ({
      xmlEnabled: false,
      brandingName: null,
      brandingLogoDataUrl: 'a'.repeat(size),
      hideQuorvaneBranding: false,
      publicShareDomain: '',
    }),
  ],
])('of %s there may be %i', async (_, most, endpoint, bodyOf) => {
  const [method = '', path = ''] = endpoint.split(' ')
  const { send, publishedDocumentId } = await newAdmin()
  const sendOf = (size: number) =>
    send(method, path, JSON.stringify(bodyOf(size, publishedDocumentId)))
  expect(await sendOf(most + 1)).toEqual({ status: 413, body: TOO_LARGE })
  // Success at the limit shows that the body was valid otherwise and that size alone caused the
  // refusal before.
  expect((await sendOf(most)).status).toBe(200)
})

test('brackets and commas in a text are only text', async () => {
  const admin = await newAdmin()
  // The title ends in a backslash, which JSON doubles; taking the closing quote for an escaped one
  // would lose track of where texts end. The description then holds 800,000 brackets and 400,000
  // commas that must not count.
  const document = { title: '\\', description: `"${'[{,'.repeat(400_000)}` }
  const saved = await admin.post(`/api/workspaces/${admin.workspaceId}/documents`, { document })
  expect(saved.body).toMatchObject(document)
})

test('what is stored stays readable beyond the limits', async () => {
  const admin = await newAdmin()
  const headers = numbered(many(10_001, { keyName: 'a', valueExample: '', description: '' }))
  // One more than a request may bring of each, so it is stored through the rules directly and not
  // over HTTP.
  const content = toStored({ ...EMPTY_API, title: text(2001), headers })
  const { documentId } = await server.change((change) =>
    addSavedDocument(change, admin.workspaceId, null, content, null),
  )
  expect((await admin.get(`/api/documents/${documentId}`)).body.headers).toHaveLength(10_001)
})

test('a body is given up when nothing has come for 20 seconds, however long it took before', async () => {
  const { send } = await newAdmin()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const { readable, writable } = new TransformStream<Uint8Array>()
  const answered = vi.fn()
  const answer = send('POST', '/api/workspaces', readable).finally(answered)
  const writer = writable.getWriter()
  // Two pieces with 19 seconds after each make 38 in all, yet no single pause reaches 20. The last
  // second below completes the pause after the second piece.
  for (const piece of ['{"name"', ':']) {
    await writer.write(Buffer.from(piece))
    await vi.advanceTimersByTimeAsync(19_000)
  }
  expect(answered).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(await answer).toMatchObject({ status: 408, body: { code: 'BODY_INCOMPLETE' } })
})

test('a body that is announced to be too large is refused before its turn', async () => {
  const { cookie, send } = await newAdmin()
  // Stays open, so the first request is still waiting for its body when the second one arrives.
  const earlier = new TransformStream<Uint8Array>()
  const stored = vi.fn()
  const sending = send('POST', '/api/workspaces', earlier.readable).finally(stored)
  const { status } = await server.request('/api/workspaces', {
    method: 'POST',
    headers: { cookie, 'content-length': String(MIB + 1) },
    body: '{}',
  })
  // The empty list of calls proves that the first request had not ended when the second was
  // refused, on its announced length alone, as its real body has two bytes.
  expect([status, stored.mock.calls]).toEqual([413, []])
  await earlier.writable.close()
  await sending
})
