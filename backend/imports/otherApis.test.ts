import { beforeEach, expect, test } from 'vitest'
import { createEmptyTeam, type EmptyTeam } from '../testing/emptyTeam.ts'

let team: EmptyTeam

beforeEach(async () => {
  team = await createEmptyTeam()
  return () => team.server.close()
})

const api = (title: string, url: string, operation: object = {}) => ({
  openapi: '3.0.0',
  info: { title },
  servers: [{ url }],
  paths: { '/search': { get: operation } },
})

const send = async (step: string, file: object, person = team.admin, more: object = {}) =>
  (
    await person.post(`${team.workspace}/imports/${step}`, {
      content: JSON.stringify(file),
      ...more,
    })
  ).body

const commit = (file: object, person = team.admin, more: object = {}) =>
  send('openapi/commit', file, person, more)

async function approve(proposed: object): Promise<void> {
  for (const id of (await commit(proposed, team.worker)).createdDraftIds) {
    await team.worker.post(`/api/drafts/${id}/request-review`, { comment: 'new' })
    await team.admin.post(`/api/drafts/${id}/merge`)
  }
}

/** Address and title of each document. */
async function shown(): Promise<readonly string[]> {
  const documents: { id: number }[] = (await team.admin.get(`${team.workspace}/documents`)).body
  const details = await Promise.all(
    documents.map(({ id }) => team.admin.get(`/api/documents/${id}`)),
  )
  return details.map(({ body }) => `${body.effectiveCategoryBaseUrl} ${body.title}`).sort()
}

const music = api('Music', 'https://music.example/v1', { summary: 'Songs' })
const radio = api('Radio', 'https://radio.example/v1', { summary: 'Stations' })

test('each API keeps its address and its documents beside others', async () => {
  await commit(music)
  await commit(radio)
  const collection = {
    info: { name: 'Books' },
    item: [{ name: 'Books', request: 'https://books.example/search' }],
  }
  await send('postman/commit', collection)
  const all = [
    'https://books.example Books',
    'https://music.example/v1 Songs',
    'https://radio.example/v1 Stations',
  ]
  expect(await shown()).toEqual(all)
  expect((await team.admin.get(`${team.workspace}/categories`)).body).toMatchObject([
    { name: '미분류' },
    { name: '미분류 (Radio)' },
    { name: '미분류 (Books)' },
  ])
  for (const file of [music, radio]) {
    expect(await send('openapi/preview', file)).toMatchObject({ unchangedDuplicateCount: 1 })
  }
})

test('an address is not lost in a category without one, or the import says so', async () => {
  await commit(api('Numbers', '/', { summary: 'Numbers' }))
  await commit(music)
  expect(await shown()).toEqual(['https://music.example/v1 Songs', 'null Numbers'])

  await team.admin.post(`${team.workspace}/categories`, { name: 'Stations' })
  const tagged = api('Radio', 'https://radio.example/v1', { tags: ['Stations'] })
  expect((await send('openapi/preview', tagged)).warnings).toEqual([
    '기본 URL을 그대로 둔 카테고리: Stations',
  ])
})

test.each([
  ['another version at its end', api('Music', 'https://music.example/v2'), 1],
  ['another title', api('Songs', 'http://music.example/v1/'), 1],
  ['no host', api('Music', '/v1'), 1],
  ['a local address', api('Music', 'http://localhost:8080'), 1],
  ['another title and path', api('Songs', 'https://music.example/v2'), 0],
  ['another host', api('Music', 'https://music.other/v1'), 0],
  ['another title and no host', api('Songs', '/v1'), 0],
])('a file with %s is known or new', async (_, file, count) => {
  await commit(music)
  expect(await send('openapi/preview', file)).toMatchObject({ duplicateOperationCount: count })
})

const untitled = (url: string, paths: string, title = 'OpenAPI definition', isTagged = false) => ({
  ...api(title, url),
  paths: Object.fromEntries(
    paths.split(' ').map((path) => {
      const tags = isTagged ? path.split('/', 1) : []
      return [`/${path}`, { get: { summary: `${path} at ${url}`, tags } }]
    }),
  ),
})

test.each([
  [
    'another service of the host',
    'https://x.example/users',
    'https://x.example/orders',
    'a b c d',
    0,
  ],
  ['another version', 'https://x.example/api/v1', 'https://x.example/api/v2', 'a b c d', 4],
  ['another local port', 'http://localhost:8081', 'http://localhost:8082', 'a b c d', 0],
  ['the same port and other operations', 'http://localhost', 'http://localhost', 'a b e f', 0],
  ['the same port and few new ones', 'http://localhost', 'http://localhost', 'a b c e', 3],
  ['a public address', 'http://localhost', 'https://x.example', 'a b c d e', 4],
  ['another host of the domain', 'https://dev.x.co.kr', 'https://x.co.kr', 'a b c d e', 4],
  ['another company', 'https://a.co.kr', 'https://b.co.kr', 'a b c d', 0],
])('without a title, a file with %s is told by its operations', async (...given) => {
  const [, first, second, paths, count] = given
  // Each in a category of its own.
  await commit(untitled(first, 'a b c d', undefined, true))
  for (const title of ['FastAPI', '']) {
    expect(await send('openapi/preview', untitled(second, paths, title))).toMatchObject({
      duplicateOperationCount: count,
    })
  }
})

test.each([
  // It has grown, or most of it has stayed.
  ['', 'http://localhost a b', 'http://localhost a b c', 2],
  ['', 'http://localhost a b c d e', 'http://localhost a b c f g', 3],
  // A small service of the domain is no part of a large one.
  ['', 'https://dev.x.example a', 'https://x.example a b c', 0],
  // Teams copy a title into all their services.
  ['API 명세서', 'http://localhost:81 a b', 'http://localhost:82 a c', 0],
  ['API 명세서', 'https://x.example/users a b', 'https://x.example/orders a', 0],
  ['API 명세서', 'http://localhost:81 a b', 'http://localhost:82 a b', 2],
  ['API 명세서', 'https://x.example/users a b c d e', 'https://x.example/members a b c f g', 3],
])('of an API with the title "%s", %s, the file for %s finds %i documents', async (...given) => {
  const [title, before, after, count] = given
  const fileOf = (described: string) => {
    const [url = '', ...paths] = described.split(' ')
    return untitled(url, paths.join(' '), title)
  }
  await commit(fileOf(before))
  expect(await send('openapi/preview', fileOf(after))).toMatchObject({
    duplicateOperationCount: count,
  })
})

test.each([
  ['its files have described', [['a b'], ['a b c d e']]],
  ['an analysis and a file have', [['a b c'], ['d e', { ownCode: true }], ['a b c d e']]],
] as const)('an API without a title is known by all that %s', async (_, files) => {
  for (const [paths, more] of files) {
    await commit(untitled('http://localhost:8080', paths, undefined, true), team.admin, more)
  }
  const changed = untitled('http://localhost:8080', 'a b c d f', undefined, true)
  expect(await send('openapi/preview', changed)).toMatchObject({ duplicateOperationCount: 4 })
})

test.each([
  ['only its first file names the public server', 'https://x.example', undefined],
  ['only its first file has a title', 'http://localhost:8080', ''],
])('an API stays one when %s', async (_, first, title) => {
  await commit(untitled(first, 'a b c d', undefined, true))
  for (const paths of ['a b c d e f g', 'a b c d e f']) {
    await commit(untitled('http://localhost:8080', paths, title, true))
  }
  expect((await team.admin.get(`${team.workspace}/documents`)).body).toHaveLength(7)
})

test('services of one computer keep their documents, and categories that name their port', async () => {
  const users = untitled('http://localhost:8081', 'health users')
  const orders = untitled('http://localhost:8082', 'health orders')
  for (const file of [users, orders]) {
    await commit(file)
  }
  expect(await shown()).toEqual([
    'http://localhost:8081 health at http://localhost:8081',
    'http://localhost:8081 users at http://localhost:8081',
    'http://localhost:8082 health at http://localhost:8082',
    'http://localhost:8082 orders at http://localhost:8082',
  ])
  expect((await team.admin.get(`${team.workspace}/categories`)).body).toMatchObject([
    { name: '미분류' },
    { name: '미분류 (localhost:8082)' },
  ])
  for (const file of [users, orders]) {
    expect(await send('openapi/preview', file)).toMatchObject({ unchangedDuplicateCount: 2 })
  }
  // The name follows the address.
  await commit(untitled('https://orders.example', 'health orders'))
  expect((await team.admin.get(`${team.workspace}/categories`)).body).toMatchObject([
    { name: '미분류' },
    { name: '미분류 (orders.example)' },
  ])
})

test('a category above published documents keeps its name when its address changes', async () => {
  await commit(untitled('http://localhost:8081', 'a b'))
  const at = (url: string) => {
    const file = untitled(url, 'c d')
    const upload = { post: { servers: [{ url: 'https://files.example' }] } }
    return { ...file, paths: { ...file.paths, '/files': upload } }
  }
  await commit(at('http://localhost:8082'))
  await team.admin.post(`${team.workspace}/shared-documents/publish-latest`, {
    sourceDocumentIds: [5],
  })
  expect(await commit(at('https://x.example'))).toMatchObject({ changedCategoryIds: [2] })
  expect((await team.admin.get(`${team.workspace}/categories/2`)).body).toMatchObject({
    name: '미분류 (localhost:8082)',
    baseUrl: 'https://x.example',
  })
})

test('services of one computer stay apart when proposals are approved one by one, and documents moved', async () => {
  const users = untitled('http://localhost:8081', 'health users names')
  const orders = untitled('http://localhost:8082', 'health orders bills')
  await approve(users)
  expect(await commit(orders)).toMatchObject({ createdDocumentCount: 3 })
  await team.moveTo(1, 1)
  for (const file of [users, orders]) {
    expect(await send('openapi/preview', file)).toMatchObject({ unchangedDuplicateCount: 3 })
  }
})

test.each([
  ['imported', commit],
  ['approved', approve],
])('a local service finds its %s documents wherever the team has put them', async (_, bring) => {
  await commit(untitled('http://localhost:8080', 'users names'))
  await bring(untitled('http://localhost:8082', 'a b c'))
  await team.moveTo(1, 3, 4, 5)
  const newest = untitled('http://localhost:8082', 'a b c d')
  expect(await commit(newest)).toMatchObject({ createdDocumentCount: 1 })
  expect(await commit(newest)).toMatchObject({ createdDocumentCount: 0 })
})

test('what a file leaves out at another port stays with its service', async () => {
  await commit(untitled('http://localhost:8081', 'a b c info', 'Shop'))
  await commit(untitled('http://localhost:8082', 'a b c', 'Shop'))
  expect(
    await send('openapi/preview', untitled('http://localhost:8081', 'orders info')),
  ).toMatchObject({ duplicateOperationCount: 0 })
  expect(
    await send('openapi/preview', untitled('http://localhost:8082', 'a b c info', 'Shop')),
  ).toMatchObject({ duplicateOperationCount: 4 })
})

test('documents whose local server an earlier program did not keep are found by one that lies there', async () => {
  await commit(untitled('http://localhost:8081', 'users names roles health info'))
  await commit(untitled('http://localhost:8082', 'orders bills'))
  team.server.database.execute('UPDATE documents SET api_server = NULL')
  for (const [moved, paths] of [
    [[1, 2], 'users names roles'],
    [[4, 5], 'users names roles health info'],
  ] as const) {
    await team.moveTo(2, ...moved)
    const file = untitled('http://localhost:8081', paths)
    expect(await commit(file)).toMatchObject({ createdDocumentCount: 0 })
  }
})

test('documents that an earlier program has pushed are known by where most of them lie', async () => {
  await commit(api('Shop', 'https://shop.example'))
  await commit(untitled('https://mail.example', 'health info version', 'Mail'))
  team.server.database.execute(
    'UPDATE documents SET api_title = NULL, api_server = NULL WHERE id > 1',
  )
  await team.moveTo(1, 2)
  const shop = untitled('https://shop.example', 'search info version', 'Shop')
  expect(await send('openapi/preview', shop)).toMatchObject({ duplicateOperationCount: 1 })
})

test('an address that a person has set does not part a file without one from the next', async () => {
  await commit(untitled('', 'a b c'))
  const settings = { baseUrl: 'https://one.example', headers: [] }
  await team.admin.put(`${team.workspace}/categories/1/settings`, settings)
  expect(await send('openapi/preview', untitled('https://two.example', 'a b c'))).toMatchObject({
    duplicateOperationCount: 3,
  })
})

test('an API that came in several files is found at another host, and known by that one from then on', async () => {
  for (const paths of ['a b', 'c d e f']) {
    await commit(untitled('https://dev.shop.example', paths))
  }
  const moved = untitled('https://shop.example', 'c d e f')
  expect(await commit(moved)).toMatchObject({ createdDocumentCount: 0 })
  expect(await send('openapi/preview', untitled('https://shop.example', 'c g'))).toMatchObject({
    duplicateOperationCount: 1,
  })
})

test('a call that services without a server share stays with the one whose category got an address', async () => {
  await commit(untitled('', 'users names health', 'FastAPI', true))
  const categories: { id: number; name: string }[] = (
    await team.admin.get(`${team.workspace}/categories`)
  ).body
  const { id } = categories.find(({ name }) => name === 'health') ?? {}
  const settings = { baseUrl: 'https://users.example', headers: [] }
  await team.admin.put(`${team.workspace}/categories/${id}/settings`, settings)
  const orders = untitled('', 'orders bills health', 'FastAPI', true)
  expect(await send('openapi/preview', orders)).toMatchObject({ duplicateOperationCount: 0 })
})

test('an API is known by its public server, also after a file for the own computer', async () => {
  await commit(music)
  await commit(api('Music', 'http://localhost:8080'))
  expect(await send('openapi/preview', api('Songs', 'https://music.example/v1'))).toMatchObject({
    duplicateOperationCount: 1,
  })
})

test('a late approval puts no local server in the place of a public one', async () => {
  const local = api('Music', 'http://localhost:8080')
  await commit(local)
  const proposed = { ...local, paths: music.paths }
  const [id] = (await commit(proposed, team.worker)).createdDraftIds
  await team.worker.post(`/api/drafts/${id}/request-review`, { comment: 'title' })
  await commit(music)
  expect((await team.admin.post(`/api/drafts/${id}/merge`)).status).toBe(200)
  expect(await send('openapi/preview', api('Songs', 'https://music.example/v1'))).toMatchObject({
    duplicateOperationCount: 1,
  })
})

test('a service without a title is known after people have corrected its paths and port', async () => {
  const file = untitled('http://localhost:8081', 'a b c')
  await commit(file)
  for (const id of [1, 2, 3]) {
    const { body } = await team.admin.get(`/api/documents/${id}`)
    const document = { ...body, endpoint: `/api${body.endpoint}`, expectedLatestVersionNumber: 1 }
    await team.admin.put(`/api/documents/${id}`, { document })
  }
  const settings = { baseUrl: 'http://localhost:9090', headers: [] }
  await team.admin.put(`${team.workspace}/categories/1/settings`, settings)
  expect(await send('openapi/preview', file)).toMatchObject({ unchangedDuplicateCount: 3 })
})

test('a file for another host of its API goes on with the copy for that host', async () => {
  const [dev, prod] = ['https://dev.shop.example', 'https://api.shop.example'].map((url) =>
    untitled(url, 'a b', '상점'),
  ) as [object, object]
  await commit(dev)
  expect(await send('openapi/preview', prod)).toMatchObject({ duplicateOperationCount: 2 })
  // An earlier program made such copies.
  await commit({ ...prod, info: { title: '다른 API' } })
  team.server.database.execute("UPDATE documents SET api_title = '상점'")
  for (const file of [dev, prod]) {
    expect(await send('openapi/preview', file)).toMatchObject({ unchangedDuplicateCount: 2 })
  }
})

test('an analysis changes its own API, and no other with some of the same operations', async () => {
  const common = 'health info version'
  const mail = untitled('https://mail.example', `${common} a b`, 'Mail')
  const shop = `${common} e f g h`
  await commit(mail)
  await commit(untitled('https://shop.example', shop, 'Shop'))
  const analysed = await commit(untitled('', shop, ''), team.admin, { ownCode: true })
  expect(analysed).toMatchObject({ createdDocumentCount: 0 })
  expect(await send('openapi/preview', mail)).toMatchObject({ unchangedDuplicateCount: 5 })
})

test('what a later file leaves out stays with its API, also without title and server', async () => {
  for (const paths of ['users health', 'users']) {
    await commit(untitled('', paths, ''))
  }
  const other = untitled('', 'mails health', 'Mail')
  expect(await send('openapi/preview', other)).toMatchObject({ duplicateOperationCount: 0 })
})

test('copies of an API for two servers stay apart as they grow', async () => {
  for (const [server, paths, createdDocumentCount] of [
    ['https://dev.shop.example', 'a', 1],
    ['https://api.shop.example', 'a b c', 3],
    ['https://dev.shop.example', 'a b c d', 3],
    ['https://api.shop.example', 'a b c d', 1],
  ] as const) {
    expect(await commit(untitled(server, paths, '상점'))).toMatchObject({
      createdDocumentCount,
      updatedDocumentCount: 0,
    })
  }
})

test('what no file has described is found at any path of its host', async () => {
  const { id } = (await team.admin.post(`${team.workspace}/categories`, { name: '사용자' })).body
  const baseUrl = 'https://x.example/users'
  await team.admin.put(`${team.workspace}/categories/${id}/settings`, { baseUrl, headers: [] })
  const document = { title: '직접', method: 'GET', endpoint: '/a', categoryId: id }
  await team.admin.post(`${team.workspace}/documents`, { document })
  expect(await send('openapi/preview', untitled('https://x.example/orders', 'a b'))).toMatchObject({
    duplicateOperationCount: 1,
  })
})

test('a newer file finds its documents after the team gave them another address', async () => {
  const { id } = (await team.admin.post(`${team.workspace}/categories`, { name: '미분류' })).body
  const settings = (baseUrl: string) =>
    team.admin.put(`${team.workspace}/categories/${id}/settings`, { baseUrl, headers: [] })
  // Written by hand: its address alone tells whose it is.
  await settings('https://music.example/v1')
  const written = { title: 'Songs', method: 'GET', endpoint: '/search', categoryId: id }
  await team.admin.post(`${team.workspace}/documents`, { document: written })
  expect(await commit(music)).toMatchObject({ createdDocumentCount: 0 })

  await settings('https://staging.example')
  const newer = api('Music', 'https://music.example/v2', { summary: 'All songs' })
  const more = { ...newer, paths: { ...newer.paths, '/albums': { get: { summary: 'Albums' } } } }
  expect((await send('openapi/preview', more)).warnings).toEqual([
    '기본 URL을 그대로 둔 카테고리: 미분류',
  ])
  expect(await commit(more)).toMatchObject({ updatedDocumentCount: 1, createdDocumentCount: 1 })
  expect(await shown()).toEqual([
    'https://staging.example Albums',
    'https://staging.example All songs',
  ])
})

test('what an editor has proposed is not proposed twice, and found after its approval', async () => {
  expect(await commit(music, team.worker)).toMatchObject({ createdDocumentCount: 1 })
  expect(await send('openapi/preview', music, team.worker)).toMatchObject({
    unchangedDuplicateCount: 1,
  })
  expect(await commit(music, team.worker)).toMatchObject({ skippedDocumentCount: 1 })
  const changed = api('Music', 'https://music.example/v1', { summary: 'All songs' })
  expect(await send('openapi/preview', changed, team.worker)).toMatchObject({
    conflictDuplicateCount: 1,
  })
  expect(await send('openapi/preview', radio, team.worker)).toMatchObject({
    duplicateOperationCount: 0,
  })
  expect(await send('openapi/preview', music)).toMatchObject({ duplicateOperationCount: 0 })

  const [draft] = (await team.worker.get(`${team.workspace}/drafts`)).body
  await team.worker.post(`/api/drafts/${draft.id}/request-review`, { comment: 'new' })
  expect((await team.admin.post(`/api/drafts/${draft.id}/merge`)).status).toBe(200)
  expect(await send('openapi/preview', radio)).toMatchObject({ duplicateOperationCount: 0 })
  expect(await send('openapi/preview', music)).toMatchObject({ unchangedDuplicateCount: 1 })
})

test("a file about the team's own code is known by method and path", async () => {
  await commit(music)
  const described = api('The service', 'http://other.example', { summary: 'Search' })
  expect(await commit(described, team.admin, { ownCode: true })).toMatchObject({
    updatedDocumentCount: 1,
  })
  expect(await send('openapi/preview', music)).toMatchObject({ changedDuplicateCount: 1 })
})

test("a file finds what an analysis of the team's own code has sorted into categories", async () => {
  const code = untitled('', 'users/a users/b orders/a orders/b', 'shop', true)
  await commit(code, team.admin, { ownCode: true })
  const file = untitled('http://localhost:8080', 'users/a orders/a', undefined, true)
  expect(await send('openapi/preview', file)).toMatchObject({ duplicateOperationCount: 2 })
})

test('a file finds what an analysis has described at its server, and no other company does', async () => {
  await commit(untitled('https://x.example', 'a b c'), team.admin, { ownCode: true })
  const file = untitled('https://x.example', 'a d e')
  expect(await send('openapi/preview', file)).toMatchObject({ duplicateOperationCount: 1 })
  const other = untitled('https://y.example', 'a b c')
  expect(await send('openapi/preview', other)).toMatchObject({ duplicateOperationCount: 0 })
})

test('what an API got from the own computer is not taken by another company', async () => {
  for (const [server, paths] of [
    ['https://x.example', 'a b c'],
    ['http://localhost:8080', 'a b c login'],
  ] as const) {
    await commit(untitled(server, paths))
  }
  const other = untitled('https://y.example', 'login d e')
  expect(await send('openapi/preview', other)).toMatchObject({ duplicateOperationCount: 0 })
})

const USERS = 'health users/a users/b users/c'
const ORDERS = 'health orders/a orders/b orders/c'

test.each([
  ['an analysis finds', [[ORDERS, { ownCode: true }]]],
  ['a file describes', [[ORDERS], ['users/a users/b users/c orders/a orders/b orders/c']]],
] as const)('services on one port stay apart when %s documents of both', async (_, between) => {
  const files = [[USERS], ...between, [`${USERS} info`], [`${ORDERS} info`]] as const
  for (const [paths, more] of files) {
    await commit(untitled('http://localhost:8080', paths, undefined, true), team.admin, more)
  }
  expect((await team.admin.get(`${team.workspace}/documents`)).body).toHaveLength(10)
})

test('two operations of a file with the same method and path keep a document each', async () => {
  const titled = (summary: string) => ({ get: { summary } })
  const paths = { '/tiles/': titled('Tile'), '/tiles//': titled('Capabilities') }
  await commit({ ...music, paths: { '/tiles/': titled('Old') } })
  expect(await commit({ ...music, paths })).toMatchObject({
    createdDocumentCount: 1,
    updatedDocumentCount: 1,
  })
  expect(await commit({ ...music, paths })).toMatchObject({ skippedDocumentCount: 2 })
  expect(await shown()).toEqual([
    'https://music.example/v1 Capabilities',
    'https://music.example/v1 Tile',
  ])
})
