import { beforeEach, expect, test, vi } from 'vitest'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let admin: Person
let editor: Person
let worker: Person
let viewer: Person
let workspaceId: number

beforeEach(async () => {
  server = createTestServer()
  admin = await server.person('admin')
  editor = await server.person('editor')
  worker = await server.person('worker')
  viewer = await server.person('viewer')
  workspaceId = await server.team({
    [admin.id]: 'ADMIN',
    [editor.id]: 'EDITOR',
    [worker.id]: 'WORKER',
    [viewer.id]: 'VIEWER',
  })
  return () => server.close()
})

const order = { title: '주문 조회', method: 'GET', endpoint: '/orders' }

async function addDocument(document: object = order) {
  return (await admin.post(`/api/workspaces/${workspaceId}/documents`, { document })).body
}

async function addCategory(name: string) {
  const path = `/api/workspaces/${workspaceId}/categories`
  return (await admin.post(path, { name, parentId: null })).body
}

/** Takes the place of what the person was granted on the category before. */
async function grant(person: Person, categoryId: number, rights: object) {
  const base = `/api/workspaces/${workspaceId}`
  const members: { id: number; userId: number }[] = (await admin.get(`${base}/members`)).body
  const memberId = members.find(({ userId }) => userId === person.id)?.id
  await admin.put(`${base}/resource-permissions?targetType=CATEGORY&targetId=${categoryId}`, {
    members: [{ memberId, canEdit: false, canReview: false, canPublish: false, ...rights }],
  })
}

const processed = (query = '') =>
  `/api/workspaces/${workspaceId}/review-drafts/processed?${new URLSearchParams(query)}`

test('a draft tells who changed it last, until its author does', async () => {
  const { body } = await worker.post(`/api/workspaces/${workspaceId}/drafts/new`)
  const savedBy = async () =>
    (await worker.get(`/api/workspaces/${workspaceId}/drafts`)).body[0].savedBy
  expect(await savedBy()).toBeNull()
  await admin.put(`/api/drafts/${body.id}`, order)
  expect(await savedBy()).toBe('admin@example.com')
  await worker.put(`/api/drafts/${body.id}`, order)
  expect(await savedBy()).toBeNull()
})

test('a change is rejected, improved and approved, and the author hears of it', async () => {
  const document = await addDocument()
  const { body: draft } = await worker.post(`/api/documents/${document.id}/drafts/start`)
  const path = `/api/drafts/${draft.id}`
  expect(draft).toMatchObject({ status: 'WORKING', actorName: 'worker@example.com' })
  expect(draft.changedSections).toEqual([])
  expect((await worker.post(`${path}/request-review`, { comment: '봐 주세요' })).body.code).toBe(
    'NO_CHANGES',
  )

  const saved = await worker.put(path, { ...order, title: '주문 목록', endpoint: '/orders/all' })
  expect(saved.body.changedSections).toEqual(['문서 제목', '메서드·경로'])
  expect((await worker.post(`${path}/request-review`, { comment: '  ' })).body.code).toBe(
    'COMMENT_REQUIRED',
  )
  await worker.post(`${path}/request-review`, { comment: ' 목록으로 바꿉니다 ' })
  const again = await worker.post(`/api/documents/${document.id}/drafts/start`)
  expect(again).toMatchObject({ status: 409, body: { code: 'REVIEW_PENDING' } })
  expect((await admin.get(`/api/documents/${document.id}`)).body.pendingReviewCount).toBe(1)

  expect((await worker.post(`${path}/merge`)).body.code).toBe('REVIEW_FORBIDDEN')
  expect((await editor.post(`${path}/reject`, { reason: '' })).body.code).toBe('REASON_REQUIRED')
  await editor.post(`${path}/reject`, { reason: '설명이 없습니다' })
  const back = await worker.post(`/api/documents/${document.id}/drafts/start`)
  expect(back.body).toMatchObject({
    id: draft.id,
    status: 'REJECTED',
    isOpen: true,
    title: '주문 목록',
  })

  await worker.put(path, { ...order, title: '주문 목록', description: '모든 주문' })
  const asked = await worker.post(`${path}/request-review`, { comment: '설명을 넣었습니다' })
  expect(asked.body).toMatchObject({ rejectionReason: '설명이 없습니다' })
  // Meanwhile the official document moves on: the reviewer compares with what is official now.
  await admin.put(`/api/documents/${document.id}`, {
    document: { ...order, title: '급한 수정', expectedLatestVersionNumber: 1 },
  })
  const [latest] = (await editor.get(`/api/documents/${document.id}/versions`)).body
  expect((await editor.get(path)).body.reviewBaselineVersionId).toBe(latest.id)

  server.wait(1000)
  const merged = await editor.post(`${path}/merge`)
  expect(merged.body).toMatchObject({ title: '주문 목록', latestVersionNumber: 3 })
  expect(merged.body.publishedVersionNumber).toBeNull()
  const [version] = (await editor.get(`/api/documents/${document.id}/versions`)).body
  expect(version.versionComment).toBe('설명을 넣었습니다')
  expect((await worker.get(path)).body).toMatchObject({
    status: 'MERGED',
    rejectionReason: null,
    reviewBaselineVersionId: latest.id,
  })
  const { notifications } = (await worker.get('/api/notifications')).body
  expect(notifications).toMatchObject([
    { type: 'DOCUMENT_APPROVED', sourceDocumentId: document.id, versionNumber: 3 },
  ])

  expect((await worker.delete(path)).body.code).toBe('DRAFT_MERGED')
  expect((await worker.post(`${path}/hide-from-drafts`)).status).toBe(204)
  expect((await worker.get(`/api/workspaces/${workspaceId}/drafts`)).body).toEqual([])
  expect((await editor.get(processed())).body).toMatchObject({
    items: [{ id: draft.id }, { status: 'REJECTED', rejectionReason: '설명이 없습니다' }],
    totalCount: 2,
    overallCount: 2,
    hasNext: false,
  })
})

test('of the approved drafts of a document the newest is listed, and hidden with the older ones', async () => {
  let start = `/api/workspaces/${workspaceId}/drafts/new`
  const approve = async (author: Person, title: string) => {
    const { body: draft } = await author.post(start)
    await author.put(`/api/drafts/${draft.id}`, { ...order, title })
    await author.post(`/api/drafts/${draft.id}/request-review`, { comment: title })
    const { body: document } = await admin.post(`/api/drafts/${draft.id}/merge`)
    start = `/api/documents/${document.id}/drafts/start`
    server.wait(1000)
    return draft.id
  }
  const listed = async (person: Person) => {
    const { body } = await person.get(`/api/workspaces/${workspaceId}/drafts`)
    return body.map((draft: { sourceDocumentTitle: string }) => draft.sourceDocumentTitle)
  }
  await approve(editor, '첫째')
  await approve(worker, '둘째')
  const third = await approve(editor, '셋째')
  const fourth = await approve(worker, '넷째')
  await editor.post(start)
  expect(await listed(admin)).toEqual(['넷째', '넷째'])
  expect(await listed(editor)).toEqual(['넷째', '셋째'])
  expect(await listed(worker)).toEqual(['넷째'])

  await editor.post(`/api/drafts/${third}/hide-from-drafts`)
  expect(await listed(editor)).toEqual(['넷째'])
  expect(await listed(worker)).toEqual(['넷째'])
  await worker.post(`/api/drafts/${fourth}/hide-from-drafts`)
  expect([await listed(worker), await listed(admin)]).toEqual([[], ['넷째']])

  const fifth = await approve(worker, '다섯째')
  await approve(editor, '여섯째')
  const events = vi.spyOn(server.services.hub, 'send')
  await admin.post(`/api/drafts/${fifth}/hide-from-drafts`)
  expect(events.mock.calls).toEqual([
    [[admin.id, worker.id], 'team-workflow-updated', { workspaceId }],
  ])
  expect([await listed(worker), await listed(admin)]).toEqual([[], ['여섯째']])
  expect((await admin.get(processed())).body.totalCount).toBe(6)
})

test('an approved new document takes the last place of its category', async () => {
  const category = await addCategory('주문')
  await addDocument({ ...order, title: '새 API 문서 1', categoryId: category.id })
  const created = await worker.post(
    `/api/workspaces/${workspaceId}/drafts/new?categoryId=${category.id}`,
  )
  expect(created.body).toMatchObject({
    title: '새 API 문서 2',
    method: 'GET',
    endpoint: '/new-endpoint',
    sourceDocumentId: null,
    changedSections: ['새 문서'],
    reviewBaselineVersionId: null,
  })
  const path = `/api/drafts/${created.body.id}`
  await worker.post(`${path}/request-review`, { comment: '새 문서' })
  const merged = await editor.post(`${path}/merge`)
  expect(merged.body).toMatchObject({
    categoryId: category.id,
    sortOrder: 1,
    latestVersionNumber: 1,
  })
  expect((await worker.get(path)).body.sourceDocumentId).toBeNull()
  // What happened before the document existed belongs to its history, too.
  const history = server.database.reader.count`
    SELECT count(*) FROM activities WHERE document_id = ${merged.body.id}`
  expect(history).toBe(3)

  await admin.delete(`/api/documents/${merged.body.id}`)
  expect((await worker.get(`/api/workspaces/${workspaceId}/drafts`)).body).toEqual([])
  expect((await editor.get(processed())).body.totalCount).toBe(1)
})

test('an approval makes no version of what somebody else has saved since', async () => {
  const { id } = await addDocument()
  const { body: draft } = await worker.post(`/api/documents/${id}/drafts/start`)
  const renamed = { ...order, title: '주문 목록' }
  await worker.put(`/api/drafts/${draft.id}`, renamed)
  await worker.post(`/api/drafts/${draft.id}/request-review`, { comment: '목록입니다' })
  await admin.put(`/api/documents/${id}`, {
    document: { ...renamed, expectedLatestVersionNumber: 1 },
  })
  const { status, body } = await editor.post(`/api/drafts/${draft.id}/merge`)
  expect([status, body.latestVersionNumber]).toEqual([200, 2])
})

test('a merge does not undo a move, and an untouched draft follows its document', async () => {
  const [from, to] = [await addCategory('a'), await addCategory('b')]
  const document = await addDocument({ ...order, categoryId: from.id })
  const start = async () => (await worker.post(`/api/documents/${document.id}/drafts/start`)).body
  const draft = await start()
  await admin.put(`/api/documents/${document.id}/move`, {
    categoryId: to.id,
    targetIndex: 0,
    expectedLatestVersionNumber: 1,
  })
  await admin.put(`/api/documents/${document.id}`, {
    document: { ...order, title: '새 제목', categoryId: to.id, expectedLatestVersionNumber: 2 },
  })
  expect(await start()).toMatchObject({
    id: draft.id,
    title: '새 제목',
    categoryId: to.id,
    changedSections: [],
  })

  const path = `/api/drafts/${draft.id}`
  await worker.put(path, { ...order, title: '고친 제목', categoryId: from.id })
  await worker.post(`${path}/request-review`, { comment: '제목' })
  expect((await editor.post(`${path}/merge`)).body).toMatchObject({
    title: '고친 제목',
    categoryId: to.id,
  })
})

test('a category changes through its own drafts, without a notification', async () => {
  const category = await addCategory('결제')
  const start = `/api/categories/${category.id}/drafts/start`
  expect((await worker.post(start)).body.code).toBe('CATEGORY_EDIT_FORBIDDEN')
  const document = await addDocument()
  expect(document.id).toBe(category.id)
  await editor.post(`/api/documents/${document.id}/drafts/start`)
  const { body: draft } = await editor.post(start)
  const path = `/api/category-drafts/${draft.id}`
  const change = {
    name: '결제와 환불',
    baseUrl: ' https://pay.example/ ',
    headers: [{ keyName: 'X-Shop', valueExample: '7' }, { keyName: ' ' }],
    guideContent: '<p>안내</p>',
  }
  expect((await editor.put(path, change)).body).toMatchObject({
    sourceCategoryName: '결제',
    name: '결제와 환불',
    baseUrl: 'https://pay.example',
    changedSections: ['카테고리 이름', '기본 URL', '공통 헤더', '안내문'],
  })
  expect((await admin.post(`${path}/merge`)).body.code).toBe('MERGE_NOT_REQUESTED')
  await editor.post(`${path}/request-review`, { comment: '환불' })
  expect((await admin.post(`${path}/merge`)).body).toMatchObject({
    id: category.id,
    name: '결제와 환불',
    effectiveBaseUrl: 'https://pay.example',
    headers: [{ id: 10_000_000 + category.id * 1000, keyName: 'X-Shop' }],
    documentCount: 0,
  })
  expect((await editor.get('/api/notifications')).body.unreadCount).toBe(0)
  // The ids of both kinds are separate things.
  expect((await editor.get(`/api/drafts/${draft.id}`)).body.code).toBe('DRAFT_NOT_FOUND')
})

const forBoth = test.each([
  {
    code: 'VERSION_CONFLICT',
    drafts: '/api/drafts',
    content: (title: string) => ({ ...order, title }),
    begin: async () => {
      const source = `/api/documents/${(await addDocument()).id}`
      const document = { ...order, title: '급한 수정', expectedLatestVersionNumber: 1 }
      return { source, changeSource: () => admin.put(source, { document }) }
    },
  },
  {
    code: 'CATEGORY_VERSION_CONFLICT',
    drafts: '/api/category-drafts',
    content: (name: string) => ({ name }),
    begin: async () => {
      const source = `/categories/${(await addCategory('결제')).id}`
      const changeSource = () =>
        admin.put(`/api/workspaces/${workspaceId}${source}`, { name: '급한 수정' })
      return { source: `/api${source}`, changeSource }
    },
  },
])

forBoth('nobody overwrites or decides on what they never saw: $code', async ({ code, ...kind }) => {
  const conflict = { status: 409, body: { code } }
  const { source, changeSource } = await kind.begin()
  const { body: started } = await editor.post(`${source}/drafts/start`)
  const path = `${kind.drafts}/${started.id}`
  const save = (title: string, seen: { updatedAt: string }) =>
    editor.put(`${path}?expectedUpdatedAt=${seen.updatedAt}`, kind.content(title))
  const ask = async () => (await editor.post(`${path}/request-review`, { comment: 'x' })).body
  const actOn = ({ updatedAt }: { updatedAt: string }, method: string, step = '') =>
    editor.call(method, `${path}${step}?expectedUpdatedAt=${updatedAt}`, { comment: 'x' })
  const decide = (how: string, seen: { updatedAt: string; reviewBaselineVersionId: number }) =>
    admin.post(
      `${path}/${how}?expectedUpdatedAt=${seen.updatedAt}&expectedBaselineVersionId=${seen.reviewBaselineVersionId}`,
      { reason: 'x' },
    )

  // The clock stands still meanwhile.
  expect((await save('처음', started)).status).toBe(200)
  expect(await save('다른 창', started)).toMatchObject(conflict)
  expect(await actOn(started, 'POST', '/request-review')).toMatchObject(conflict)
  expect(await actOn(started, 'DELETE')).toMatchObject(conflict)

  const first = await ask()
  await save('몰래 고침', (await editor.post(`${path}/cancel-review-request`)).body)
  const second = await ask()
  expect(await actOn(first, 'POST', '/cancel-review-request')).toMatchObject(conflict)
  for (const how of ['merge', 'reject']) {
    expect(await decide(how, first), how).toMatchObject(conflict)
  }

  server.wait(60_000)
  await changeSource()
  for (const how of ['merge', 'reject']) {
    expect(await decide(how, second), how).toMatchObject(conflict)
  }
  const { body: seen } = await admin.get(path)
  expect(seen.updatedAt.slice(0, 16), 'when it was sent').toBe(second.updatedAt.slice(0, 16))
  expect(await decide('merge', { ...seen, updatedAt: second.updatedAt })).toMatchObject(conflict)
  expect((await decide('merge', seen)).body).toMatchObject(kind.content('몰래 고침'))
})

forBoth('another window with the draft disturbs no save: $drafts', async (kind) => {
  const { source, changeSource } = await kind.begin()
  const open = async () => (await editor.post(`${source}/drafts/start`)).body
  const save = (seen: { updatedAt: string; sourceVersionId: number }, typed: string) =>
    editor.put(
      `${kind.drafts}/${first.id}?expectedUpdatedAt=${seen.updatedAt}&sourceVersionId=${seen.sourceVersionId}`,
      { ...seen, description: typed, baseUrl: typed },
    )
  const first = await open()
  await changeSource()
  const second = await open()
  expect(JSON.stringify(second)).toContain('급한 수정')

  expect((await save({ ...first, sourceVersionId: 999 }, 'https://none')).status).toBe(409)
  expect((await save(first, 'https://typed')).status).toBe(200)
  expect((await save(second, 'https://other')).status).toBe(409)
  const both = JSON.stringify(await open())
  expect(both).toContain('급한 수정')
  expect(both).toContain('https://typed')
})

test('a draft tells only what it still replaces after a save from another window', async () => {
  const source = `/api/documents/${(await addDocument()).id}`
  const open = async () => (await editor.post(`${source}/drafts/start`)).body
  const first = await open()
  const path = `/api/drafts/${first.id}?sourceVersionId=${first.sourceVersionId}`
  await editor.put(path, { ...order, endpoint: '/mine' })
  const document = { ...order, endpoint: '/theirs', expectedLatestVersionNumber: 1 }
  await admin.put(source, { document })
  const section = '메서드·경로'
  expect((await open()).replacedSections).toEqual([{ section, versionNumber: 2 }])

  await editor.put(path, { ...order, method: 'POST' })
  expect(await open()).toMatchObject({ changedSections: [section], replacedSections: [] })
})

test('a new document goes only where its author may write', async () => {
  const [own, other, deleted] = [
    await addCategory('a'),
    await addCategory('b'),
    await addCategory('c'),
  ]
  const base = `/api/workspaces/${workspaceId}`
  await grant(viewer, own.id, { canEdit: true })
  await admin.delete(`${base}/categories/${deleted.id}`)
  const begin = (query: string) => viewer.post(`${base}/drafts/new${query}`)
  expect((await begin(`?categoryId=${other.id}`)).body.code).toBe('DRAFTS_FORBIDDEN')
  expect((await begin('')).body.code).toBe('DRAFTS_FORBIDDEN')

  const { body: draft } = await begin(`?categoryId=${own.id}`)
  const saveIn = async (categoryId: number | null, person = viewer) =>
    (await person.put(`/api/drafts/${draft.id}`, { ...order, categoryId })).body
  expect((await saveIn(other.id)).code).toBe('DRAFTS_FORBIDDEN')
  expect((await saveIn(null)).code).toBe('DRAFTS_FORBIDDEN')
  expect(await saveIn(deleted.id)).toMatchObject({ title: order.title, categoryId: own.id })

  // Where somebody else has put it, or where it fell, it can still be saved.
  expect((await saveIn(other.id, admin)).categoryId).toBe(other.id)
  expect((await saveIn(other.id)).categoryId).toBe(other.id)
  await admin.delete(`${base}/categories/${other.id}`)
  expect(await saveIn(other.id)).toMatchObject({ id: draft.id, categoryId: null })

  await grant(viewer, own.id, {})
  expect((await viewer.get(`${base}/drafts`)).body).toEqual([])
})

test('a grant to review one category shows the requests there and no others', async () => {
  const base = `/api/workspaces/${workspaceId}`
  const ask = async (categoryId: number) => {
    const { id } = (await worker.post(`${base}/drafts/new?categoryId=${categoryId}`)).body
    await worker.post(`/api/drafts/${id}/request-review`, { comment: 'x' })
    return id
  }
  const [own, other] = [await addCategory('a'), await addCategory('b')]
  const [ownId, otherId] = [await ask(own.id), await ask(other.id)]
  await grant(viewer, own.id, { canReview: true })
  expect((await viewer.get(`${base}/review-drafts`)).body).toMatchObject([{ id: ownId }])
  expect((await viewer.get(`/api/drafts/${ownId}`)).status).toBe(200)
  expect((await viewer.get(`/api/drafts/${otherId}`)).status).toBe(403)
  expect((await viewer.post(`/api/drafts/${otherId}/merge`)).status).toBe(403)

  // An author who has left hears nothing of the team any longer.
  await worker.post(`${base}/leave`)
  await viewer.post(`/api/drafts/${ownId}/merge`)
  await editor.post(`/api/drafts/${otherId}/merge`)
  expect((await viewer.get(processed())).body.items).toMatchObject([{ id: ownId }])
  expect((await worker.get('/api/notifications')).body.notifications).toEqual([])
})

test('a grant to review one category also opens what was decided there on documents that are gone', async () => {
  const { id: categoryId } = await addCategory('a')
  await grant(viewer, categoryId, { canReview: true })
  for (const decision of ['merge', 'reject']) {
    const source = `/api/documents/${(await addDocument({ ...order, categoryId })).id}`
    const draft = `/api/drafts/${(await worker.post(`${source}/drafts/start`)).body.id}`
    await worker.put(draft, { ...order, title: decision })
    await worker.post(`${draft}/request-review`, { comment: 'x' })
    await viewer.post(`${draft}/${decision}`, { reason: 'x' })
    await admin.delete(source)
  }
  const { items } = (await viewer.get(processed())).body
  const titles = items.map(async ({ id }: { id: number }) => {
    return (await viewer.get(`/api/drafts/${id}`)).body.title
  })
  expect((await Promise.all(titles)).sort()).toEqual(['merge', 'reject'])
})

test('every step is refused when the draft is in another state', async () => {
  const document = await addDocument()
  const { body: draft } = await worker.post(`/api/documents/${document.id}/drafts/start`)
  const path = `/api/drafts/${draft.id}`
  const code = async (person: Person, step: string, body?: object) =>
    (await person.post(`${path}/${step}`, body)).body.code
  expect(await code(worker, 'cancel-review-request')).toBe('NOT_REQUESTED')
  expect(await code(worker, 'hide-from-drafts')).toBe('DRAFT_NOT_MERGED')
  expect(await code(editor, 'merge')).toBe('MERGE_NOT_REQUESTED')
  expect(await code(editor, 'reject', { reason: 'x' })).toBe('REJECT_NOT_REQUESTED')
  expect((await editor.get(path)).body.code).toBe('DRAFTS_FORBIDDEN')

  await worker.put(path, { ...order, title: '다른 제목' })
  await worker.post(`${path}/request-review`, { comment: 'x' })
  expect((await worker.put(path, order)).body.code).toBe('DRAFT_NOT_EDITABLE')
  expect(await code(worker, 'request-review', { comment: 'y' })).toBe('DRAFT_NOT_EDITABLE')
  expect((await worker.post(`${path}/cancel-review-request`)).body).toMatchObject({
    status: 'WORKING',
    reviewComment: 'x',
  })
})

test('a reviewer reads only what was sent', async () => {
  const { body: draft } = await worker.post(`/api/workspaces/${workspaceId}/drafts/new`)
  const path = `/api/drafts/${draft.id}`
  const reviews = `/api/workspaces/${workspaceId}/review-drafts`
  const ask = () => worker.post(`${path}/request-review`, { comment: 'x' })
  const read = async (url = path) => {
    const { body } = await editor.get(url)
    return body.code ?? body.title
  }
  await worker.put(path, { ...order, title: '보낸 글' })
  await ask()
  expect(await read()).toBe('보낸 글')
  await worker.post(`${path}/cancel-review-request`)
  expect(await read()).toBe('DRAFTS_FORBIDDEN')

  await ask()
  await editor.post(`${path}/reject`, { reason: 'x' })
  await worker.put(path, { ...order, title: '아직 안 보낸 글' })
  expect(await read()).toBe('DRAFTS_FORBIDDEN')
  const [decided] = (await editor.get(`${reviews}/processed?page=0&size=10`)).body.items
  expect(await read(`/api/drafts/${decided.id}`)).toBe('보낸 글')
  expect((await editor.get(`${reviews}?scope=all`)).body).toMatchObject([{ id: decided.id }])
})

test('everybody may ask for the lists, and sees what concerns them', async () => {
  const document = await addDocument()
  await worker.post(`/api/documents/${document.id}/drafts/start`)
  await editor.post(`/api/documents/${document.id}/drafts/start`)
  const seen = async (person: Person) => {
    const { status, body } = await person.get(`/api/workspaces/${workspaceId}/drafts`)
    return [status, body.length]
  }
  expect([await seen(admin), await seen(worker), await seen(viewer)]).toEqual([
    [200, 2],
    [200, 1],
    [200, 0],
  ])
  const reviews = `/api/workspaces/${workspaceId}/review-drafts`
  expect((await editor.get(reviews)).body).toEqual([])
  expect((await worker.get(reviews)).body.code).toBe('REVIEW_FORBIDDEN')
})

test('the dashboard counts for everybody what the lists behind its cards show', async () => {
  const base = `/api/workspaces/${workspaceId}`
  const category = await addCategory('a')
  await grant(viewer, category.id, { canReview: true })
  const { id } = await addDocument()
  for (const person of [worker, editor]) await person.post(`/api/documents/${id}/drafts/start`)
  for (const place of ['', `?categoryId=${category.id}`]) {
    const { body } = await worker.post(`${base}/drafts/new${place}`)
    await worker.post(`/api/drafts/${body.id}/request-review`, { comment: 'x' })
  }
  const counts = async (person: Person) => {
    const { body } = await person.get(`${base}/dashboard-summary`)
    expect(body).toMatchObject({ activeDraftCount: 2, pendingReviewCount: 2 })
    return [body.ownDraftCount, body.reviewableDraftCount]
  }
  expect([await counts(worker), await counts(editor), await counts(viewer)]).toEqual([
    [1, 0],
    [1, 2],
    [0, 1],
  ])
  // Her list holds everybody's drafts, those of one document as one entry.
  expect(await counts(admin)).toEqual([1, 2])
})

test('a new draft concerns its author and the administrators, and no other team', async () => {
  await addDocument({ ...order, title: '새 API 문서 1' })
  const events = vi.spyOn(server.services.hub, 'send')
  await worker.post(`/api/workspaces/${workspaceId}/drafts/new`)
  expect(events.mock.calls).toEqual([
    [[admin.id, worker.id], 'team-workflow-updated', { workspaceId }],
  ])

  const other = `/api/workspaces/${await server.team({ [admin.id]: 'ADMIN' })}`
  const title = async (query = '') => (await admin.post(`${other}/drafts/new${query}`)).body.title
  const english = `?title=${encodeURIComponent('New API document')}`
  expect([await title(), await title(), await title(english)]).toEqual([
    '새 API 문서 1',
    '새 API 문서 2',
    'New API document 1',
  ])
})

test('decided requests are found by author, title and day in Seoul', async () => {
  for (const title of ['가', '나', '다']) {
    const { body } = await worker.post(`/api/workspaces/${workspaceId}/drafts/new`)
    await worker.put(`/api/drafts/${body.id}`, { ...order, title })
    await worker.post(`/api/drafts/${body.id}/request-review`, { comment: 'x' })
    await editor.post(`/api/drafts/${body.id}/${title === '나' ? 'reject' : 'merge'}`, {
      reason: 'x',
    })
    // 18:00, 23:00 and 04:00 of the next day in Seoul.
    server.wait(5 * 60 * 60 * 1000)
  }
  const found = async (query: string) => {
    const { items, totalCount, hasNext } = (await editor.get(processed(query))).body
    const titles = items.map((item: { sourceDocumentTitle: string }) => item.sourceDocumentTitle)
    return [titles.join(''), totalCount, hasNext]
  }
  expect(await found('')).toEqual(['다나가', 3, false])
  expect(await found('size=2')).toEqual(['다나', 3, true])
  expect(await found('size=2&page=1')).toEqual(['가', 3, false])
  expect(await found('status=REJECTED')).toEqual(['나', 1, false])
  expect(await found('actorName=WORK&documentTitle=다')).toEqual(['다', 1, false])
  expect(await found('actorName=editor')).toEqual(['', 0, false])
  expect(await found('dateTo=2026-03-02')).toEqual(['나가', 2, false])
  expect(await found('dateFrom=2026-03-03')).toEqual(['다', 1, false])
})

test('deleting a document ends its open drafts and keeps what was approved as history', async () => {
  const document = await addDocument()
  const drafts: number[] = []
  for (const person of [worker, editor]) {
    const { body } = await person.post(`/api/documents/${document.id}/drafts/start`)
    await person.put(`/api/drafts/${body.id}`, { ...order, title: `${person.id}` })
    await person.post(`/api/drafts/${body.id}/request-review`, { comment: 'x' })
    drafts.push(body.id)
  }
  await admin.post(`/api/drafts/${drafts[0]}/merge`)
  await admin.delete(`/api/documents/${document.id}`)
  expect((await editor.get(`/api/drafts/${drafts[1]}`)).body.code).toBe('DRAFT_NOT_FOUND')
  expect((await worker.get(`/api/workspaces/${workspaceId}/drafts`)).body).toEqual([])
  expect((await editor.get(processed())).body.items).toMatchObject([
    { id: drafts[0], status: 'MERGED' },
  ])
  expect((await worker.get('/api/notifications')).body.unreadCount).toBe(0)
})
