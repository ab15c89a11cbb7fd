import { expect, test, vi } from 'vitest'
import { createGitTeam } from '../testing/gitTeam.ts'
import { openApiText } from '../testing/repositories.ts'
import { Repository } from './repositories.ts'

const file = (...values: Parameters<typeof openApiText>) => ({
  'openapi.json': openApiText(...values),
})
const ORDERS = { 'GET /orders': '목록', 'POST /orders': '생성' }

async function connected(operations: Record<string, string> = ORDERS) {
  const team = await createGitTeam(file(operations, { servers: [{ url: 'https://a.example/' }] }))
  await team.connect()
  return team
}

test('a push changes documents under their ids, and the team hears of it', async () => {
  const { server, anna, ben, team, workspaceId, connection, documents, titles, push } =
    await connected({ ...ORDERS, 'DELETE /orders': '삭제' })
  const [list, , removed] = await documents()
  const category = `${team}/categories/${list?.categoryId}`
  expect((await anna.get(category)).body).toMatchObject({
    name: '주문',
    baseUrl: 'https://a.example',
  })
  const events = vi.spyOn(server.services.hub, 'send')

  const next = { ...ORDERS, 'GET /orders': '주문 목록', 'GET /refunds': '환불' }
  const job = await push(file(next, { servers: [{ url: 'https://b.example' }] }), {
    message: '환불 추가\n\n본문',
  })

  expect(job).toMatchObject({
    status: 'DONE',
    message: '내부 문서 반영 완료 · 신규 1 · 수정 1 · 삭제 1 · 기본 URL 변경',
  })
  expect((await connection()).headCommitSha).toBe(job?.commitSha)
  expect(await titles()).toEqual(['주문 목록 v2', '생성 v1', '환불 v1'])
  expect((await documents()).map((one) => one.sortOrder)).toEqual([0, 1, 2])
  expect((await documents())[0]?.id).toBe(list?.id)
  expect((await anna.get(category)).body.baseUrl).toBe('https://b.example')
  expect(events).toHaveBeenCalledWith([anna.id, ben.id], 'team-workflow-updated', {
    workspaceId,
    deletedCategoryIds: [],
    deletedDocumentIds: [removed?.id],
  })
  expect((await ben.get('/api/notifications')).body.notifications[0]).toMatchObject({
    message: 'Git 커밋의 변경으로 문서 2건이 반영되었습니다.',
    sourceDocumentId: list?.id,
    versionNumber: 2,
  })
  expect((await ben.get(`${team}/activities`)).body[0]).toMatchObject({
    eventType: 'VERSION_CREATED',
    actorName: 'Git 자동 동기화',
  })

  const origin = `main · ${job?.commitSha.slice(0, 7)} · 환불 추가`
  const { items } = (await ben.get(`${team}/review-drafts/processed?size=3`)).body
  expect(items).toMatchObject([
    { sourceDocumentTitle: '삭제', reviewComment: `Git에서 삭제된 API · ${origin}` },
    { sourceDocumentTitle: '환불', changedSections: ['새 문서'], actorName: 'Git 자동 동기화' },
    { changedSections: ['문서 제목'], reviewComment: `Git 자동 승인 · ${origin}` },
  ])
  const [, first] = (await ben.get(`/api/documents/${list?.id}/versions`)).body
  expect((await ben.get(`/api/drafts/${items[2].id}`)).body).toMatchObject({
    title: '주문 목록',
    reviewBaselineVersionId: first.id,
  })
  expect((await ben.get(`${team}/drafts`)).body).toEqual([])
})

test.for(['TEAM', 'PERSONAL'])('a link to a %s workspace tells no commit title', async (scope) => {
  const { server, anna } = await createGitTeam(file(ORDERS))
  const { id } = (await anna.post('/api/workspaces', { name: '상점', scope })).body
  const workspace = `/api/workspaces/${id}`
  await anna.post(`${workspace}/git-automation/connections`, {
    authorizationId: 1,
    branchName: 'main',
    openapiPath: 'openapi.json',
    categoryName: '주문',
  })
  await server.git.work()
  const [document] = (await anna.get(`${workspace}/documents`)).body
  const published = await anna.post(`${workspace}/shared-documents/publish-latest`, {
    sourceDocumentIds: [document.id],
  })
  const [{ publishedDocumentId }] = published.body.items
  const link = await anna.post(`${workspace}/public-links`, {
    targetType: 'DOCUMENT',
    publishedDocumentIds: [publishedDocumentId],
    label: '주문',
  })

  const commentAt = async (path: string) =>
    (await anna.get(`${path}/${publishedDocumentId}/version-comparison`)).body.currentVersion
      .versionComment
  expect(await commentAt(`${workspace}/shared-documents`)).toContain('첫 커밋')
  expect(await commentAt(`/api/public-links/${link.body.token}/documents`)).toBeNull()
})

test('a commit that says the same changes nothing, and one that was seen makes no job', async () => {
  const { server, connection, titles, push } = await connected()
  const job = await push(file(ORDERS))
  expect(job).toMatchObject({ status: 'NO_CHANGE', message: '최신 상태' })
  await server.git.look()
  expect(await connection()).toMatchObject({ latestJob: job, headCommitSha: job?.commitSha })
  expect(await titles()).toEqual(['목록 v1', '생성 v1'])
})

test('only documents of the category are matched, and those below it that are called at its address', async () => {
  const servers = [{ url: 'https://test.example' }]
  const { anna, team, connect, documents } = await createGitTeam(file(ORDERS, { servers }))
  const add = async (path: string, body: object) =>
    (await anna.post(`${team}/${path}`, body)).body.id
  const addCategory = async (parentId: number | null, baseUrl: string) => {
    const id = await add('categories', { name: '주문', parentId })
    await anna.put(`${team}/categories/${id}/settings`, { baseUrl, headers: [] })
    return id
  }
  const targetCategoryId = await addCategory(null, 'https://shop.example')
  const categoryId = await addCategory(targetCategoryId, '')
  const otherApi = await addCategory(targetCategoryId, 'https://pay.example')
  const post = { method: 'POST', endpoint: '/orders' }
  const below = await add('documents', { document: { endpoint: '/orders', categoryId } })
  const others = [
    await add('documents', { document: post }),
    await add('documents', { document: { ...post, categoryId: otherApi } }),
  ]
  await connect({ targetCategoryId })
  expect((await documents()).toSorted((one, other) => one.id - other.id)).toMatchObject([
    { id: below, title: '목록', categoryId, latestVersionNumber: 2 },
    ...others.map((id) => ({ id, latestVersionNumber: 1 })),
    { title: '생성', categoryId: targetCategoryId },
  ])
})

test('of what left the file, only what Git alone made and changed is deleted', async () => {
  const names = ['stays', 'alone', 'edited', 'published', 'drafted']
  const operations = (suffix: string) =>
    Object.fromEntries(names.map((name) => [`GET /${name}`, name + suffix]))
  const { anna, team, documents, titles, push, edit, draft } = await connected(operations(''))
  const [, alone, edited, published, drafted] = await documents()
  await edit(edited?.id)
  const document = { title: 'own', endpoint: '/own', categoryId: edited?.categoryId }
  await anna.post(`${team}/documents`, { document })
  // Git writes last in all of them.
  await push(file({ ...operations('!'), 'GET /own': 'own!' }))
  await anna.post(`${team}/shared-documents/publish-latest`, { sourceDocumentIds: [published?.id] })
  await draft(drafted?.id, { description: '벤' })
  await draft(alone?.id, {})

  await push(file({ 'GET /stays': 'stays!' }))
  expect(await titles()).toEqual([
    'stays! v2',
    'edited! v3',
    'published! v2',
    'drafted! v2',
    'own! v2',
  ])
})

const SYNTAX = 'OpenAPI 문법을 확인해 주세요.'
const manyPaths = Object.fromEntries(Array.from({ length: 5001 }, (_, n) => [`GET /${n}`, '']))

test.each([
  ['no operation', openApiText({}), 'OpenAPI 파일 내용에 API가 하나도 없어 반영하지 않았습니다.'],
  ['no paths', '{"openapi":"3.1.0"}', SYNTAX],
  ['a syntax error', 'openapi: 3.0.0\npaths: {secret', `${SYNTAX} (2행)`],
  ['another kind of file', '{"paths":{"/a":{"get":{}}}}', SYNTAX],
  [
    'a part in another file',
    openApiText({}, { paths: { '/orders': { $ref: 'orders.json' }, '/a': { get: {} } } }),
    '파일 내부 $ref만 지원합니다.',
  ],
  [
    'all paths in another file',
    openApiText({}, { paths: { $ref: 'paths.json' } }),
    '파일 내부 $ref만 지원합니다.',
  ],
  [
    'a path that a merge has left twice',
    'openapi: 3.0.0\npaths:\n  /a: { get: {} }\n  /b: { get: {} }\n  /a: { put: {} }',
    `${SYNTAX} 같은 키가 두 번째로 나옵니다. (5행)`,
  ],
  [
    'an operation that no document can hold',
    openApiText({ [`GET /${'a'.repeat(2001)}`]: '', 'GET /a': '' }),
    'OpenAPI 파일 내용이 너무 커서 반영할 수 없습니다.',
  ],
  [
    'more than an import may have',
    openApiText(ORDERS) + ' '.repeat(20 * 2 ** 20),
    'OpenAPI 파일 내용이 너무 커서 반영할 수 없습니다.',
  ],
  [
    'too many operations',
    openApiText(manyPaths),
    'API가 5,000개를 넘는 문서는 한 번에 가져올 수 없습니다.',
  ],
  ['no file', null, 'OpenAPI 파일 내용을 읽지 못했습니다. 저장소의 파일 경로를 확인해 주세요.'],
])('a push with %s fails, and every document is there', async (_, text, message) => {
  const { anna, team, firstCommit, connection, titles, push } = await connected()
  expect(await push({ 'openapi.json': text })).toMatchObject({ status: 'FAILED', message })
  expect(await titles()).toEqual(['목록 v1', '생성 v1'])
  expect((await connection()).headCommitSha).toBe(firstCommit)
  const [activity] = (await anna.get(`${team}/dashboard-summary`)).body.recentActivities
  expect(activity).toMatchObject({ type: 'git', tone: 'alert', title: '주문' })
})

test('an open draft that changes the same thing fails the whole job by name, until it is gone', async () => {
  const { server, anna, ben, git, connection, documents, titles, push, draft } = await connected()
  const [first, second] = await documents()
  await draft(first?.id, { description: '벤' })
  const inTheWay = await draft(second?.id, { title: '벤' })
  expect(
    await push(file({ 'GET /orders': 'A', 'POST /orders': 'B', 'GET /c': 'C' })),
  ).toMatchObject({
    status: 'FAILED',
    message: '수정 중인 문서가 있어 반영하지 않았습니다: 생성 (ben)',
  })
  expect(await titles()).toEqual(['목록 v1', '생성 v1'])

  await ben.delete(inTheWay)
  await anna.post(`${git}/connections/${(await connection()).id}/sync`)
  await server.git.work()
  expect(await titles()).toEqual(['A v2', 'B v2', 'C v1'])
})

test('a push undoes no edit of what it does not change, and names those that it replaces', async () => {
  const { anna, team, documents, titles, push, edit, draft } = await connected()
  const [list] = await documents()
  await edit(list?.id)
  await draft(list?.id, {})
  expect(await push(file(ORDERS))).toMatchObject({ status: 'NO_CHANGE' })
  await push(file({ ...ORDERS, 'GET /orders': '주문' }))
  const document = `/api/documents/${list?.id}`
  expect((await anna.get(document)).body).toMatchObject({ title: '주문', description: '벤' })
  expect(await titles()).toEqual(['주문 v3', '생성 v1'])

  const openApi = JSON.parse(openApiText({ ...ORDERS, 'GET /orders': '주문' }))
  openApi.paths['/orders'].get.description = '새 설명'
  const job = await push({ 'openapi.json': JSON.stringify(openApi) }, { message: '설명' })
  const note = `Git 자동 승인 · main · ${job?.commitSha.slice(0, 7)} · 설명 · 직접 고친 내용 대체: 문서 설명`
  expect((await anna.get(`${document}/versions`)).body[0]).toMatchObject({ versionComment: note })
  const { items } = (await anna.get(`${team}/review-drafts/processed`)).body
  expect(items[0]).toMatchObject({ reviewComment: note })
})

type Team = Awaited<ReturnType<typeof connected>>

/** Does something after a job has begun and before it writes. */
async function whileRunning({ server, shop }: Team, meanwhile: () => Promise<unknown>) {
  const titleOf = vi.spyOn(Repository.prototype, 'titleOf').mockImplementationOnce(async () => {
    await meanwhile()
    return ''
  })
  shop.push(file({ 'GET /late': 'late' }))
  await server.git.look()
  await server.git.work()
  titleOf.mockRestore()
}

test('a push that changes the address of a category undoes nobody who waits for its review', async () => {
  const { anna, ben, team, documents, push } = await connected()
  const category = `categories/${(await documents())[0]?.categoryId}`
  const ask = async (person: typeof anna, change: object) => {
    const { body } = await person.post(`/api/${category}/drafts/start`)
    const draft = `/api/category-drafts/${body.id}`
    await person.put(draft, { ...body, ...change })
    await person.post(`${draft}/request-review`, { comment: 'x' })
    return draft
  }
  const guide = await ask(ben, { guideContent: '<p>벤</p>' })
  const address = await ask(anna, { baseUrl: 'https://anna.example' })
  await push(file(ORDERS, { servers: [{ url: 'https://b.example' }] }))

  expect((await anna.get(guide)).body).toMatchObject({
    baseUrl: 'https://b.example',
    changedSections: ['안내문'],
    replacedSections: [],
  })
  expect((await anna.get(address)).body).toMatchObject({
    changedSections: ['기본 URL'],
    replacedSections: [{ section: '기본 URL', versionNumber: 2 }],
  })
  for (const draft of [guide, address]) await anna.post(`${draft}/merge`)
  expect((await anna.get(`${team}/${category}`)).body).toMatchObject({
    baseUrl: 'https://anna.example',
    guideContent: '<p>벤</p>',
  })
})

test.each([
  ['https://b.example', 'https://proxy.example', 'https://proxy.example'],
  ['http://localhost:8080', 'https://a.example', 'https://a.example'],
  ['https://b.example', 'https://a.example', 'https://b.example'],
])('a push with the address %s after a person has saved %s leaves %s', async (url, saved, left) => {
  const { anna, team, documents, push } = await connected()
  const category = `${team}/categories/${(await documents())[0]?.categoryId}`
  await anna.put(`${category}/settings`, { baseUrl: saved, headers: [] })
  await push(file(ORDERS, { servers: [{ url }] }))
  expect((await anna.get(category)).body.baseUrl).toBe(left)
})

test.each<[string, (team: Team) => string, string[], string | undefined]>([
  ['disconnecting', ({ git }) => `${git}/connections/1`, ['목록 v1', '생성 v1'], undefined],
  ['revoking', ({ git }) => `${git}/repositories/1`, ['목록 v1', '생성 v1'], 'CANCELED'],
  ['deleting the category', ({ team }) => `${team}/categories/1`, [], 'CANCELED'],
])('%s stops a running job and all later ones', async (_, pathOf, titles, status) => {
  const team = await connected()
  await whileRunning(team, () => team.anna.delete(pathOf(team)))
  expect((await team.push(file({ 'GET /later': 'later' })))?.status).toBe(status)
  expect(await team.titles()).toEqual(titles)
})

test('of the pushes during a job only the newest is applied', async () => {
  const team = await connected()
  let shown: string | undefined
  await whileRunning(team, async () => {
    shown = (await team.connection()).latestJob?.status
    for (const title of ['skipped', 'newest']) {
      team.shop.push(file({ 'GET /late': title }))
      await team.server.git.look()
    }
  })
  expect(await team.titles()).toEqual(['newest v2'])
  expect(shown).toBe('RUNNING')
})
