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

test('new documents follow their group to where the team has put it', async () => {
  await send('commit', shop(FIRST))
  const partner = await add('파트너')
  await move('주문', partner, '주문 API')
  await move('회원', partner)
  expect((await preview(shop(NEWER))).categories).toEqual([
    ['파트너 / 주문 API', '/orders /orders/new'],
    ['파트너 / 회원', '/users'],
    ['파트너 / 장바구니', '장바구니!', '/carts'],
  ])
  expect(await send('commit', shop(NEWER))).toMatchObject({ createdCategoryCount: 1 })
  expect(await categories()).toHaveLength(4)
  expect((await preview(shop(NEWER))).categories).toContainEqual(['파트너 / 장바구니', '/carts'])
})

test('a new group lies in the category in which the team has gathered all others', async () => {
  await send('commit', shop(FIRST))
  const gathered = await add('상점')
  for (const id of [1, 2]) {
    const target = { categoryId: gathered, targetIndex: 0, expectedLatestVersionNumber: 1 }
    await team.admin.put(`/api/documents/${id}/move`, target)
  }
  expect((await preview(shop(NEWER))).categories).toEqual([
    ['상점', '/orders /users /orders/new'],
    ['상점 / 장바구니', '장바구니!', '/carts'],
  ])
})

test('a folder of a collection is known by what lies in it', async () => {
  const request = { name: '조회', request: 'https://shop.example/orders' }
  const ask = async (step: string, ...folders: readonly string[]) => {
    const item = [{ name: '상점', item: folders.map((name) => ({ name, item: [request] })) }]
    const content = JSON.stringify({ info: { name: '모음' }, item })
    return (await team.admin.post(`${team.workspace}/imports/postman/${step}`, { content })).body
  }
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
      '관리자가 먼저 만들어야 하는 카테고리: 회원, 장바구니',
    ],
  })
  await send('commit', file, team.worker)
  const drafts = (await team.worker.get(`${team.workspace}/drafts`)).body
  expect(drafts.filter((one: { categoryId: number | null }) => one.categoryId)).toHaveLength(2)
  expect(await categories()).toHaveLength(1)
})
