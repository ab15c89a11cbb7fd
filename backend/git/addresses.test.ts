import { expect, test } from 'vitest'
import { createGitTeam } from '../testing/gitTeam.ts'
import { openApiText } from '../testing/repositories.ts'

const ORDERS = { 'GET /orders': '목록', 'POST /orders': '생성' }
const A = 'https://a.shop.example'
const B = 'https://b.shop.example'
const LOCAL = 'http://localhost:8080'

const textAt = (url: string) => openApiText(ORDERS, { servers: [{ url }] })

const CHANGED = '내부 문서 반영 완료 · 신규 0 · 수정 0 · 삭제 0 · 기본 URL 변경'
const KEPT = '최신 상태 · 기본 URL 유지 (배포한 문서나 다른 API도 쓰는 주소)'

/** A branch feeds the category "주문", which lies in "상점"; the first push names the address A. */
async function connected({
  above,
  before,
}: {
  readonly above: string | null
  readonly before: string
}) {
  const team = await createGitTeam({ 'openapi.json': textAt(before) })
  const { anna, team: path } = team
  const add = async (name: string, parentId?: number): Promise<number> =>
    (await anna.post(`${path}/categories`, { name, parentId })).body.id
  const outer = await add('상점')
  const inner = await add('주문', outer)
  const setAddress = (id: number, baseUrl: string | null) =>
    anna.put(`${path}/categories/${id}/settings`, { baseUrl, headers: [] })
  await setAddress(outer, above)
  await team.connect({ targetCategoryId: inner })
  return {
    ...team,
    setAddress: (baseUrl: string | null) => setAddress(inner, baseUrl),
    pushAt: async (url: string) => (await team.push({ 'openapi.json': textAt(url) }))?.message,
    importAt: async (url: string) => {
      const content = textAt(url)
      const preview = await anna.post(`${path}/imports/openapi/preview`, { content })
      await anna.post(`${path}/imports/openapi/commit`, { content })
      return preview.body
    },
    /** Its own, and the one at which its documents are called. */
    addresses: async () => {
      const { body } = await anna.get(`${path}/categories/${inner}`)
      return [body.baseUrl, body.effectiveBaseUrl]
    },
  }
}

type Team = Awaited<ReturnType<typeof connected>>

const publish = async ({ anna, team, documents }: Team) => {
  const sourceDocumentIds = (await documents()).map(({ id }) => id)
  await anna.post(`${team}/shared-documents/publish-latest`, { sourceDocumentIds })
}
const addOtherApi = async ({ anna, team }: Team) => {
  const categoryId = 1
  const document = { title: '환불', method: 'GET', endpoint: '/refunds', categoryId }
  await anna.post(`${team}/documents`, { document })
}
const writeBelow = async ({ anna, team }: Team) => {
  const { body } = await anna.post(`${team}/categories`, { name: '조회', parentId: 2 })
  const document = { title: '환불', endpoint: '/refunds', categoryId: body.id }
  await anna.post(`${team}/documents`, { document })
}
const nothing = async () => {}

test.each<[string, string | null, (team: Team) => Promise<unknown>, string, string, unknown[]]>([
  ['follows the file', null, nothing, B, CHANGED, [B, B]],
  ['follows it with what people wrote below', null, writeBelow, B, CHANGED, [B, B]],
  ['stays where partners read it', null, publish, B, KEPT, [A, A]],
  ['stays public', null, nothing, LOCAL, '최신 상태', [A, A]],
  ['stays as a person set it above', A, nothing, B, '최신 상태', [null, A]],
  ['stays public above', A, nothing, LOCAL, '최신 상태', [null, A]],
])('the address of a category %s after a push', async (...given) => {
  const [, above, meanwhile, url, message, addresses] = given
  const team = await connected({ above, before: A })
  await meanwhile(team)
  expect(await team.pushAt(url)).toBe(message)
  expect(await team.addresses()).toEqual(addresses)
})

test('an address that a file gave above follows pushes, unless another API has it, too', async () => {
  const team = await connected({ above: A, before: A })
  team.server.database.execute('UPDATE categories SET file_base_url = base_url')
  expect(await team.pushAt(B)).toBe(CHANGED)
  expect(await team.addresses()).toEqual([null, B])
  await addOtherApi(team)
  expect(await team.pushAt(A)).toBe(KEPT)
  expect(await team.addresses()).toEqual([null, B])
})

test('published documents get no address from a push into a category above theirs', async () => {
  const team = await connected({ above: null, before: '' })
  await publish(team)
  team.shop.push({ 'shop.json': textAt(A) }, { branch: 'shop' })
  await team.server.git.look()
  await team.connect({ branchName: 'shop', openapiPath: 'shop.json', targetCategoryId: 1 })
  expect(await team.addresses()).toEqual([null, null])
})

test('an import finds pushed documents, and leaves their address to the pushes', async () => {
  const team = await connected({ above: null, before: A })
  for (const url of [B, A]) {
    expect(await team.importAt(url)).toMatchObject({
      unchangedDuplicateCount: 2,
      changedCategoryCount: 0,
      warnings: url === B ? ['기본 URL을 그대로 둔 카테고리: 상점 / 주문'] : [],
    })
    expect(await team.addresses()).toEqual([A, A])
  }
  expect(await team.pushAt(B)).toBe(CHANGED)
})

test('a push into the category of another API mixes their documents for no later file', async () => {
  const at = (server: string, operations: Readonly<Record<string, string>>) =>
    openApiText(operations, {
      info: { title: server },
      servers: [{ url: `https://${server}.shop.example` }],
    })
  const mail = { 'GET /health': '메일 상태', 'GET /mails': '메일' }
  const pushed = { 'GET /health': '주문 상태', 'GET /orders': '주문', 'GET /users': '주문자' }
  const { anna, team, documents, connect } = await createGitTeam({
    'openapi.json': at('orders', pushed),
  })
  const imports = `${team}/imports/openapi`
  await anna.post(`${imports}/commit`, { content: at('mail', mail) })
  const [first] = await documents()
  await connect({ targetCategoryId: first?.categoryId })
  const grown = at('mail', { ...mail, 'GET /users': '수신자' })
  const { body } = await anna.post(`${imports}/preview`, { content: grown })
  expect(body).toMatchObject({ duplicateOperationCount: 1, unchangedDuplicateCount: 1 })
})
