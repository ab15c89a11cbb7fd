import { beforeEach, expect, test, vi } from 'vitest'
import type { PublishedDocument } from '../../contract/api/published.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
let vera: Person
let team: string

beforeEach(async () => {
  server = createTestServer()
  anna = await server.person('anna')
  vera = await server.person('vera')
  team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN', [vera.id]: 'VIEWER' })}`
  return () => server.close()
})

const header = (keyName: string, valueExample: string) => ({ keyName, valueExample })

async function addCategory(name: string, parentId: number | null = null) {
  return (await anna.post(`${team}/categories`, { name, parentId })).body.id
}

/** Answers the document's id after this many different versions. */
async function addDocument(versions: number, categoryId: number | null = null, more = {}) {
  const document = { documentType: 'API', title: 'v1', categoryId, ...more }
  const { id } = (await anna.post(`${team}/documents`, { document })).body
  for (let version = 1; version < versions; version++) {
    const change = { title: `v${version + 1}`, expectedLatestVersionNumber: version }
    await anna.put(`/api/documents/${id}`, { document: { ...document, ...change } })
  }
  return id as number
}

async function publish(documentId: number, versionNumber: number, pause = 1000) {
  server.wait(pause)
  const versions = (await anna.get(`/api/documents/${documentId}/versions`)).body
  const version = versions.find((one: typeof versions) => one.versionNumber === versionNumber)
  return anna.post(`/api/documents/${documentId}/versions/${version.id}/publish`)
}

test('readers compare what they could read, but nothing that was taken back', async () => {
  const documentId = await addDocument(6)
  const first = (await publish(documentId, 2)).body
  expect((await publish(documentId, 5)).body.id).toBe(first.id)
  // Taken back within the same moment.
  expect((await publish(documentId, 3, 0)).body.id).toBe(first.id)
  expect((await anna.get(`/api/documents/${documentId}`)).body.publishedVersionNumber).toBe(3)

  const path = `${team}/shared-documents/${first.id}`
  expect((await vera.get(path)).body).toMatchObject({ title: 'v3', versionNumber: 3 })
  const comparison = (await vera.get(`${path}/version-comparison`)).body
  expect(comparison.versions.map((one: { title: string }) => one.title)).toEqual(['v3', 'v2'])
  expect(comparison).toMatchObject({
    currentVersionNumber: 3,
    currentVersion: { published: true },
    previousVersionNumber: 2,
    previousVersion: { published: false, publishedByName: 'anna' },
  })

  await publish(documentId, 6)
  const later = (await vera.get(`${path}/version-comparison`)).body
  expect(later.versions.map((one: { title: string }) => one.title)).toEqual(['v6', 'v3', 'v2'])
})

test.each([
  [
    [1, 1, 17, 5],
    [true, 'v4', 'v3', 'v2'],
  ],
  [
    [15, 15, 1],
    [true, 'v3', 'v2'],
  ],
  [
    [1, 1, 1],
    [undefined, 'v3', 'v2', 'v1'],
  ],
])('of versions with %j MiB, the newest first, they compare %j', async (sizes, expected) => {
  const documentId = await addDocument(sizes.length)
  for (const number of sizes.keys()) await publish(documentId, number + 1)
  await server.database.write((writer) => {
    for (const [index, size] of sizes.entries()) {
      const text = 'a'.repeat(size * 2 ** 20)
      writer.run`
        UPDATE document_versions SET content = json_set(content, '$.description', ${text})
        WHERE document_id = ${documentId} AND version_number = ${sizes.length - index}`
    }
  })
  const [{ id }] = (await vera.get(`${team}/shared-documents`)).body
  const { body } = await vera.get(`${team}/shared-documents/${id}/version-comparison`)
  const titles = body.versions.map((one: { title: string }) => one.title)
  expect([body.hasOlderVersions, ...titles]).toEqual(expected)
})

test('a published document shows its category as it is now, and its own headers before others', async () => {
  const outer = await addCategory('결제')
  const inner = await addCategory('환불', outer)
  await anna.put(`${team}/categories/${outer}/settings`, {
    baseUrl: 'https://api.example.com',
    headers: [header('X-Team', 'outer'), header('Accept', 'text/plain')],
  })
  await anna.put(`${team}/categories/${inner}/settings`, {
    baseUrl: '',
    headers: [header('x-team', 'inner')],
  })
  await anna.put(`${team}/categories/${inner}/guide`, { guideContent: '<p>환불 안내</p>' })
  const headers = [header('accept', 'application/json'), header('X-Own', '1'), header('', 'blank')]
  const documentId = await addDocument(1, inner, { headers })
  const { id } = (await publish(documentId, 1)).body
  await anna.put(`${team}/categories/${outer}`, { name: '정산' })

  const place = { categoryPath: ['정산', '환불'], baseUrl: 'https://api.example.com' }
  const detail = (await vera.get(`${team}/shared-documents/${id}`)).body
  expect(detail).toMatchObject({ ...place, guideContent: '<p>환불 안내</p>' })
  expect(detail.headers.map((row: typeof detail) => [row.keyName, row.valueExample])).toEqual([
    ['x-team', 'inner'],
    ['accept', 'application/json'],
    ['X-Own', '1'],
  ])
  const preview = (await vera.get(`${team}/shared-documents/${id}/category-preview`)).body
  expect(preview).toMatchObject({ publishedDocumentId: id, ...place })
  expect(preview.categoryGuides).toHaveLength(2)
  const byPath = (name: string) =>
    vera.get(`${team}/shared-documents/category-preview?categoryPath=${encodeURI(name)}`)
  expect((await byPath('정산')).body).toMatchObject({ categoryPath: ['정산'], guideContent: '' })
  expect((await byPath('환불')).status).toBe(404)
  expect((await byPath(`정산&categoryId=${outer}`)).status).toBe(200)
  expect((await byPath(`정산&categoryId=${inner}`)).status).toBe(404)

  // It lies elsewhere by now, but was not published again.
  const target = { categoryId: null, targetIndex: 0, expectedLatestVersionNumber: 1 }
  await anna.put(`/api/documents/${documentId}/move`, target)
  const listed = async () => (await vera.get(`${team}/shared-documents`)).body[0]
  expect(await listed()).toMatchObject(place)
  await anna.delete(`${team}/categories/${outer}`)
  expect(await listed()).toMatchObject({ id, categoryPath: [], baseUrl: null })
})

test('a header without a key is there for whoever goes on writing, and for nobody else', async () => {
  const begun = header('', 'begun')
  const outer = await addCategory('결제')
  const inner = await addCategory('환불', outer)
  const headers = [begun, header('X-Team', 'outer'), header(' ', ' ')]
  await anna.put(`${team}/categories/${outer}/settings`, { baseUrl: '', headers })
  const own = { headers: [begun, header('X-Own', '1')] }
  const documentId = await addDocument(2, inner, own)
  await publish(documentId, 1)
  const { id } = (await publish(documentId, 2)).body
  const link = { targetType: 'DOCUMENT', publishedDocumentIds: [id], label: '환불' }
  const { token } = (await anna.post(`${team}/public-links`, link)).body

  const shared = `${team}/shared-documents/${id}`
  const open = `/api/public-links/${token}`
  const category = `category-preview?categoryPath=${encodeURI('결제')}`
  const texts = async (path: string) => {
    const { body } = await anna.get(path)
    expect(JSON.stringify(body)).toContain('X-')
    return JSON.stringify(body)
  }
  const [version] = (await anna.get(`/api/documents/${documentId}/versions`)).body
  const draft = (await anna.post(`/api/categories/${outer}/drafts/start`, {})).body
  for (const path of [
    `/api/documents/${documentId}`,
    `/api/documents/${documentId}/versions/${version.id}`,
    `${team}/categories/${outer}`,
    `/api/category-drafts/${draft.id}`,
  ]) {
    expect((await texts(path)).match(/begun/g), path).not.toBeNull()
  }
  for (const path of [
    `${team}/categories/${inner}`,
    shared,
    `${shared}/version-comparison`,
    `${shared}/category-preview`,
    `${team}/shared-documents/${category}`,
    `${open}/documents/${id}`,
    `${open}/documents/${id}/version-comparison`,
    `${open}/${category}`,
  ]) {
    expect(await texts(path), path).not.toContain('begun')
  }
})

test('a batch publishes what is due and says what it skipped', async () => {
  const [fresh, behind, shown] = [await addDocument(1), await addDocument(2), await addDocument(1)]
  const { id: behindId } = (await publish(behind, 1)).body
  const { id: shownId } = (await publish(shown, 1)).body
  const draft = { document: { documentType: 'TEXT', title: 'unsaved' } }
  const { id: unsaved } = (await anna.post(`${team}/documents?createInitialVersion=false`, draft))
    .body
  const body = { sourceDocumentIds: [fresh, behind, behind, shown, unsaved, 999] }
  const result = (await anna.post(`${team}/shared-documents/publish-latest`, body)).body
  expect(result).toMatchObject({ requestedCount: 5, publishedCount: 2, skippedCount: 3 })
  expect(result.items).toMatchObject([
    { sourceDocumentId: fresh, status: 'PUBLISHED', versionNumber: 1 },
    { publishedDocumentId: behindId, status: 'PUBLISHED', versionNumber: 2 },
    { publishedDocumentId: shownId, status: 'SKIPPED', versionNumber: 1 },
    { publishedDocumentId: null, status: 'SKIPPED', versionNumber: null, title: 'unsaved' },
    { publishedDocumentId: null, status: 'SKIPPED', title: '' },
  ])
})

test('what was published at once is listed as in the tree, below what came later', async () => {
  const tree = [await addDocument(2), await addDocument(2), await addDocument(2)] as const
  for (const id of tree) await publish(id, 1)
  // So slow that each document is a portion of its own.
  let time = 0
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => {
    server.wait(100)
    time += 100
    return time
  })
  await anna.post(`${team}/shared-documents/publish-latest`, { sourceDocumentIds: tree })
  clock.mockRestore()
  const list = async (): Promise<PublishedDocument[]> =>
    (await vera.get(`${team}/shared-documents`)).body
  const listed = async () => (await list()).map(({ sourceDocumentId }) => sourceDocumentId)
  expect(await listed()).toEqual(tree)
  // Trees and links sort by it.
  expect(new Set((await list()).map(({ publishedAt }) => publishedAt)).size).toBe(1)
  const [first, second, third] = tree
  await publish(second, 1)
  expect(await listed()).toEqual([second, first, third])
})

test('a version takes the place of the one that its publisher saw', async () => {
  const documentId = await addDocument(3)
  const [latest, , first] = (await anna.get(`/api/documents/${documentId}/versions`)).body
  const send = (version: { id: number }, expected: number) =>
    anna.post(
      `/api/documents/${documentId}/versions/${version.id}/publish?expectedPublishedVersionNumber=${expected}`,
    )
  expect((await send(latest, 0)).status).toBe(200)
  expect((await send(first, 0)).body.code).toBe('VERSION_CONFLICT')
  expect((await send(first, 3)).body.versionNumber).toBe(1)
})

test('a batch publishes the versions that were confirmed, not what came since', async () => {
  const [late, overtaken, missing] = [
    await addDocument(3),
    await addDocument(3),
    await addDocument(1),
  ]
  await publish(overtaken, 3)
  const send = (versionNumbers: number[]) =>
    anna.post(`${team}/shared-documents/publish-latest`, {
      sourceDocumentIds: [late, overtaken, missing],
      versionNumbers,
    })
  expect((await send([2])).status).toBe(400)
  expect((await send([2, 2, 2])).body.items).toMatchObject([
    { status: 'PUBLISHED', versionNumber: 2, title: 'v2' },
    { status: 'SKIPPED', versionNumber: 3 },
    { status: 'SKIPPED', versionNumber: null },
  ])
})

test('a grant on one document lets its holder publish that one and no other', async () => {
  const [own, other] = [await addDocument(1), await addDocument(1)]
  const memberId = (await anna.get(`${team}/members`)).body[1].id
  await anna.put(`${team}/resource-permissions?targetType=DOCUMENT&targetId=${own}`, {
    members: [{ memberId, canEdit: false, canReview: false, canPublish: true }],
  })
  const publishLatest = (...sourceDocumentIds: number[]) =>
    vera.post(`${team}/shared-documents/publish-latest`, { sourceDocumentIds })
  expect((await publishLatest(other)).body.code).toBe('PUBLISH_FORBIDDEN')
  const elsewhere = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}`
  const foreign = (await anna.post(`${elsewhere}/documents`, { document: { title: '남의 것' } }))
    .body
  // A refusal would tell that it exists.
  expect((await publishLatest(foreign.id)).body.items).toMatchObject([{ status: 'SKIPPED' }])
  expect((await publishLatest(own, other)).body.items).toMatchObject([
    { status: 'PUBLISHED' },
    { status: 'SKIPPED' },
  ])
})

test('everybody sees once that something was published since they joined', async () => {
  const documentId = await addDocument(2)
  const { id } = (await publish(documentId, 1)).body
  server.wait(1000)
  const joined = server.database.write(
    (database) => database.run`
      UPDATE members SET joined_at = '2026-03-02T09:00:02.000Z' WHERE user_id = ${vera.id}`,
  )
  expect(await joined).toBe(1)
  const unseen = async (person: Person) =>
    (await person.get(`${team}/shared-documents/unseen-count`)).body.count
  expect(await unseen(vera)).toBe(0)
  await publish(documentId, 2)
  expect([await unseen(anna), await unseen(vera)]).toEqual([0, 1])
  const seen = (publishedDocumentIds: number[]) =>
    vera.post(`${team}/shared-documents/seen`, { publishedDocumentIds })
  expect((await seen([999])).body).toEqual({ count: 1 })
  expect((await seen([id])).body).toEqual({ count: 0 })
  expect((await vera.get(`${team}/shared-documents`)).body[0].hasUnseenUpdate).toBe(false)
})
