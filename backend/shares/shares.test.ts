import { beforeEach, expect, test } from 'vitest'
import type { DirectShare } from '../../contract/api/shares.ts'
import { listen } from '../testing/listen.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
/** Publishes in her team, which Greta only reads. */
let anna: Person
let greta: Person
/** Works elsewhere, with Wilma, who administrates nothing. */
let paul: Person
let wilma: Person
let teamId: number
let partnerId: number
let team: string

beforeEach(async () => {
  server = createTestServer({ limits: true })
  anna = await server.person('anna')
  greta = await server.person('greta')
  paul = await server.person('paul')
  wilma = await server.person('wilma')
  teamId = await server.team({ [anna.id]: 'ADMIN', [greta.id]: 'VIEWER' })
  partnerId = await server.team({ [paul.id]: 'ADMIN', [wilma.id]: 'VIEWER' })
  team = `/api/workspaces/${teamId}`
  return () => server.close()
})

interface Published {
  readonly id: number
  readonly sourceDocumentId: number
}

async function publish(title: string, categoryId: number | null = null): Promise<Published> {
  const document = { documentType: 'API', title, categoryId }
  const { id } = (await anna.post(`${team}/documents`, { document })).body
  return publishLatest(id)
}

async function publishLatest(documentId: number): Promise<Published> {
  server.wait(1000)
  const [latest] = (await anna.get(`/api/documents/${documentId}/versions`)).body
  return (await anna.post(`/api/documents/${documentId}/versions/${latest.id}/publish`)).body
}

async function publishNext({ sourceDocumentId }: Published) {
  const { body } = await anna.get(`/api/documents/${sourceDocumentId}`)
  const document = {
    ...body,
    title: `${body.title}+`,
    expectedLatestVersionNumber: body.latestVersionNumber,
  }
  await anna.put(`/api/documents/${sourceDocumentId}`, { document })
  await publishLatest(sourceDocumentId)
}

const toPaul = { targetType: 'USER', targetEmail: ' Paul@Example.com ' }
const toPartner = () => ({ targetType: 'WORKSPACE', targetWorkspaceId: partnerId })

const share = (
  target: object,
  documents: readonly Published[],
  sourceType = 'DOCUMENT',
  sharer = anna,
) =>
  sharer.post(`${team}/shared-documents/shares`, {
    publishedDocumentIds: documents.map(({ id }) => id),
    sourceType,
    ...target,
  })

const from = (workspaceId: number) => `?workspaceId=${workspaceId}`
const requests = async (person: Person, query = '') =>
  (await person.get(`/api/received-shared-documents/requests${query}`)).body
const received = async (person: Person, query = '') =>
  (await person.get(`/api/received-shared-documents${query}`)).body
const answer = (person: Person, how: 'accept' | 'decline', shareIds: readonly number[]) =>
  person.post(`/api/received-shared-documents/requests/${how}`, { shareIds })
const inbox = async (person: Person) => (await person.get('/api/notifications')).body.notifications
const sent = async () => (await anna.get(`${team}/shared-documents/shares`)).body

test('what somebody has or still has to answer is not offered again', async () => {
  const documents = [await publish('one'), await publish('two'), await publish('three')]
  const first = await share(toPaul, documents.slice(0, 2))
  expect(first.body).toEqual({
    targetType: 'USER',
    targetLabel: 'paul@example.com',
    createdCount: 2,
    skippedCount: 0,
    mailSent: false,
    mailStatusMessage: '메일 발송이 설정되지 않았습니다.',
  })
  expect(server.mails).toMatchObject([{ to: 'paul@example.com' }])
  expect(server.mails[0]?.text).toContain('/#/received-shared?email=paul%40example.com')

  const [request] = await requests(paul)
  expect(request).toMatchObject({
    title: 'one',
    documentCount: 2,
    sharedByUsername: 'anna@example.com',
  })
  const [acceptedId, declinedId] = request.shareIds
  await answer(paul, 'accept', [acceptedId])
  expect(await inbox(paul)).toHaveLength(1)
  await answer(paul, 'decline', [declinedId])
  expect(await inbox(paul)).toHaveLength(0)

  expect((await share(toPaul, documents)).body).toMatchObject({ createdCount: 2, skippedCount: 1 })
  expect((await share(toPaul, documents)).body).toMatchObject({
    createdCount: 0,
    skippedCount: 3,
    mailSent: false,
    mailStatusMessage: null,
  })
  expect(server.mails).toHaveLength(2)
  expect((await sent()).map((one: typeof request) => one.shareStatus).sort()).toEqual([
    'ACCEPTED',
    'PENDING',
    'PENDING',
  ])
})

test('a category is one request to the administrators of a workspace, and then everybody’s there', async () => {
  const { id: outer } = (await anna.post(`${team}/categories`, { name: '결제' })).body
  const { id: inner } = (await anna.post(`${team}/categories`, { name: '환불', parentId: outer }))
    .body
  const documents = [await publish('취소', inner), await publish('승인', outer)]
  await publish('수수료', (await anna.post(`${team}/categories`, { name: '정산' })).body.id)
  await share(toPartner(), documents, 'CATEGORY')

  expect(await inbox(wilma)).toEqual([])
  expect(await inbox(paul)).toMatchObject([
    {
      type: 'PENDING_SHARE_REQUESTED',
      title: '결제',
      message: 'anna님이 카테고리 문서 2건의 공유를 요청했습니다.',
      targetWorkspaceId: partnerId,
      sourceDocumentId: documents[0]?.sourceDocumentId,
    },
  ])
  expect([await requests(paul), await requests(wilma, from(partnerId))]).toEqual([[], []])
  const [request] = await requests(paul, from(partnerId))
  expect(request).toMatchObject({
    title: '결제',
    categoryPath: ['결제'],
    targetWorkspaceName: '팀',
  })
  expect(request.shareId).toBe(Math.min(...request.shareIds))

  const refused = await answer(wilma, 'accept', request.shareIds)
  expect(refused.body).toEqual({ code: 'NOT_FOUND', message: '공유 요청을 찾을 수 없습니다.' })
  const preview = (path: string) =>
    wilma.get(
      `/api/received-shared-documents/category-preview${from(partnerId)}&sourceWorkspaceId=${teamId}${path}`,
    )
  expect(await received(wilma, from(partnerId))).toEqual([])
  expect((await preview(`&categoryPath=${encodeURI('결제')}`)).status).toBe(404)
  expect((await answer(paul, 'accept', request.shareIds)).body).toEqual({ updatedCount: 2 })
  expect((await answer(paul, 'decline', request.shareIds)).body).toEqual({ updatedCount: 0 })

  expect(await received(wilma)).toEqual([])
  expect(await received(wilma, from(partnerId))).toHaveLength(2)
  expect((await received(anna, from(partnerId))).code).toBe('NOT_MEMBER')
  const below = await preview(
    `&categoryPath=${encodeURI('결제')}&categoryPath=${encodeURI('환불')}`,
  )
  expect(below.body).toMatchObject({ sourceWorkspaceId: teamId, categoryPath: ['결제', '환불'] })
  for (const name of ['환불', '정산']) {
    const { body } = await preview(`&categoryPath=${encodeURI(name)}`)
    expect(body.code).toBe('CATEGORY_NOT_FOUND')
  }
})

test('an accepted document follows every publication until the user has looked at it', async () => {
  const document = await publish('결제')
  await share(toPaul, [document])
  await share(toPartner(), [document])
  const both = await requests(paul, from(partnerId))
  server.wait(1000)
  await answer(
    paul,
    'accept',
    both.flatMap((request: { shareIds: number[] }) => request.shareIds),
  )
  const find = async () => (await received(paul, from(partnerId)))[0]
  const isUpdated = async () => {
    const { publishedAt, latestSharedAt } = await find()
    return publishedAt > latestSharedAt
  }
  expect(await isUpdated()).toBe(false)
  const accepted = await find()
  expect(accepted.receivedVia).toHaveLength(2)
  expect(accepted.deliveredAt).toBe(accepted.latestSharedAt)

  await publishNext(document)
  expect(await isUpdated()).toBe(true)
  const dashboard = (await paul.get(`/api/workspaces/${partnerId}/dashboard-summary`)).body
  expect(dashboard).toMatchObject({ receivedDocumentCount: 1, receivedUpdateCount: 1 })
  const [first] = await inbox(paul)
  expect(first).toMatchObject({ versionNumber: 2, targetWorkspaceId: null, title: '결제+' })
  expect(await inbox(wilma)).toMatchObject([{ targetWorkspaceId: partnerId }])
  await publishNext(document)
  expect(await inbox(paul)).toMatchObject([{ id: first.id, versionNumber: 3 }])

  server.wait(1000)
  await paul.post(`/api/received-shared-documents/${document.id}/seen`)
  expect(await isUpdated()).toBe(false)
  const seen = await find()
  expect(seen.deliveredAt).toBe(seen.publishedAt)
  expect(await sent()).toMatchObject([{ versionNumber: 3 }, { versionNumber: 3 }])
})

test('a declined share keeps the version that was declined', async () => {
  const document = await publish('결제')
  await share(toPaul, [document])
  const [{ shareIds }] = await requests(paul)
  await answer(paul, 'decline', shareIds)
  await publishNext(document)
  expect(await sent()).toMatchObject([{ shareStatus: 'DECLINED', versionNumber: 1, title: '결제' }])
  expect((await paul.get(`/api/received-shared-documents/${document.id}`)).body.message).toBe(
    '받은 문서를 찾을 수 없습니다.',
  )
})

test.each<[string, (document: Published) => Promise<unknown>]>([
  [
    'taken back',
    async () => {
      const shareIds = (await sent()).map(({ shareId }: { shareId: number }) => shareId)
      const { body } = await anna.post(`${team}/shared-documents/shares/revoke`, { shareIds })
      expect(body).toEqual({ removedCount: 1 })
    },
  ],
  ['deleted', (document) => anna.delete(`/api/documents/${document.sourceDocumentId}`)],
  ['deleted with its workspace', () => anna.delete(team)],
])('a shared document that is %s is gone from those who had it, with its news', async (_, end) => {
  const document = await publish('결제')
  await share(toPaul, [document])
  const [{ shareIds }] = await requests(paul)
  await answer(paul, 'accept', shareIds)
  await publishNext(document)
  expect(await inbox(paul)).toHaveLength(1)
  const impact = async () =>
    (await anna.get(`/api/documents/${document.sourceDocumentId}/impact`)).body
  expect(await impact()).toMatchObject({ directShareCount: 1, publicLinkCount: 0 })

  await end(document)
  expect([await received(paul), await inbox(paul)]).toEqual([[], []])
})

test('news of a version goes with the last share that was accepted', async () => {
  const document = await publish('결제')
  await share(toPaul, [document])
  const [{ shareIds }] = await requests(paul)
  await answer(paul, 'accept', shareIds)
  await share(toPartner(), [document])
  await publishNext(document)
  await anna.post(`${team}/shared-documents/shares/revoke`, { shareIds })
  expect(await inbox(paul)).toMatchObject([{ type: 'PENDING_SHARE_REQUESTED' }])
})

test('a renamed category reaches the windows of those who read in it', async () => {
  const { id } = (await anna.post(`${team}/categories`, { name: '결제' })).body
  await share(toPaul, [await publish('승인', id)])
  const [pauls, gretas] = [await listen(server, paul.cookie), await listen(server, greta.cookie)]
  await anna.put(`${team}/categories/${id}`, { name: '정산' })
  const updated = ['published-documents-updated', { workspaceId: teamId }]
  await expect.poll(() => gretas.events).toContainEqual(updated)
  await expect.poll(() => pauls.events).toHaveLength(3)
  expect(pauls.events.at(-1)).toMatchObject(['notifications', { unreadCount: 1 }])
})

test('whoever leaves a team loses its news, and nobody any other', async () => {
  const [forAll, forWilma] = [await publish('결제'), await publish('환불')]
  await share(toPartner(), [forAll])
  await answer(paul, 'accept', (await requests(paul, from(partnerId)))[0].shareIds)
  await publishNext(forAll)
  await share({ targetType: 'USER', targetEmail: 'wilma@example.com' }, [forWilma])
  await wilma.post(`/api/workspaces/${partnerId}/leave`)
  expect(await inbox(wilma)).toMatchObject([{ title: '환불' }])
  expect(await inbox(paul)).toMatchObject([{ title: '결제+' }])
  const { body } = await paul.post('/api/notifications/read', { notificationIds: [] })
  expect(body.unreadCount).toBe(1)
})

test('a former administrator’s bell keeps all news but the requests to the team', async () => {
  const members = `/api/workspaces/${partnerId}/members`
  const [, { id }] = (await paul.get(members)).body
  const become = (role: string) => paul.put(`${members}/${id}/role`, { role })
  await become('ADMIN')
  const accepted = await publish('결제')
  await share(toPartner(), [accepted])
  await answer(paul, 'accept', (await requests(paul, from(partnerId)))[0].shareIds)
  await publishNext(accepted)
  await share(toPartner(), [await publish('정산')])
  await share({ targetType: 'USER', targetEmail: 'wilma@example.com' }, [await publish('환불')])
  const { events } = await listen(server, wilma.cookie)
  await become('EDITOR')
  expect(await inbox(wilma)).toMatchObject([{ title: '환불' }, { title: '결제+' }])
  expect(await inbox(paul)).toMatchObject([{ title: '정산' }, { title: '결제+' }])
  const counted = ['notifications', expect.objectContaining({ unreadCount: 2 })]
  await expect.poll(() => events).toContainEqual(counted)
})

test('the sender’s team hears when a workspace that it shared with is deleted', async () => {
  await share(toPartner(), [await publish('결제')])
  const { events } = await listen(server, greta.cookie)
  await paul.delete(`/api/workspaces/${partnerId}`)
  const updated = ['share-management-updated', { workspaceId: teamId }]
  await expect.poll(() => events).toContainEqual(updated)
  expect(await sent()).toEqual([])
})

test('an offer waits for whoever signs up with its address', async () => {
  const target = { targetType: 'USER', targetEmail: 'nora@example.com' }
  await share(target, [await publish('결제')])
  expect(await sent()).toMatchObject([
    { targetUsername: 'nora@example.com', targetDisplayName: null },
  ])
  const nora = await server.person('nora')
  // That she has an account now is none of the sender's business.
  expect(await sent()).toMatchObject([{ targetDisplayName: null }])
  const [{ shareIds }] = await requests(nora)
  await answer(nora, 'accept', shareIds)
  expect(await sent()).toMatchObject([{ shareStatus: 'ACCEPTED', targetDisplayName: 'nora' }])
})

test('half a delivery is none: one wrong document or recipient refuses all', async () => {
  const [own, other] = [await publish('own'), await publish('other')]
  const message = async (target: object, documents: readonly Published[]) =>
    (await share(target, documents)).body.message
  expect(await message(toPaul, [])).toBe('공유할 문서를 선택해 주세요.')
  expect(await message(toPaul, [own, { ...other, id: 999 }])).toBe('배포 문서를 찾을 수 없습니다.')
  expect(await message({ targetType: 'USER', targetEmail: 'paul' }, [own])).toBe(
    '이메일 형식으로 입력해 주세요.',
  )
  expect(await message({ targetType: 'WORKSPACE', targetWorkspaceId: teamId }, [own])).toBe(
    '현재 워크스페이스에는 공유할 수 없습니다.',
  )
  await server.change(
    ({ database }) => database.run`UPDATE workspaces SET sample = 1 WHERE id = ${partnerId}`,
  )
  for (const targetWorkspaceId of [999, partnerId]) {
    expect(await message({ targetType: 'WORKSPACE', targetWorkspaceId }, [own])).toBe(
      '공유할 워크스페이스를 찾을 수 없습니다.',
    )
  }

  const memberId = (await anna.get(`${team}/members`)).body[1].id
  await anna.put(
    `${team}/resource-permissions?targetType=DOCUMENT&targetId=${own.sourceDocumentId}`,
    {
      members: [{ memberId, canEdit: false, canReview: false, canPublish: true }],
    },
  )
  const refused = await share(toPaul, [own, other], 'DOCUMENT', greta)
  expect([refused.status, refused.body.message]).toEqual([403, '문서를 공유할 권한이 없습니다.'])
  expect(await sent()).toEqual([])
  expect((await share(toPaul, [own], 'DOCUMENT', greta)).body.createdCount).toBe(1)
})

test('a workspace has only a number for those who may have guessed it', async () => {
  const documents = [await publish('결제'), await publish('환불')]
  const told = async () => {
    const { targetLabel } = (await share(toPartner(), documents)).body
    const { recentActivities } = (await anna.get(`${team}/dashboard-summary`)).body
    const rows: DirectShare[] = await sent()
    const names = rows.flatMap((row) => [row.targetLabel, row.targetWorkspaceName])
    return { targetLabel, newest: recentActivities[0].title, names }
  }
  const number = `#${partnerId}`
  const unknown = {
    targetLabel: number,
    newest: `${number} · 결제 v1`,
    names: [number, null, number, null],
  }
  expect(await told()).toEqual(unknown)
  const [{ shareIds }] = await requests(paul, from(partnerId))
  await answer(paul, 'decline', shareIds)
  expect(await told()).toMatchObject({ targetLabel: number })

  const [again] = await requests(paul, from(partnerId))
  await answer(paul, 'accept', again.shareIds.slice(1))
  expect(await told()).toMatchObject({ targetLabel: '팀', names: Array(4).fill('팀') })
})

test('whoever is a member there shares by name, which a colleague does not learn', async () => {
  const own = await server.team({ [paul.id]: 'ADMIN', [anna.id]: 'VIEWER' })
  const target = { targetType: 'WORKSPACE', targetWorkspaceId: own }
  expect((await share(target, [await publish('결제')])).body.targetLabel).toBe('팀')
  expect(await sent()).toMatchObject([{ targetLabel: '팀', targetWorkspaceName: '팀' }])
  const gretas = (await anna.get(`${team}/members`)).body[1].id
  await anna.put(`${team}/members/${gretas}/role`, { role: 'ADMIN' })
  const [seen] = (await greta.get(`${team}/shared-documents/shares`)).body
  expect(seen).toMatchObject({ targetLabel: `#${own}`, targetWorkspaceName: null })
})

test('an account sends twenty requests an hour to workspaces that have accepted none', async () => {
  const [first, second] = [await publish('결제'), await publish('환불')]
  const status = async (target: object = toPartner()) => (await share(target, [second])).status
  await share(toPartner(), [first])
  const [{ shareIds }] = await requests(paul, from(partnerId))
  const strangers = {
    targetType: 'WORKSPACE',
    targetWorkspaceId: await server.team({ [paul.id]: 'ADMIN' }),
  }
  for (let count = 1; count < 20; count++) expect(await status(strangers)).toBe(200)
  expect([await status(strangers), await status(), await status(toPaul)]).toEqual([429, 429, 200])
  await answer(paul, 'accept', shareIds)
  expect([await status(strangers), await status()]).toEqual([429, 200])
  server.wait(60 * 60_000)
  expect(await status(strangers)).toBe(200)
})
