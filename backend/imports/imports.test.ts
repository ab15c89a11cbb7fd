import { beforeEach, expect, test } from 'vitest'
import { createEmptyTeam, type EmptyTeam } from '../testing/emptyTeam.ts'

let team: EmptyTeam

beforeEach(async () => {
  team = await createEmptyTeam()
  return () => team.server.close()
})

const shop = (orders: object = {}, users: object = {}) => ({
  openapi: '3.0.0',
  info: { title: '상점' },
  servers: [{ url: 'https://shop.example' }],
  tags: [{ name: '주문', description: '**주문** 안내' }],
  paths: {
    '/orders': { get: { tags: ['주문'], summary: '주문 목록', ...orders } },
    '/users/{id}': { get: { summary: '회원', ...users } },
  },
})

const request = (step: string, file: unknown, person = team.admin) =>
  person.post(`${team.workspace}/imports/openapi/${step}`, {
    content: typeof file === 'string' ? file : JSON.stringify(file),
  })

const counts = async (file: unknown) => {
  const { body } = await request('preview', file)
  return [
    body.duplicateOperationCount,
    body.changedDuplicateCount,
    body.unchangedDuplicateCount,
    body.conflictDuplicateCount,
  ]
}

test('a file is imported once, and again only where it has changed', async () => {
  await team.admin.post(`${team.workspace}/categories`, { name: '미분류', parentId: null })
  expect((await request('preview', shop())).body).toMatchObject({
    detectedFormat: 'OpenAPI 3.0.0',
    totalOperationCount: 2,
    categories: [
      {
        name: '주문',
        description: '주문 안내',
        operationCount: 1,
        operations: [{ duplicate: false }],
      },
    ],
    uncategorizedOperations: [{ title: '회원', parameterCount: 1 }],
  })
  expect((await team.admin.get(`${team.workspace}/documents`)).body).toEqual([])

  const { body: result } = await request('commit', shop())
  expect(result).toMatchObject({
    createdCategoryCount: 1,
    createdDocumentCount: 2,
    skippedDocumentCount: 0,
    createdDraftIds: [],
  })
  const document = (await team.admin.get(`/api/documents/${result.firstCreatedDocumentId}`)).body
  expect(document).toMatchObject({
    title: '주문 목록',
    effectiveCategoryBaseUrl: 'https://shop.example',
    latestVersionNumber: 1,
  })
  const category = await team.admin.get(`${team.workspace}/categories/${document.categoryId}`)
  expect(category.body.guideContent).toBe('<p><strong>주문</strong> 안내</p>')

  // Saving a document as it is changes nothing, neither for versions nor for the next import.
  const saved = await team.admin.put(`/api/documents/${document.id}`, {
    document: { ...document, expectedLatestVersionNumber: 1 },
  })
  expect(saved.body.latestVersionNumber).toBe(1)
  expect(await counts(shop())).toEqual([2, 0, 2, 0])

  const newer = shop({ description: '최근 30일' })
  expect(await counts(newer)).toEqual([2, 1, 1, 0])
  expect((await request('commit', newer)).body).toMatchObject({
    createdDocumentCount: 0,
    updatedDocumentCount: 1,
    skippedDocumentCount: 1,
    updatedDocumentIds: [document.id],
  })
  const [version] = (await team.admin.get(`/api/documents/${document.id}/versions`)).body
  expect(version).toMatchObject({ versionNumber: 2, versionComment: 'OpenAPI 가져오기' })

  const { body: draft } = await team.worker.post(`/api/documents/${document.id}/drafts/start`)
  await team.worker.put(`/api/drafts/${draft.id}`, { ...draft, description: '최근 90일' })
  expect(await counts(shop())).toEqual([2, 0, 1, 1])
  expect((await request('commit', shop())).body).toMatchObject({ skippedDocumentCount: 2 })
})

test('who may not write directly gets drafts', async () => {
  await request('commit', shop())
  const file = shop({ description: '최근 30일' })
  const more = { ...file, paths: { ...file.paths, '/carts': { post: { tags: ['주문'] } } } }
  const { body } = await request('commit', more, team.worker)
  expect(body).toMatchObject({
    createdCategoryCount: 0,
    createdDocumentCount: 1,
    createdDraftCount: 1,
    updatedDocumentCount: 0,
    skippedDocumentCount: 1,
    firstCreatedDocumentId: null,
  })
  const drafts = (await team.worker.get(`${team.workspace}/drafts`)).body
  expect(drafts.map((draft: { id: number }) => draft.id).sort()).toEqual(body.createdDraftIds)
  expect(drafts.map((draft: { changedSections: string[] }) => draft.changedSections)).toEqual([
    ['문서 설명'],
    ['새 문서'],
  ])
  expect((await team.admin.get(`${team.workspace}/documents`)).body).toHaveLength(2)
})

test('an import that fails half-way leaves nothing', async () => {
  team.server.database.execute(`
    CREATE TRIGGER broken BEFORE INSERT ON documents WHEN NEW.title = '회원'
    BEGIN SELECT RAISE(ABORT, 'disk full'); END`)
  const refused = await team.server.expectFault('disk full', () => request('commit', shop()))
  expect(refused).toMatchObject({
    status: 500,
    body: { message: '요청을 완료하지 못했습니다. 다시 시도해 주세요.' },
  })
  expect((await team.admin.get(`${team.workspace}/documents`)).body).toEqual([])
  expect((await team.admin.get(`${team.workspace}/categories`)).body).toEqual([])
})

test('Postman requests become new documents each time, below their folders', async () => {
  const request = { name: '조회', request: 'https://x.example/a' }
  const ask = (step: string, ...requests: object[]) => {
    const item = [{ name: 'A', item: [{ name: 'B', item: [request, ...requests] }] }]
    const content = JSON.stringify({ info: { name: '상점' }, item })
    return team.admin.post(`${team.workspace}/imports/postman/${step}`, { content })
  }
  expect((await ask('commit')).body.createdDocumentCount).toBe(1)
  const { body } = await ask('preview', request)
  const duplicate = { duplicate: true }
  expect(body.categories).toMatchObject([{ name: 'A / B', operations: [duplicate, duplicate] }])
  expect(body).not.toHaveProperty('changedDuplicateCount')
  await ask('commit')
  expect((await team.admin.get(`${team.workspace}/documents`)).body).toHaveLength(2)
  const categories = (await team.admin.get(`${team.workspace}/categories`)).body
  expect(categories.map((category: { name: string }) => category.name)).toEqual(['A', 'B'])
})

const bomb = `openapi: 3.0.0
a0: &a0 [x, x]
${Array.from({ length: 30 }, (_, index) => `a${index + 1}: &a${index + 1} [*a${index}, *a${index}]`).join('\n')}
paths: *a30`

const tooMany = {
  openapi: '3.0.0',
  paths: Object.fromEntries(
    Array.from({ length: 5001 }, (_, index) => [`/p${index}`, { get: {} }]),
  ),
}

const many = <Value>(count: number, first: number, value: Value) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [`${first + index}`, value]))

/** A short file whose 4,000 operations have 200 errors of 400 fields each. */
const endless = {
  openapi: '3.0.0',
  paths: Object.fromEntries(
    Object.entries(many(4000, 0, { $ref: '#/item' })).map(([name, item]) => [`/${name}`, item]),
  ),
  item: { get: { responses: many(200, 400, { $ref: '#/error' }) } },
  error: { content: { 'application/json': { schema: { properties: many(400, 0, {}) } } } },
}

test.each([
  ['nothing', ' ', 'IMPORT_EMPTY'],
  ['5,001 operations', tooMany, 'IMPORT_TOO_MANY'],
  ['aliases that multiply', bomb, 'IMPORT_INVALID'],
  ['a file of brackets', '['.repeat(5000), 'IMPORT_INVALID'],
  ['more fields than anybody could store', endless, 'TOO_LARGE'],
  ['another kind of file', '{"name":"quorvane"}', 'IMPORT_INVALID'],
])('%s is refused, and the next one is answered', async (_, file, code) => {
  expect((await request('preview', file)).body.code).toBe(code)
  expect((await request('preview', shop())).status).toBe(200)
})

test('a text is read as it was typed, and a mistake named by its line', async () => {
  const { body } = await request('preview', '\n\nopenapi: 3.0.0\npaths:\n  /a: {get: {}\n  /b: 1\n')
  expect(body.message).toMatch(/^문서를 해석하지 못했습니다. \([56]행\)$/)
  const indented = await request('preview', '  openapi: 3.0.0\n  paths: {/a: {get: {}}}')
  expect(indented.body.totalOperationCount).toBe(1)
})

test.each([
  [1, 100, 200, undefined],
  [1, 101, 400, 'CATEGORY_TOO_DEEP'],
  [51, 100, 413, 'TOO_LARGE'],
])('%i requests in %i folders each are answered with %i', async (count, levels, status, code) => {
  const requests = Array.from({ length: count }, (_, index) => {
    let item: object = { name: '주문', request: { method: 'GET', url: '/orders' } }
    for (let level = 0; level < levels; level++) item = { name: `폴더 ${index}`, item: [item] }
    return item
  })
  const content = JSON.stringify({ info: {}, item: requests })
  for (const step of ['preview', 'commit']) {
    const answer = await team.admin.post(`${team.workspace}/imports/postman/${step}`, { content })
    expect([answer.status, answer.body.code]).toEqual([status, code])
  }
})

const fields = (count: number, field: unknown) =>
  Object.fromEntries(Array.from({ length: count }, (_, index) => [`field${index}`, field]))
const LONG_TITLE = `${'가'.repeat(1999)}😀`

const largeOpenApi = (operation: object) => ({
  openapi: '3.0.0',
  paths: { '/kept': { get: { summary: LONG_TITLE } }, '/large': { get: operation } },
  components: { schemas: { Wordy: { type: 'string', description: 'a'.repeat(300_000) } } },
})
const keys = Object.keys(fields(10_001, null))

test.each([
  ['rows', 'openapi', largeOpenApi({ parameters: keys.map((name) => ({ name, in: 'query' })) })],
  [
    'text',
    'openapi',
    largeOpenApi({
      parameters: keys.slice(0, 100).map((name) => ({
        name,
        in: 'query',
        schema: { $ref: '#/components/schemas/Wordy' },
      })),
    }),
  ],
  [
    'rows',
    'postman',
    {
      info: {},
      item: [
        { name: LONG_TITLE, request: '/kept' },
        { request: { url: '/large', header: keys.map((key) => ({ key })) } },
      ],
    },
  ],
])(
  'an API with more %s than a save takes is left out of %s, and a long title is cut',
  async (_, format, file) => {
    const send = (step: string) =>
      team.admin.post(`${team.workspace}/imports/${format}/${step}`, {
        content: JSON.stringify(file),
      })
    expect((await send('preview')).body.warnings).toEqual([
      '너무 큰 API는 제외했습니다: GET /large',
    ])
    await send('commit')
    expect((await team.admin.get(`${team.workspace}/documents`)).body).toMatchObject([
      { endpoint: '/kept', title: '가'.repeat(1999) },
    ])
  },
)

test('an import knows nothing of what other workspaces hold', async () => {
  await request('commit', shop())
  team = {
    ...team,
    workspace: `/api/workspaces/${await team.server.team({ [team.admin.id]: 'ADMIN' })}`,
  }
  expect((await request('commit', shop({ summary: '다른 제목' }))).body).toMatchObject({
    createdCategoryCount: 3,
    createdDocumentCount: 2,
    updatedDocumentCount: 0,
  })
  expect((await team.admin.get(`${team.workspace}/categories`)).body).toMatchObject([
    { name: '상점', sortOrder: 0 },
    { name: '주문', sortOrder: 0 },
    { name: '미분류', sortOrder: 1 },
  ])
})
