import { beforeEach, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
let admin: Awaited<ReturnType<TestServer['person']>>
let workspace: string

beforeEach(async () => {
  server = createTestServer()
  admin = await server.person('admin')
  workspace = `/api/workspaces/${await server.team({ [admin.id]: 'ADMIN' })}`
  return () => server.close()
})

const openApi = (paths: Readonly<Record<string, string>>) => ({
  openapi: '3.0.0',
  info: { title: '상점' },
  paths: Object.fromEntries(
    Object.entries(paths).map(([path, description]) => [path, { get: { description } }]),
  ),
})
const postman = (...paths: readonly string[]) => ({
  info: { name: '상점' },
  item: paths.map((path) => ({ name: path, request: `https://x.example${path}` })),
})

const send = (format: string, step: string, file: object, more: object = {}) =>
  admin.post(`${workspace}/imports/${format}/${step}`, { content: JSON.stringify(file), ...more })

async function describe(id: number, description: string) {
  const { body: document } = await admin.get(`/api/documents/${id}`)
  const expectedLatestVersionNumber = document.latestVersionNumber
  await admin.put(`/api/documents/${id}`, {
    document: { ...document, description, expectedLatestVersionNumber },
  })
}

const FIRST = openApi({ '/orders': '주문', '/users': '회원' })
const NEWER = openApi({ '/orders': '최근 주문', '/users': '회원', '/new': '새 문서' })
/** The same operations, of which some can't be brought. */
const shuffled = (isReversed: boolean) => {
  const paths = Array.from({ length: 6 }, (_, index) => {
    return [`/${index}`, { get: { tags: [`분류 ${index % 2}`] }, head: {} }] as const
  })
  return { ...NEWER, paths: Object.fromEntries(isReversed ? paths.reverse() : paths) }
}
const REQUESTS = postman('/orders', '/new')

test.each<[string, string, object, () => Promise<unknown>, object, number]>([
  ['nothing else happens', 'openapi', NEWER, async () => {}, NEWER, 200],
  ['a document that stays is edited', 'openapi', NEWER, () => describe(2, '손님'), NEWER, 200],
  ['an edit would be replaced', 'openapi', NEWER, () => describe(1, '내 글'), NEWER, 409],
  [
    'a new document is there already',
    'openapi',
    NEWER,
    () => send('openapi', 'commit', openApi({ '/new': '새 문서' })),
    NEWER,
    409,
  ],
  [
    'its address lists the operations in another order',
    'openapi',
    shuffled(false),
    async () => {},
    shuffled(true),
    200,
  ],
  ['its address has another file', 'openapi', NEWER, async () => {}, FIRST, 409],
  [
    'a request is there already',
    'postman',
    REQUESTS,
    () => send('postman', 'commit', postman('/new')),
    REQUESTS,
    409,
  ],
])('an import of which %s is what its preview showed, or refused', async (...given) => {
  const [, format, file, meanwhile, fileByThen, status] = given
  await send('openapi', 'commit', FIRST)
  const { state: expectedState } = (await send(format, 'preview', file)).body
  await meanwhile()
  const documents = () => admin.get(`${workspace}/documents`).then(({ body }) => body)
  const before = await documents()
  const answer = await send(format, 'commit', fileByThen, { expectedState })
  expect(answer.status).toBe(status)
  if (status === 200) return
  expect(answer.body.code).toBe('IMPORT_CHANGED')
  expect(await documents()).toEqual(before)
  const { state } = (await send(format, 'preview', fileByThen)).body
  expect((await send(format, 'commit', fileByThen, { expectedState: state })).status).toBe(200)
})
