import { expect, test } from 'vitest'
import { createGitTeam } from '../testing/gitTeam.ts'
import { openApiText } from '../testing/repositories.ts'

const file = (...values: Parameters<typeof openApiText>) => ({
  'openapi.json': openApiText(...values),
})
const ORDERS = { 'GET /orders': '목록', 'GET /orders/{id}': '상세' }

async function connected(operations: Record<string, string> = ORDERS) {
  const team = await createGitTeam(file(operations))
  await team.connect()
  const { server, anna, shop } = team
  return {
    ...team,
    remove: async (title: string) => {
      const document = (await team.documents()).find((one) => one.title === title)
      await anna.delete(`/api/documents/${document?.id}`)
    },
    /** Somebody presses the button of the card. */
    sync: async () => {
      await anna.post(`${team.git}/connections/1/sync`)
      await server.git.work()
    },
    /** The branch gets another history, or none. */
    rewrite: async (commit: string | null) => {
      const words = commit === null ? ['-d', 'refs/heads/main'] : ['refs/heads/main', commit]
      shop.git(['update-ref', ...words])
      await server.git.look()
      await server.git.work()
    },
  }
}

type Team = Awaited<ReturnType<typeof connected>>

test.each<[string, (team: Team) => Promise<unknown>]>([
  ['of another file', ({ push }) => push({ 'README.md': '상점' })],
  ['that changes it', ({ push }) => push(file({ ...ORDERS, 'GET /orders/{number}': '한 건' }))],
  [
    'after one that failed',
    async ({ push }) => {
      await push({ 'openapi.json': '{' })
      await push(file({ ...ORDERS, 'GET /orders': '주문' }))
    },
  ],
  [
    'that mends a path which was applied when the file had it twice',
    async ({ server, shop, push }) => {
      const twice = 'paths:\n  /orders: {}\n  /orders/{id}: { get: {} }\n  /orders: { get: {} }'
      const commit = shop.push({ 'openapi.json': twice })
      await server.services.database.write(
        (writer) => writer.run`UPDATE git_connections SET head_commit_sha = ${commit}`,
      )
      await push(file(ORDERS))
    },
  ],
  [
    'of another history',
    ({ shop, rewrite }) => rewrite(shop.push(file(ORDERS), { branch: 'next' })),
  ],
  [
    'that was there before the branch was gone',
    async ({ firstCommit, rewrite }) => {
      await rewrite(null)
      await rewrite(firstCommit)
    },
  ],
])('a deleted document stays away after a push %s', async (_, change) => {
  const team = await connected()
  await team.remove('상세')
  await change(team)
  expect(['DONE', 'NO_CHANGE']).toContain((await team.connection()).latestJob?.status)
  expect(await team.documents()).toHaveLength(1)
})

test.each(['\n    get:\n      summary: 상세', ' {\n      get: { summary: 상세 }\n    }'])(
  'a deleted document stays away, however a file in YAML writes it: %j',
  async (written) => {
    const { push, remove, titles } = await connected()
    const inYaml = (title: string) => ({
      'openapi.json': `openapi: 3.0.0
paths:
  /orders:
    get:
      summary: ${title}
  /orders/{id}:${written}`,
    })
    await push(inYaml('목록'))
    await remove('상세')
    await push(inYaml('주문'))
    expect(await titles()).toEqual(['주문 v2'])
  },
)

test('a deleted document comes back with its operation, or when somebody asks for all of the file', async () => {
  const { connect, push, remove, sync, titles } = await connected()
  await remove('상세')
  await push(file({ 'GET /orders': '목록' }))
  await push(file(ORDERS))
  expect(await titles()).toEqual(['목록 v1', '상세 v1'])

  await remove('상세')
  await sync()
  expect(await titles()).toEqual(['목록 v1', '상세 v1'])

  await remove('상세')
  await push({ 'openapi.json': null, 'moved.json': openApiText(ORDERS) })
  await connect({ targetCategoryId: 1, openapiPath: 'moved.json' })
  expect(await titles()).toEqual(['목록 v1', '상세 v1'])
})

test('a deleted document comes back where Git has thrown away what was applied', async () => {
  const { shop, remove, rewrite, titles } = await connected()
  await remove('상세')
  const commit = shop.push(file(ORDERS), { branch: 'next' })
  shop.git(['update-ref', 'refs/heads/main', commit])
  shop.git(['gc', '--quiet', '--prune=now'])
  await rewrite(commit)
  expect(await titles()).toEqual(['목록 v1', '상세 v1'])
})

test("pushes go on when the file's only document was deleted or lies elsewhere", async () => {
  const { anna, team, documents, push, remove, titles } = await connected({ 'GET /a': 'a' })
  const [first] = await documents()
  await anna.put(`/api/documents/${first?.id}/move`, {
    categoryId: null,
    targetIndex: 0,
    expectedLatestVersionNumber: 1,
  })
  await push(file({ 'GET /a': 'A' }))
  expect(await titles()).toEqual(['A v3'])

  const document = { title: 'own', endpoint: '/own', categoryId: first?.categoryId }
  await anna.post(`${team}/documents`, { document })
  await remove('A')
  expect(await push(file({ 'GET /a': 'B' }))).toMatchObject({ status: 'NO_CHANGE' })
  expect(await titles()).toEqual(['own v1'])
})

test('a job names once what stays although its operation has left the file', async () => {
  const published = Object.fromEntries([...'abcdef'].map((name) => [`GET /${name}`, name]))
  const { anna, team, documents, push } = await connected({ ...published, 'GET /g': 'g' })
  const [corrected, ...others] = (await documents()).toReversed()
  const sourceDocumentIds = others.map(({ id }) => id)
  await anna.post(`${team}/shared-documents/publish-latest`, { sourceDocumentIds })
  await anna.put(`/api/documents/${corrected?.id}`, {
    document: { title: 'g', method: 'GET', endpoint: '/v1/g', expectedLatestVersionNumber: 1 },
  })

  expect((await push(file(published)))?.message).toBe(
    '최신 상태 · 파일에 더 이상 없어 그대로 둔 API 1: g',
  )
  expect((await push({ 'README.md': '상점' }))?.message).toBe('최신 상태')
  const servers = [{ url: 'https://a.example' }]
  expect((await push(file({ 'GET /new': 'new' }, { servers })))?.message).toBe(
    '내부 문서 반영 완료 · 신규 1 · 수정 0 · 삭제 0 · 기본 URL 유지 (배포한 문서나 다른 API도 쓰는 주소) · 파일에 더 이상 없어 그대로 둔 API 6: a, b, c, d, e',
  )
})

const OTHER_API = {
  openapi: '3.0.0',
  info: { title: '결제' },
  servers: [{ url: 'https://pay.example' }],
  paths: { '/orders': { get: { summary: '결제한 주문' } } },
}

test('a push changes no other API below its category, also where somebody has a draft of it', async () => {
  const { anna, team, connect, draft, titles } = await createGitTeam(file(ORDERS))
  const targetCategoryId = (await anna.post(`${team}/categories`, { name: '상점' })).body.id
  await anna.post(`${team}/imports/openapi/commit`, { content: JSON.stringify(OTHER_API) })
  const [, { id }] = (await anna.get(`${team}/categories`)).body
  await anna.put(`${team}/categories/${id}/move`, { parentId: targetCategoryId, targetIndex: 0 })
  await draft(1, { title: '벤' })
  await connect({ targetCategoryId })
  expect((await titles()).sort()).toEqual(['결제한 주문 v1', '목록 v1', '상세 v1'])
})

/** The id of Ben's membership. */
async function benIn({ anna, team }: Team): Promise<number> {
  const [, ben] = (await anna.get(`${team}/members`)).body
  return ben.id
}

async function demoteBen(team: Team) {
  await team.anna.put(`${team.team}/members/${await benIn(team)}/role`, { role: 'VIEWER' })
}

test.each<[string, string, (team: Team, draft: string) => Promise<unknown>]>([
  ['waits for a decision', 'FAILED', async () => {}],
  ['waits, though its author may only read by now', 'FAILED', demoteBen],
  [
    'was rejected',
    'DONE',
    ({ anna }, draft) => anna.post(`${draft}/reject`, { reason: '설명이 없습니다' }),
  ],
  [
    'its author can no longer reach',
    'DONE',
    async (team, draft) => {
      await team.ben.post(`${draft}/cancel-review-request`)
      await demoteBen(team)
    },
  ],
  [
    'a former member has left',
    'DONE',
    async (team) => team.anna.delete(`${team.team}/members/${await benIn(team)}`),
  ],
])('a push that changes the same as a draft that %s is %s', async (_, status, decide) => {
  const team = await connected()
  const { anna, ben, draft, documents, push } = team
  const [list] = await documents()
  const path = await draft(list?.id, { title: '벤' })
  await ben.post(`${path}/request-review`, { comment: '검토' })
  await decide(team, path)
  expect((await push(file({ ...ORDERS, 'GET /orders': '주문' })))?.status).toBe(status)
  expect((await anna.get(path)).body.title).toBe('벤')
})

test('who reviews one category can open what its pushes changed, and nothing that has been moved away', async () => {
  const team = await connected()
  const { anna, ben, documents, push } = team
  const [moved] = await documents()
  await push(file({ 'GET /orders': '주문' }))
  const place = { categoryId: null, targetIndex: 0, expectedLatestVersionNumber: 2 }
  await anna.put(`/api/documents/${moved?.id}/move`, place)
  await demoteBen(team)
  const grant = { memberId: await benIn(team), canEdit: false, canReview: true, canPublish: false }
  const category = `targetType=CATEGORY&targetId=${moved?.categoryId}`
  await anna.put(`${team.team}/resource-permissions?${category}`, { members: [grant] })
  const history = `${team.team}/review-drafts/processed`
  expect((await ben.get(history)).body.items).toHaveLength(3)
  const { items } = (await anna.get(history)).body
  const titles = items.map(async ({ id }: { id: number }) => {
    return (await ben.get(`/api/drafts/${id}`)).body.title
  })
  expect(await Promise.all(titles)).toEqual(['상세', undefined, '상세', '목록'])
})

test('a rejected draft counts again when its author asks for a review, which names what it replaces', async () => {
  const { anna, ben, draft, documents, push } = await connected()
  const [list] = await documents()
  const path = await draft(list?.id, { title: '벤' })
  const ask = () => ben.post(`${path}/request-review`, { comment: '검토' })
  await ask()
  await anna.post(`${path}/reject`, { reason: '중복' })
  await push(file({ ...ORDERS, 'GET /orders': '주문' }))
  expect((await ask()).body.replacedSections).toEqual([{ section: '문서 제목', versionNumber: 2 }])
  expect((await push(file({ ...ORDERS, 'GET /orders': '모든 주문' })))?.message).toBe(
    '수정 중인 문서가 있어 반영하지 않았습니다: 주문 (ben)',
  )
})

test('an import finds what pushes brought in all categories into which the team has sorted it', async () => {
  const first = { 'GET /orders': '목록', 'GET /users': '회원' }
  const { server, anna, team, documents, push } = await connected(first)
  server.wait(1)
  await push(
    file({ ...first, 'POST /orders': '생성', 'POST /users': '가입', 'PUT /users': '수정' }),
  )
  const { id: categoryId } = (await anna.post(`${team}/categories`, { name: '회원' })).body
  for (const { id, endpoint } of await documents()) {
    if (endpoint !== '/users') continue
    const move = { categoryId, targetIndex: 0, expectedLatestVersionNumber: 1 }
    await anna.put(`/api/documents/${id}/move`, move)
  }
  const content = openApiText({ 'GET /orders': '목록', 'POST /users': '가입' })
  expect((await anna.post(`${team}/imports/openapi/preview`, { content })).body).toMatchObject({
    duplicateOperationCount: 2,
  })
})

test('another API with the same operations leaves those of pushes alone', async () => {
  const shared = { 'GET /health': '상태', 'GET /version': '버전', 'GET /metrics': '지표' }
  const { anna, team } = await connected(shared)
  const more = { info: { title: '결제' }, servers: [{ url: 'https://pay.example' }] }
  const content = openApiText({ ...shared, 'GET /payments': '결제' }, more)
  expect((await anna.post(`${team}/imports/openapi/preview`, { content })).body).toMatchObject({
    duplicateOperationCount: 0,
  })
})
