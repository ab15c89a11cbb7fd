import { beforeEach, expect, test } from 'vitest'
import importBases from '../schema/016-import-bases.ts'
import { createEmptyTeam, type EmptyTeam } from '../testing/emptyTeam.ts'

let team: EmptyTeam

beforeEach(async () => {
  team = await createEmptyTeam()
  return () => team.server.close()
})

interface Texts {
  readonly summary?: string
  readonly description?: string
  readonly deprecated?: boolean
  readonly responses?: object
}

const ORDERS = { summary: '주문 목록', description: '모든 주문' }

const fileOf = (orders: Texts, users: object = {}) =>
  JSON.stringify({
    openapi: '3.0.0',
    info: { title: '상점' },
    paths: {
      '/orders': { get: { ...ORDERS, ...orders } },
      '/users': { get: { summary: '회원' }, ...users },
    },
  })

const send = async (step: string, orders: Texts, person = team.admin, more: object = {}) => {
  const content = fileOf(orders)
  return (await person.post(`${team.workspace}/imports/openapi/${step}`, { content, ...more })).body
}

/** What an import would do with the orders. */
async function plan(orders: Texts, person = team.admin, more: object = {}) {
  const { uncategorizedOperations, warnings } = await send('preview', orders, person, more)
  const { changeStatus, changedSections } = uncategorizedOperations[0]
  return { changeStatus, changedSections, warnings }
}

const read = async (id = 1) => (await team.admin.get(`/api/documents/${id}`)).body

async function edit(change: object, id = 1) {
  const document = await read(id)
  const expectedLatestVersionNumber = document.latestVersionNumber
  await team.admin.put(`/api/documents/${id}`, {
    document: { ...document, ...change, expectedLatestVersionNumber },
  })
}

const UNCHANGED = { changeStatus: 'UNCHANGED', changedSections: [], warnings: [] }
const changed = (...changedSections: string[]) => ({
  changeStatus: 'CHANGED',
  changedSections,
  warnings: [],
})
const REPLACED = {
  ...changed('문서 설명'),
  warnings: ['직접 고친 내용을 파일의 내용으로 바꿉니다: GET /orders'],
}
const IMPORTED = 'OpenAPI 가져오기'
const BY_HAND = { title: '주문 목록', description: '직접 쓴 글' }

test.each([
  ['says the same', {}, UNCHANGED, BY_HAND, null],
  [
    'says something else elsewhere',
    { summary: '주문' },
    changed('문서 제목'),
    { ...BY_HAND, title: '주문' },
    IMPORTED,
  ],
  [
    'says something else there',
    { description: '최근 주문' },
    REPLACED,
    { title: '주문 목록', description: '최근 주문' },
    `${IMPORTED} · 직접 고친 내용 대체: 문서 설명`,
  ],
  ['only breaks its lines anew', { description: '모든\n주문' }, UNCHANGED, BY_HAND, null],
  ['says what was written by hand', { description: '직접 쓴 글' }, UNCHANGED, BY_HAND, null],
])('after an edit by hand, a file that %s', async (_, next, planned, content, versionComment) => {
  await send('commit', {})
  await edit({ description: '직접 쓴 글' })
  expect(await plan(next)).toEqual(planned)
  await send('commit', next)
  expect(await read()).toMatchObject(content)
  const [version] = (await team.admin.get('/api/documents/1/versions')).body
  expect(version).toMatchObject({ versionComment })

  // From now on this is what the file said last.
  await edit({ description: '다시 쓴 글' })
  expect(await plan(next)).toEqual(UNCHANGED)
})

test('a corrected path stays, and the next file finds its document', async () => {
  await send('commit', {})
  await edit({ endpoint: '/api/v1/orders' })
  expect(await plan({})).toEqual(UNCHANGED)
  expect(await send('commit', { summary: '주문' })).toMatchObject({ createdDocumentCount: 0 })
  expect(await read()).toMatchObject({ endpoint: '/api/v1/orders', title: '주문' })
  expect(await plan({ summary: '주문' })).toEqual(UNCHANGED)
})

test('the preview names replaced edits before what the file can not bring', async () => {
  await send('commit', {})
  await edit({ description: '직접 쓴 글' })
  const next = { description: '최근 주문' }
  const { warnings } = await plan(next, team.admin, { content: fileOf(next, { head: {} }) })
  expect(warnings).toEqual([
    ...REPLACED.warnings,
    '지원하지 않는 메서드는 제외했습니다: HEAD /users',
  ])
})

test('the preview names every document that loses an edit, and every one that the file has lost', async () => {
  const fileWith = (description: string, names = ['/a', '/b', '/c', '/d']) => {
    const paths = Object.fromEntries(names.map((name) => [name, { get: { description } }]))
    return { content: JSON.stringify({ openapi: '3.0.0', info: { title: '상점' }, paths }) }
  }
  await send('commit', {}, team.admin, fileWith('처음'))
  for (const id of [1, 2, 3, 4]) await edit({ description: '직접 쓴 글' }, id)
  const { warnings } = await plan({}, team.admin, fileWith('나중'))
  expect(warnings).toEqual([
    '직접 고친 내용을 파일의 내용으로 바꿉니다: GET /a, GET /b, GET /c, GET /d',
  ])
  expect((await plan({}, team.admin, fileWith('처음', ['/e']))).warnings).toEqual([
    '파일에 더 이상 없어 그대로 둔 API: GET /a, GET /b, GET /c, GET /d',
  ])
})

test.each([
  ['an analysis of the code', { ownCode: true }, ''],
  ['a file whose last text was read by older rules', {}, 'UPDATE import_bases SET reading = 0'],
])('%s takes the place of no text that somebody wrote', async (_, more, sql) => {
  await send('commit', {}, team.admin, more)
  await edit({ description: '직접 쓴 글' })
  team.server.database.execute(sql)
  const next = { summary: '새 제목', description: '새 설명' }
  expect(await plan({ description: '새 설명' }, team.admin, more)).toEqual(UNCHANGED)
  expect(await plan(next, team.admin, more)).toEqual(changed('문서 제목'))
  await send('commit', next, team.admin, more)
  expect(await read()).toMatchObject({ title: '새 제목', description: '직접 쓴 글' })
})

/** Its remarks are made of the code and the schemes. */
const remarkedFile = (code: number, ways: readonly string[]) => {
  const scheme = { type: 'apiKey', in: 'header' }
  return JSON.stringify({
    openapi: '3.0.0',
    info: { title: '상점' },
    components: { securitySchemes: { a: { ...scheme, name: 'A' }, b: { ...scheme, name: 'B' } } },
    security: ways.map((name) => ({ [name]: [] })),
    paths: {
      '/orders': {
        get: {
          ...ORDERS,
          responses: { [code]: { content: { 'application/json': { example: 1 } } } },
        },
      },
    },
  })
}

test('what an import remarks by itself stands only where nobody has changed anything', async () => {
  await send('commit', {}, team.admin, { content: remarkedFile(200, ['a']) })
  const { headers } = await read()
  const written = { description: '직접 쓴 글' }
  const next = { content: remarkedFile(201, ['a', 'b']) }
  await edit({ headers: [{ ...headers[0], ...written }] })
  expect(await plan({}, team.admin, next)).toEqual(changed('문서 설명'))
  await send('commit', {}, team.admin, next)
  expect(await read()).toMatchObject({ description: 'HTTP 201. 모든 주문', headers: [written] })

  await edit(written)
  const last = { content: remarkedFile(200, ['a']) }
  expect(await plan({}, team.admin, last)).toEqual(UNCHANGED)

  // What people write may look like a remark, and goes with its row only if that is told.
  await edit({ headers: [{ ...headers[0], description: 'Or ask {anna}' }] })
  const open = { content: remarkedFile(200, []) }
  expect(await plan({}, team.admin, open)).toEqual({ ...REPLACED, changedSections: ['요청 헤더'] })
})

/** With each kind of thing that a file can call deprecated. */
function deprecating(deprecated: boolean) {
  const schema = { properties: { id: { deprecated } } }
  const parameters = ['query', 'header'].map((place) => ({ in: place, name: 'id', deprecated }))
  return {
    deprecated,
    parameters,
    responses: { 200: { content: { 'application/json': { schema } } } },
  }
}

test('before what people wrote stands "Deprecated.", as long as the file says so', async () => {
  await send('commit', deprecating(false))
  const { queryParameters, headers, responseFields } = await read()
  const textsWith = (description: string) => {
    const lists = Object.entries({ queryParameters, headers, responseFields })
    const described = lists.map(([name, [row]]) => [name, [{ ...row, description }]])
    return { description, ...Object.fromEntries(described) }
  }
  await edit(textsWith('직접 쓴 글'))
  expect(await plan(deprecating(true))).toMatchObject({ changeStatus: 'CHANGED', warnings: [] })
  await send('commit', deprecating(true))
  expect(await read()).toMatchObject(textsWith('Deprecated. 직접 쓴 글'))
  expect(await plan(deprecating(true))).toEqual(UNCHANGED)

  await send('commit', deprecating(false))
  expect(await read()).toMatchObject(textsWith('직접 쓴 글'))
})

test('a text that says so itself is not called deprecated once more', async () => {
  await send('commit', {})
  await edit({ description: '/v2를 쓰세요 (deprecated)' })
  expect(await plan({ deprecated: true })).toEqual(UNCHANGED)
})

test.each([
  ['a remark', { responses: { 201: { content: { 'application/json': { example: 1 } } } } }, ''],
  ['a newer reading', { description: '최근 주문' }, 'UPDATE import_bases SET reading = 0'],
  ['a deprecation', { deprecated: true }, ''],
])('no draft holds up %s', async (_, next, sql) => {
  await send('commit', { responses: { 200: { content: { 'application/json': { example: 1 } } } } })
  const draft = (await team.worker.post('/api/documents/1/drafts/start')).body
  await team.worker.put(`/api/drafts/${draft.id}`, { ...draft, description: '급한 주문' })
  team.server.database.execute(sql)
  expect(await plan(next)).toMatchObject({ changeStatus: 'CHANGED' })
})

test('the first file about a document takes nothing away', async () => {
  const headers = [{ keyName: 'X-Shop', valueExample: '1', description: '' }]
  await team.admin.post(`${team.workspace}/documents`, {
    document: { method: 'GET', endpoint: '/orders', title: '주문', description: '', headers },
  })
  expect(await plan({})).toMatchObject({ changedSections: ['문서 제목', '문서 설명'] })
  await send('commit', {})
  expect(await read()).toMatchObject({ title: '주문 목록', headers })
})

test.each([
  ['nothing', {}, 'CHANGED', 'CONFLICT'],
  ['something else', { title: '급한 주문' }, 'CHANGED', 'CONFLICT'],
  ['the same thing', { description: '급한 주문' }, 'CONFLICT', 'CONFLICT'],
  ['only its lines', { description: '모든\n주문' }, 'CONFLICT', 'CONFLICT'],
])('an open draft that changes %s', async (_, change, forAdmin, forAuthor) => {
  await send('commit', {})
  const draft = (await team.worker.post('/api/documents/1/drafts/start')).body
  await team.worker.put(`/api/drafts/${draft.id}`, { ...draft, ...change })
  // What others changed officially since then is no matter between the draft and the file.
  await edit({ title: '주문 조회' })
  const next = { description: '최근 주문' }
  expect(await plan(next)).toMatchObject({ changeStatus: forAdmin })
  expect(await plan(next, team.worker)).toMatchObject({ changeStatus: forAuthor })

  // A document that was left out gets the change as soon as nobody stands in the way.
  await send('commit', next)
  await team.worker.delete(`/api/drafts/${draft.id}`)
  await send('commit', next)
  expect(await read()).toMatchObject({ title: '주문 조회', description: '최근 주문' })
})

test('a rejected draft stands in the way of its author alone, who would get a second one', async () => {
  await send('commit', {})
  const { id } = (await team.worker.post('/api/documents/1/drafts/start')).body
  await team.worker.put(`/api/drafts/${id}`, { title: '주문', description: '급한 주문' })
  await team.worker.post(`/api/drafts/${id}/request-review`, { comment: '검토' })
  const next = { description: '최근 주문' }
  expect(await plan(next)).toMatchObject({ changeStatus: 'CONFLICT' })
  await team.admin.post(`/api/drafts/${id}/reject`, { reason: '중복' })
  expect(await plan(next)).toMatchObject({ changeStatus: 'CHANGED' })
  expect(await plan(next, team.worker)).toMatchObject({ changeStatus: 'CONFLICT' })
})

async function propose(description: string): Promise<string> {
  const { createdDraftIds } = await send('commit', { description }, team.worker)
  return `/api/drafts/${createdDraftIds[0]}`
}

async function approve(draft: string, change: object = {}) {
  await team.worker.put(draft, { ...(await team.worker.get(draft)).body, ...change })
  await team.worker.post(`${draft}/request-review`, { comment: '검토' })
  expect((await team.admin.post(`${draft}/merge`)).status).toBe(200)
}

test('what was proposed of a file and then edited stays, too', async () => {
  await approve(await propose('모든 주문'), { description: '직접 쓴 글' })
  expect(await plan({})).toEqual(UNCHANGED)
  await approve(await propose('최근 주문'), { title: '직접 쓴 제목' })
  expect(await read()).toMatchObject({ title: '직접 쓴 제목', description: '최근 주문' })
  expect(await plan({ description: '최근 주문' })).toEqual(UNCHANGED)
})

test('the approval of an older file leaves a newer one as the last', async () => {
  await send('commit', {})
  const draft = await propose('어제의 주문')
  await send('commit', { summary: '오늘의 주문' })
  await approve(draft)
  expect(await plan({ summary: '오늘의 주문' })).toEqual(UNCHANGED)
})

test.each([
  ['official', () => send('commit', {})],
  ['approved', async () => approve(await propose('모든 주문'))],
])('of an earlier %s import, the database finds what its file said', async (_, bring) => {
  await bring()
  await edit({ description: '직접 쓴 글' })
  team.server.database.execute(`DROP TABLE import_bases; ${importBases}`)
  expect(await plan({ summary: '주문' })).toEqual(changed('문서 제목'))
  expect(await plan({})).toEqual(UNCHANGED)
})

test('a file that was imported before its texts were read by newer rules changes no line breaks', async () => {
  // So they were kept until then.
  await send('commit', { description: 'All orders,  \nalso those that are paid' })
  team.server.database.execute('UPDATE import_bases SET reading = 1')
  const same = { description: 'All orders,\nalso those that are paid' }
  expect(await plan(same)).toEqual(UNCHANGED)
  await edit({ title: '직접 쓴 제목' })
  expect(await plan(same)).toEqual(UNCHANGED)
})

test('what a newer reading makes of the same file takes the place of no hand edit', async () => {
  await send('commit', { summary: '106 orders', description: '모든 주문' })
  team.server.database.execute('UPDATE import_bases SET reading = 1')
  const same = { summary: '10<sup>6</sup> orders', description: '모든 주문' }
  await edit({ title: '직접 쓴 제목' })
  expect(await plan(same)).toEqual(UNCHANGED)
  await send('commit', same)
  expect(await read()).toMatchObject({ title: '직접 쓴 제목', description: '모든 주문' })
  // From now on a change is one of the file again.
  expect(await plan({ ...same, summary: 'Orders' })).toMatchObject({ changeStatus: 'CHANGED' })
})

test('lists that older rules put under "items" are the same rows when they are read as lists', async () => {
  const answering = (schema: object) =>
    fileOf({ responses: { 200: { content: { 'application/json': { schema } } } } })
  const listOf = (items: object) => ({ type: 'array', items })
  const objectWith = (items: object) => ({
    required: ['items'],
    properties: { items: listOf(items) },
  })
  const order = { type: 'object', properties: { id: {}, memo: {} } }
  await send('commit', {}, team.admin, { content: answering(objectWith(objectWith(order))) })
  team.server.database.execute('UPDATE import_bases SET reading = 3')
  const { responseFields } = await read()
  const described = responseFields.map((row: object) => ({ ...row, description: '직접 쓴 글' }))
  await edit({ responseFields: described })

  // The file itself has changed, too.
  order.properties.memo = { type: 'integer' }
  await send('commit', {}, team.admin, { content: answering(listOf(listOf(order))) })
  expect((await read()).responseFields).toMatchObject([
    { fieldName: '[]', type: 'ARRAY', depth: 0, description: '직접 쓴 글' },
    { fieldName: '[]', type: 'ARRAY', depth: 1, description: '직접 쓴 글' },
    { fieldName: 'id', depth: 2, description: '직접 쓴 글' },
    { fieldName: 'memo', type: 'NUMBER', depth: 2, description: '직접 쓴 글' },
  ])
})

test('a plain value that older rules called "value" is the same row when it is read as one', async () => {
  const answering = (schema: object) =>
    fileOf({ responses: { 200: { content: { 'application/json': { schema } } } } })
  const text = { type: 'string', example: 'a' }
  await send('commit', {}, team.admin, { content: answering({ properties: { value: text } }) })
  team.server.database.execute('UPDATE import_bases SET reading = 4')
  const { responseFields } = await read()
  await edit({ responseFields: [{ ...responseFields[0], description: '직접 쓴 글' }] })
  await send('commit', {}, team.admin, { content: answering(text) })
  expect((await read()).responseFields).toMatchObject([
    { fieldName: '=', exampleValue: 'a', description: '직접 쓴 글' },
  ])
})
