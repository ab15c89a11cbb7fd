import { beforeEach, expect, test } from 'vitest'
import { createTestServer, type TestServer } from './testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let admin: Person
let editor: Person
let worker: Person
let workspace: string

beforeEach(async () => {
  server = createTestServer()
  admin = await server.person('admin')
  editor = await server.person('editor')
  worker = await server.person('worker')
  const id = await server.team({
    [admin.id]: 'ADMIN',
    [editor.id]: 'EDITOR',
    [worker.id]: 'WORKER',
  })
  workspace = `/api/workspaces/${id}`
  return () => server.close()
})

const addDocument = async (document: object) =>
  (await admin.post(`${workspace}/documents`, { document })).body

/** What each call was answered, when all were sent at the same moment. */
async function atOnce(...calls: Promise<{ status: number; body: { code?: string } }>[]) {
  const answers = await Promise.all(calls)
  return answers.map(({ status, body }) => body.code ?? status).sort()
}

async function requestedDraft() {
  const { id } = await addDocument({ title: '주문' })
  const { body: draft } = await worker.post(`/api/documents/${id}/drafts/start`)
  await worker.put(`/api/drafts/${draft.id}`, { title: '주문 목록' })
  await worker.post(`/api/drafts/${draft.id}/request-review`, { comment: '제목' })
  return { documentId: id, path: `/api/drafts/${draft.id}` }
}

test('of two saves that began with the same version, one counts', async () => {
  const { id } = await addDocument({ title: '주문' })
  const save = (title: string) =>
    admin.put(`/api/documents/${id}`, { document: { title, expectedLatestVersionNumber: 1 } })
  expect(await atOnce(save('주문 목록'), save('주문 조회'))).toEqual([200, 'VERSION_CONFLICT'])
  expect((await admin.get(`/api/documents/${id}/versions`)).body).toHaveLength(2)
})

test('a request is decided once, whoever decides, and not after it was withdrawn', async () => {
  const decided = await requestedDraft()
  const reviewers = [
    admin.post(`${decided.path}/merge`),
    editor.post(`${decided.path}/merge`),
    editor.post(`${decided.path}/reject`, { reason: '중복' }),
  ]
  expect(await atOnce(...reviewers)).toEqual([200, 'MERGE_NOT_REQUESTED', 'REJECT_NOT_REQUESTED'])
  expect((await admin.get(`/api/documents/${decided.documentId}/versions`)).body).toHaveLength(2)

  const { path } = await requestedDraft()
  const answers = await atOnce(
    worker.post(`${path}/cancel-review-request`),
    worker.put(path, { title: '아직 아무도 읽지 않은 제목' }),
    editor.post(`${path}/merge`),
  )
  expect(answers).toEqual([200, 200, 'MERGE_NOT_REQUESTED'])
})

test('an author has one draft of a document, also after two quick clicks', async () => {
  const { id } = await addDocument({ title: '주문' })
  const start = () => worker.post(`/api/documents/${id}/drafts/start`)
  const [first, second] = await Promise.all([start(), start()])
  expect(first.body.id).toBe(second.body.id)
})

test('nothing is left in a category that is deleted meanwhile', async () => {
  const { body: category } = await admin.post(`${workspace}/categories`, { name: '주문' })
  const document = { title: '주문', categoryId: category.id }
  await Promise.all([
    admin.post(`${workspace}/documents`, { document }),
    admin.delete(`${workspace}/categories/${category.id}`),
    admin.post(`${workspace}/categories`, { name: '반품', parentId: category.id }),
  ])
  expect((await admin.get(`${workspace}/documents`)).body).toEqual([])
  expect((await admin.get(`${workspace}/categories`)).body).toEqual([])
})

test('versions are dated in the order in which they were stored, and only a slow sender waits', async () => {
  const slowAdmin = await server.person('slow')
  const team = await server.team({ [admin.id]: 'ADMIN', [slowAdmin.id]: 'ADMIN' })
  workspace = `/api/workspaces/${team}`
  const { id } = await addDocument({ title: '1' })
  const save = (title: string, expectedLatestVersionNumber: number) =>
    JSON.stringify({ document: { title, expectedLatestVersionNumber } })
  const slow = new TransformStream<Uint8Array, Uint8Array>()
  const third = server.request(`/api/documents/${id}`, {
    method: 'PUT',
    headers: { cookie: slowAdmin.cookie },
    body: slow.readable,
    duplex: 'half',
  } as RequestInit)
  server.wait(1000)
  await admin.call('PUT', `/api/documents/${id}`, JSON.parse(save('2', 1)))
  const writer = slow.writable.getWriter()
  await writer.write(new TextEncoder().encode(save('3', 2)))
  await writer.close()
  expect((await third).status).toBe(200)
  const { body } = await admin.get(`/api/documents/${id}/versions`)
  const times = body.map((version: { createdAt: string }) => version.createdAt)
  expect(times).toEqual([...times].sort().reverse())
})
