import { expect, test } from 'vitest'
import { createGitTeam } from '../testing/gitTeam.ts'
import { openApiText } from '../testing/repositories.ts'

const ORDERS = { 'GET /v1/orders': '목록', 'POST /v1/orders': '생성' }

/** With a file, the connection feeds the category that its import has made. */
async function connected(file?: string) {
  const team = await createGitTeam({ 'src/routes.ts': '// 주문', 'other/routes.ts': '// 환불' })
  const { anna, git } = team
  const source = { documentSource: 'AI_CODE', sourcePath: 'src/', aiProvider: 'claude' }
  if (file) await anna.post(`${team.team}/imports/openapi/commit`, { content: file })
  const target = file && { targetCategoryId: (await team.documents())[0]?.categoryId }
  await team.connect({ ...source, apiPathPrefix: '/v1/', ...target })
  const path = `${git}/connections/1`
  /** As the page does it, up to the preview. */
  async function analyse(content: string) {
    await anna.post(`${path}/sync`)
    const { jobId, commitSha } = (await anna.get(`${path}/ai-source`)).body
    const request = { jobId, commitSha, content }
    const preview = (await anna.post(`${path}/ai-preview`, request)).body
    const apply = () => anna.post(`${path}/ai-apply`, { ...request, baseline: preview.baseline })
    return { jobId, preview, apply }
  }
  return { ...team, path, analyse }
}

test('a commit waits for its analysis, which is previewed and then applied in a name', async () => {
  const { anna, ben, team, path, firstCommit, connection, titles, analyse } = await connected()
  expect((await anna.get(`${path}/ai-source`)).body).toEqual({
    aiProvider: 'claude',
    jobId: 1,
    repositoryPath: 'acme/shop.git',
    commitSha: firstCommit,
    previousCommitSha: null,
    sourcePath: 'src',
    apiPathPrefix: '/v1',
    files: [{ path: 'src/routes.ts', content: '// 주문' }],
  })
  expect((await anna.patch(`${path}/category`, { name: 'A' })).body.code).toBe('NO_CATEGORY_YET')

  const servers = [{ url: 'https://a.example' }]
  const first = await analyse(openApiText({ ...ORDERS, 'GET /v10/orders': '밖' }, { servers }))
  expect(first).toMatchObject({ jobId: 1, preview: { created: 2, nextBaseUrl: servers[0]?.url } })
  expect((await anna.get(`${team}/categories`)).body).toEqual([])
  expect((await first.apply()).body).toEqual({ created: 2, updated: 0 })
  expect(await connection()).toMatchObject({
    headCommitSha: firstCommit,
    latestJob: { status: 'DONE' },
  })
  expect((await anna.get(`${path}/ai-source`)).body.code).toBe('NOTHING_TO_ANALYSE')
  expect((await first.apply()).body.code).toBe('NEWER_COMMIT')
  expect((await ben.get(`${team}/review-drafts/processed`)).body.items[0].actorName).toBe(
    'anna@example.com',
  )
  expect((await anna.get('/api/notifications')).body.notifications).toEqual([])
  expect((await ben.get('/api/notifications')).body.notifications).toHaveLength(1)

  // An analysis may take the address from settings for development.
  const local = { servers: [{ url: 'http://localhost:3000' }] }
  const second = await analyse(openApiText({ 'GET /v1/orders': '주문 목록' }, local))
  expect(second.preview).toMatchObject({
    updated: 1,
    previousBaseUrl: 'https://a.example',
    nextBaseUrl: 'https://a.example',
    operations: [
      {
        status: 'UPDATED',
        before: { title: '목록', status: 'PUBLISHED' },
        after: { title: '주문 목록' },
        changedSections: ['문서 제목'],
      },
    ],
  })
  await second.apply()
  expect(await titles()).toEqual(['주문 목록 v2', '생성 v1'])
  expect((await anna.get(`${team}/categories/1`)).body.baseUrl).toBe('https://a.example')
})

type Team = Awaited<ReturnType<typeof connected>>

test('the files of an API find what an analysis has changed, wherever it lies', async () => {
  const paths = ['orders', 'refunds', 'users', 'carts', 'coupons'].map((name) => `GET /v1/${name}`)
  const file = openApiText(Object.fromEntries(paths.map((path) => [path, path])), {
    servers: [{ url: 'https://shop.example' }],
  })
  const { anna, team, documents, analyse } = await connected(file)
  await (await analyse(openApiText({ 'GET /v1/orders': '주문', 'GET /v1/stock': '재고' }))).apply()
  const elsewhere = (await anna.post(`${team}/categories`, { name: '창고' })).body.id
  const baseUrl = 'https://stock.example'
  await anna.put(`${team}/categories/${elsewhere}/settings`, { baseUrl, headers: [] })
  const [orders] = await documents()
  expect(orders).toMatchObject({ title: '주문', latestVersionNumber: 2 })
  const place = { categoryId: elsewhere, targetIndex: 0, expectedLatestVersionNumber: 2 }
  expect((await anna.put(`/api/documents/${orders?.id}/move`, place)).status).toBe(200)
  const preview = await anna.post(`${team}/imports/openapi/preview`, { content: file })
  expect(preview.body).toMatchObject({ duplicateOperationCount: 5 })
})

test.each<[string, string, (team: Team) => Promise<unknown>]>([
  ['saves a matched document', 'VERSION_CONFLICT', ({ edit }) => edit(1)],
  [
    'changes the category',
    'VERSION_CONFLICT',
    ({ ben, team }) => ben.put(`${team}/categories/1/settings`, { baseUrl: 'https://b.example' }),
  ],
  ['drafts the same', 'OPEN_DRAFT', ({ draft }) => draft(1, { title: '벤' })],
  ['pushes', 'NEWER_COMMIT', ({ push }) => push({ 'src/more.ts': '// 더' })],
])('when somebody %s after the preview, the apply is refused', async (_, code, meanwhile) => {
  const team = await connected()
  await (await team.analyse(openApiText(ORDERS))).apply()
  const { apply } = await team.analyse(openApiText({ 'GET /v1/orders': 'A', 'GET /v1/b': 'B' }))
  await meanwhile(team)
  expect(await apply()).toMatchObject({ status: 409, body: { code } })
  expect((await team.documents()).map(({ title }) => title)).toEqual(['목록', '생성'])
  expect((await team.connection()).latestJob?.status).toBe('AWAITING_AI')
})
