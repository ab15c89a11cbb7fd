import { afterAll, beforeAll, expect, test } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
let ben: Person
let team: string

beforeAll(async () => {
  server = createTestServer()
  anna = await server.person('anna')
  ben = await server.person('ben')
  team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN', [ben.id]: 'WORKER' })}`
})
afterAll(() => server.close())

test('the dashboard counts what is there and sends everybody to a menu they can open', async () => {
  const document = {
    title: '결제 승인',
    documentType: 'API',
    method: 'POST',
    endpoint: '/payments',
  }
  await anna.post(`${team}/documents`, { document })
  await anna.post(`${team}/documents?createInitialVersion=false`, { document })
  server.wait(1000)
  const draft = (await ben.post(`${team}/drafts/new`)).body
  await ben.post(`/api/drafts/${draft.id}/request-review`, { comment: '확인해 주세요' })

  const summary = (await ben.get(`${team}/dashboard-summary`)).body
  expect(summary).toMatchObject({
    categoryCount: 0,
    documentCount: 2,
    uncategorizedDocumentCount: 2,
    firstSaveNeededDocumentCount: 1,
    publishReadyDocumentCount: 1,
    publishedDocumentCount: 0,
    activeDraftCount: 0,
    pendingReviewCount: 1,
    memberCount: 2,
    recentActivities: [
      { type: 'review', tone: 'alert', label: '변경 검토', destination: 'drafts' },
      { type: 'draft', title: draft.title, destination: 'drafts' },
      {
        type: 'document',
        title: '결제 승인',
        note: 'v1 버전을 저장했습니다.',
        destination: 'docs',
      },
    ],
  })
  const [review] = (await anna.get(`${team}/dashboard-summary`)).body.recentActivities
  expect(review.destination).toBe('review-center')
})

test('administrators read the whole log, others what they did themselves', async () => {
  const types = async (person: Person) =>
    (await person.get(`${team}/activities`)).body.map(
      ({ eventType, actorName }: { eventType: string; actorName: string }) =>
        `${actorName} ${eventType}`,
    )
  const bens = ['ben REVIEW_REQUESTED', 'ben DRAFT_CREATED']
  expect(await types(ben)).toEqual(bens)
  expect(await types(anna)).toEqual([...bens, 'anna VERSION_CREATED'])
})

test('a draft is told of only to those who may open it, and leads to where it is', async () => {
  const cleo = await server.person('cleo')
  const eve = await server.person('eve')
  const workspaceId = await server.team({
    [anna.id]: 'ADMIN',
    [ben.id]: 'WORKER',
    [cleo.id]: 'WORKER',
    [eve.id]: 'EDITOR',
  })
  const path = `/api/workspaces/${workspaceId}`
  const start = async (title: string) => {
    const { id } = (await ben.post(`${path}/drafts/new`)).body
    await ben.put(`/api/drafts/${id}`, { title, documentType: 'TEXT', content: '' })
    return `/api/drafts/${id}`
  }
  await start('secret')
  const requested = await start('requested')
  await ben.post(`${requested}/request-review`, { comment: 'please' })
  const rejected = await start('rejected')
  await ben.post(`${rejected}/request-review`, { comment: 'please' })
  await anna.post(`${rejected}/reject`, { reason: 'no' })
  const withdrawn = await start('withdrawn')
  await ben.post(`${withdrawn}/request-review`, { comment: 'please' })
  await ben.post(`${withdrawn}/cancel-review-request`)
  await ben.delete(await start('deleted'))

  const told = async (person: Person) => {
    const { recentActivities } = (await person.get(`${path}/dashboard-summary`)).body
    return recentActivities.map(
      ({ type, title }: { type: string; title: string }) => `${type} ${title}`,
    )
  }
  const all = await told(anna)
  expect(all).toContain('draft secret')
  expect(all).not.toContain('draft deleted')
  expect(all).not.toContain('review withdrawn')
  expect(await told(ben)).toEqual(all)
  expect(await told(eve)).toEqual(['review rejected', 'review requested'])
  expect(await told(cleo)).toEqual([])

  const menusOfRequests = async (person: Person) => {
    const { recentActivities } = (await person.get(`${path}/dashboard-summary`)).body
    return recentActivities
      .filter(({ note }: { note: string }) => note === '변경안의 검토를 요청했습니다.')
      .map(({ title, destination }: Record<string, string>) => `${title}: ${destination}`)
  }
  const approved = await start('approved')
  await ben.post(`${approved}/request-review`, { comment: 'please' })
  await anna.post(`${approved}/merge`)
  const [merged, waiting] = ['approved: docs', 'requested: review-center']
  expect(await menusOfRequests(anna)).toEqual([merged, 'rejected: drafts', waiting])
  expect(await menusOfRequests(eve)).toEqual([merged, 'rejected: review-center', waiting])
  const bens = [merged, 'rejected: drafts', 'requested: drafts']
  expect(await menusOfRequests(ben)).toEqual(bens)
  const elsewhere = (await anna.post(`${path}/categories`, { name: 'elsewhere' })).body.id
  const memberId = (await anna.get(`${path}/members`)).body[1].id
  await anna.put(`${path}/resource-permissions?targetType=CATEGORY&targetId=${elsewhere}`, {
    members: [{ memberId, canEdit: true, canReview: true, canPublish: false }],
  })
  expect((await ben.get('/api/workspaces')).body).toContainEqual(
    expect.objectContaining({ id: workspaceId, canAccessReviewCenter: true }),
  )
  expect(await menusOfRequests(ben)).toEqual(bens)
})

test('the dashboard tells of shares and of offers only those who find them', async () => {
  const targetEmail = 'partner@example.com'
  await server.person('partner')
  const targetWorkspaceId = await server.team({ [anna.id]: 'ADMIN', [ben.id]: 'EDITOR' })
  const [document] = (await anna.get(`${team}/documents`)).body
  const published = `${team}/shared-documents`
  await anna.post(`${published}/publish-latest`, { sourceDocumentIds: [document.id] })
  const [publication] = (await anna.get(published)).body
  for (const target of [
    { targetType: 'USER', targetEmail },
    { targetType: 'WORKSPACE', targetWorkspaceId },
  ]) {
    const share = { publishedDocumentIds: [publication.id], sourceType: 'DOCUMENT', ...target }
    await anna.post(`${published}/shares`, share)
  }

  const dashboard = async (person: Person, workspace: string) =>
    JSON.stringify((await person.get(`${workspace}/dashboard-summary`)).body)
  for (const [workspace, told] of [
    [team, targetEmail],
    [`/api/workspaces/${targetWorkspaceId}`, '새 공유 요청이 도착했습니다.'],
  ] as const) {
    expect(await dashboard(anna, workspace)).toContain(told)
    expect(await dashboard(ben, workspace)).not.toContain(told)
  }
})
