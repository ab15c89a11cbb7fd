import { beforeEach, expect, test } from 'vitest'
import { createEmptyTeam, type EmptyTeam } from '../../testing/emptyTeam.ts'

let team: EmptyTeam

beforeEach(async () => {
  team = await createEmptyTeam()
  return () => team.server.close()
})

/** Each operation by its path, with its tag. */
const shop = (operations: Readonly<Record<string, string>>, url = 'https://shop.example') => ({
  openapi: '3.0.0',
  info: { title: '상점' },
  servers: [{ url }],
  tags: [...new Set(Object.values(operations))].map((name) => ({ name, description: `${name}!` })),
  paths: Object.fromEntries(
    Object.entries(operations).map(([path, tag]) => [path, { get: { tags: [tag] } }]),
  ),
})

const send = async (step: string, file: object, person = team.admin) =>
  (
    await person.post(`${team.workspace}/imports/openapi/${step}`, {
      content: JSON.stringify(file),
    })
  ).body

/** The names of the preview's categories, each with its description and its paths. */
async function preview(file: object, person = team.admin) {
  const { categories, uncategorizedOperations, warnings } = await send('preview', file, person)
  const pathsOf = (operations: readonly { readonly endpoint: string }[]) =>
    operations.map(({ endpoint }) => endpoint).join(' ')
  return {
    categories: categories.map(
      (one: { name: string; description: string | null; operations: { endpoint: string }[] }) =>
        [one.name, one.description, pathsOf(one.operations)].filter((text) => text !== null),
    ),
    uncategorized: pathsOf(uncategorizedOperations),
    warnings,
  }
}

const categories = async (): Promise<{ id: number; name: string; parentId: number | null }[]> =>
  (await team.admin.get(`${team.workspace}/categories`)).body

async function add(name: string): Promise<number> {
  return (await team.admin.post(`${team.workspace}/categories`, { name })).body.id
}

async function move(name: string, parentId: number, newName = name) {
  const id = (await categories()).find((one) => one.name === name)?.id
  const category = `${team.workspace}/categories/${id}`
  await team.admin.put(`${category}/move`, { parentId, targetIndex: 0 })
  await team.admin.put(category, { name: newName })
}

const FIRST = { '/orders': '주문', '/users': '회원' }
const NEWER = { ...FIRST, '/orders/new': '주문', '/carts': '장바구니' }

/** Each category by its names from the top. */
async function paths(): Promise<readonly string[]> {
  const all = await categories()
  const pathOf = (id: number | null): string => {
    const one = all.find((category) => category.id === id)
    return one ? `${pathOf(one.parentId)}/${one.name}` : ''
  }
  return all.map(({ id }) => pathOf(id)).sort()
}

test('a new API lies in one category, wherever that is moved', async () => {
  expect((await preview(shop(FIRST))).categories).toEqual([
    ['상점 / 주문', '주문!', '/orders'],
    ['상점 / 회원', '회원!', '/users'],
  ])
  expect(await send('commit', shop(FIRST))).toMatchObject({ createdCategoryCount: 3 })
  expect(await send('commit', shop(FIRST))).toMatchObject({ createdCategoryCount: 0 })

  await move('상점', await add('파트너'), '가게')
  const newer = shop(NEWER, 'https://shop.example/v2')
  expect(await send('commit', newer)).toMatchObject({
    createdCategoryCount: 1,
    changedCategoryIds: [2, 3],
  })
  const own = [
    '/파트너',
    '/파트너/가게',
    '/파트너/가게/장바구니',
    '/파트너/가게/주문',
    '/파트너/가게/회원',
  ]
  expect(await paths()).toEqual(own)

  // Other APIs that are called the same.
  await send('commit', shop(FIRST, 'https://a.example'))
  await send('commit', shop(FIRST, 'https://b.example'))
  expect(await paths()).toEqual([
    '/상점',
    '/상점 (b.example)',
    '/상점 (b.example)/주문',
    '/상점 (b.example)/회원',
    '/상점/주문',
    '/상점/회원',
    ...own,
  ])
})

test('what a person has written draws only its own group of a new API', async () => {
  await add('운영')
  const categoryId = await add('계정')
  await move('계정', 1)
  const document = { title: '내 계정', method: 'GET', endpoint: '/users', categoryId }
  await team.admin.post(`${team.workspace}/documents`, { document })
  await send('commit', shop(NEWER))
  expect(await paths()).toEqual(['/상점', '/상점/장바구니', '/상점/주문', '/운영', '/운영/계정'])
})

const ORDERS = { '/orders': '주문' }

test.each<[string, readonly string[], readonly object[], object, readonly string[]]>([
  ['has one group', [], [shop(ORDERS)], {}, ['/주문']],
  ['has no title', [], [{ ...shop(FIRST), info: { title: 'FastAPI' } }], {}, ['/주문', '/회원']],
  ["is the team's own code", [], [shop(FIRST)], { ownCode: true }, ['/주문', '/회원']],
  ['lacks one category', ['주문', '회원'], [shop(NEWER)], {}, ['/장바구니', '/주문', '/회원']],
  ['lies at the top', [], [shop(ORDERS), shop(NEWER)], {}, ['/장바구니', '/주문', '/회원']],
])('no category is made for an API that %s', async (_, present, files, more, expected) => {
  for (const name of present) await add(name)
  for (const file of files) {
    const content = JSON.stringify(file)
    await team.admin.post(`${team.workspace}/imports/openapi/commit`, { content, ...more })
  }
  expect(await paths()).toEqual(expected)
})

test.each(['상점', ''])('new documents of the API "%s" follow their group', async (title) => {
  const api = (operations: typeof FIRST) => ({ ...shop(operations), info: { title } })
  await send('commit', api(FIRST))
  const partner = await add('파트너')
  await move('주문', partner, '주문 API')
  await move('회원', partner)
  expect((await preview(api(NEWER))).categories).toEqual([
    ['파트너 / 주문 API', '/orders /orders/new'],
    ['파트너 / 회원', '/users'],
    ['파트너 / 장바구니', '장바구니!', '/carts'],
  ])
  expect(await send('commit', api(NEWER))).toMatchObject({ createdCategoryCount: 1 })
  expect((await preview(api(NEWER))).categories).toContainEqual(['파트너 / 장바구니', '/carts'])
})

test('a new group lies in the category in which the team has gathered all others', async () => {
  await send('commit', shop(FIRST))
  const gathered = await add('상점')
  await team.moveTo(gathered, 1, 2)
  expect((await preview(shop(NEWER))).categories).toEqual([
    ['상점', '/orders /users /orders/new'],
    ['상점 / 장바구니', '장바구니!', '/carts'],
  ])
})

test('half of the documents in the category of another API draw no new ones there', async () => {
  const url = 'https://users.example'
  await send('commit', { ...shop({ '/me': '계정' }, url), info: { title: '회원' } })
  const proposed = { '/orders': '주문', '/orders/old': '주문' }
  await send('commit', shop(proposed), team.worker)
  for (const { id } of (await team.worker.get(`${team.workspace}/drafts`)).body) {
    await team.worker.post(`/api/drafts/${id}/request-review`, { comment: 'new' })
    await team.admin.post(`/api/drafts/${id}/merge`)
  }
  await team.moveTo(1, 2)
  const newer = shop({ ...proposed, '/orders/new': '주문' })
  expect((await preview(newer)).categories).toContainEqual(['주문', '주문!', '/orders/new'])
})

test('a document of another API in the category of most does not drive new ones out', async () => {
  const orders = { '/a': '주문', '/b': '주문', '/c': '주문', '/d': '주문' }
  await send('commit', shop(orders))
  const users = shop({ '/me': '계정' }, 'https://users.example')
  await send('commit', { ...users, info: { title: '회원' } })
  await team.moveTo(await add('옛것'), 1)
  await team.moveTo(await add('시험'), 2)
  await team.moveTo(1, 5)
  const newer = shop({ ...orders, '/new': '주문' })
  expect((await preview(newer)).categories).toContainEqual(['주문', '/c /d /new'])
})

const folders = (...names: readonly string[]) =>
  names.map((name) => {
    return { name, item: [{ name: '조회', request: `https://shop.example/${name}` }] }
  })

async function sendCollection(step: string, item: readonly object[]) {
  const content = JSON.stringify({ info: { name: '모음' }, item })
  return (await team.admin.post(`${team.workspace}/imports/postman/${step}`, { content })).body
}

test('several folders of a collection lie together, and later ones beside them', async () => {
  await sendCollection('commit', folders('주문', '회원'))
  expect(await paths()).toEqual(['/모음', '/모음/주문', '/모음/회원'])
  await move('모음', await add('파트너'), '가게')
  await sendCollection('commit', folders('주문', '환불', '배송'))
  expect(await paths()).toEqual([
    '/파트너',
    '/파트너/가게',
    '/파트너/가게/배송',
    '/파트너/가게/주문',
    '/파트너/가게/환불',
    '/파트너/가게/회원',
  ])
})

test('a folder of a collection is known by what lies in it', async () => {
  const ask = (step: string, ...names: readonly string[]) =>
    sendCollection(step, [{ name: '상점', item: folders(...names) }])
  await ask('commit', '주문')
  await move('상점', await add('파트너'), '가게')
  expect((await ask('preview', '주문', '환불')).categories).toMatchObject([
    { name: '파트너 / 가게 / 주문' },
    { name: '파트너 / 가게 / 환불' },
  ])
})

test('who only proposes learns which categories are missing', async () => {
  await add('주문')
  const file = { ...shop(NEWER), paths: { ...shop(NEWER).paths, '/health': { get: {} } } }
  expect(await preview(file, team.worker)).toEqual({
    categories: [['주문', '/orders /orders/new']],
    uncategorized: '/users /carts /health',
    warnings: [
      '기본 URL을 그대로 둔 카테고리: 주문',
      '관리자가 먼저 만들어야 하는 카테고리: 상점 / 회원, 상점 / 장바구니, 상점 / 미분류',
    ],
  })
  await send('commit', file, team.worker)
  const drafts = (await team.worker.get(`${team.workspace}/drafts`)).body
  expect(drafts.filter((one: { categoryId: number | null }) => one.categoryId)).toHaveLength(2)
  expect(await categories()).toHaveLength(1)
})
