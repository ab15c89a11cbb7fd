import { beforeAll, expect, test } from 'vitest'
import type { DocumentSummary } from '../../contract/api/documents.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

let server: TestServer
let anna: Awaited<ReturnType<TestServer['person']>>
let workspaceId: number

beforeAll(async () => {
  server = createTestServer()
  anna = await server.person('anna')
  workspaceId = await server.team({ [anna.id]: 'ADMIN' })
  return () => server.close()
})

const field = { fieldName: 'code', type: 'STRING', required: true, exampleValue: 'E1', depth: 0 }

const payment = {
  title: '결제 승인',
  documentType: 'API',
  method: 'POST',
  endpoint: '/payments',
  responseBodyFormat: 'JSON',
  errorResponses: [{ statusCode: 409, title: '중복', fields: [field], bodyRaw: '<gone/>' }],
}

async function create(document: object, versionComment: string | null = null) {
  const path = `/api/workspaces/${workspaceId}/documents`
  const { status, body } = await anna.post(path, { document, versionComment })
  expect(status).toBe(200)
  return body
}

async function addCategory(name: string, parentId: number | null = null) {
  return (await anna.post(`/api/workspaces/${workspaceId}/categories`, { name, parentId })).body.id
}

test('a document is complete, whatever was left out, and its rows have ids by position', async () => {
  const document = await create(payment, ' 첫 저장 ')
  expect(document).toMatchObject({
    workspaceId,
    status: 'PUBLISHED',
    description: '',
    requestBodyFormat: 'NONE',
    latestVersionNumber: 1,
    publishedVersionNumber: null,
    canEdit: true,
    canPublish: true,
    effectiveCategoryHeaders: [],
    categoryBaseUrlInherited: false,
    errorResponses: [
      { id: 600_000, bodyRaw: '', fields: [{ id: 700_000, section: 'RESPONSE', length: '' }] },
    ],
  })
  const [version] = (await anna.get(`/api/documents/${document.id}/versions`)).body
  expect(version).toMatchObject({ versionNumber: 1, versionComment: '첫 저장', published: false })
  const detail = (await anna.get(`/api/documents/${document.id}/versions/${version.id}`)).body
  expect(JSON.stringify(detail.errorResponses)).toBe(JSON.stringify(document.errorResponses))
})

test('a save needs the version it began with, and makes a new one only for a change', async () => {
  const { id } = await create(payment)
  const save = (change: object, expectedLatestVersionNumber: number | null) =>
    anna.put(`/api/documents/${id}`, {
      document: { ...payment, ...change, expectedLatestVersionNumber },
    })
  expect((await save({ title: ' 결제 승인 ' }, 1)).body.latestVersionNumber).toBe(1)
  expect((await save({ title: '결제 취소' }, 1)).body.latestVersionNumber).toBe(2)
  for (const expected of [1, null]) {
    expect(await save({ title: '결제 조회' }, expected)).toMatchObject({
      status: 409,
      body: {
        code: 'VERSION_CONFLICT',
        message: '문서가 변경되었습니다. 새로고침한 뒤 다시 시도해 주세요.',
      },
    })
  }

  const versions = (await anna.get(`/api/documents/${id}/versions`)).body
  const restore = (index: number, query = '') =>
    anna.post(`/api/documents/${id}/versions/${versions[index].id}/restore${query}`)
  expect((await restore(0)).body.code).toBe('VERSION_IS_LATEST')
  expect((await restore(1, '?expectedLatestVersionNumber=1')).body.code).toBe('VERSION_CONFLICT')
  expect((await restore(1)).body).toMatchObject({
    title: ' 결제 승인 '.trim(),
    latestVersionNumber: 3,
  })
})

test('a save that only describes an XML element makes a version', async () => {
  const plain = { ...payment, requestBodyFormat: 'XML', requestBodyRaw: '<a />' }
  const { id } = await create(plain)
  const requestBodyRaw = '<!-- The element a: 결제 -->\n<a />'
  for (const expectedLatestVersionNumber of [1, 2]) {
    const document = { ...plain, requestBodyRaw, expectedLatestVersionNumber }
    const { body } = await anna.put(`/api/documents/${id}`, { document })
    expect(body).toMatchObject({ requestBodyRaw, latestVersionNumber: 2 })
  }
})

test('a document without a version is a draft until it is saved', async () => {
  const path = `/api/workspaces/${workspaceId}/documents?createInitialVersion=false`
  const { body } = await anna.post(path, { document: payment })
  expect(body).toMatchObject({ status: 'DRAFT', latestVersionNumber: null })
  const document = { ...payment, expectedLatestVersionNumber: null }
  const saved = await anna.put(`/api/documents/${body.id}`, { document })
  expect(saved.body).toMatchObject({ status: 'PUBLISHED', latestVersionNumber: 1 })
})

// SQLite writes the list, unseen by the compiler: whole, typed records hold it to the contract.
test('the list names each document with its versions and what waits for review, in order', async () => {
  const team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}`
  expect((await anna.get(`${team}/documents`)).body).toEqual([])

  const { body: category } = await anna.post(`${team}/categories`, { name: '결제' })
  const document = { ...payment, title: '"결제" \\ {😀}', categoryId: category.id }
  const { body: saved } = await anna.post(`${team}/documents`, { document })
  const [{ id: versionId }] = (await anna.get(`/api/documents/${saved.id}/versions`)).body
  await anna.post(`/api/documents/${saved.id}/versions/${versionId}/publish`)
  const changed = { ...document, description: '새', expectedLatestVersionNumber: 1 }
  await anna.put(`/api/documents/${saved.id}`, { document: changed })
  const { body: draft } = await anna.post(`/api/documents/${saved.id}/drafts/start`)
  await anna.put(`/api/drafts/${draft.id}`, { ...changed, method: 'PUT' })
  await anna.post(`/api/drafts/${draft.id}/request-review`, { comment: '방식' })
  const { body: unsaved } = await anna.post(`${team}/documents?createInitialVersion=false`, {
    document: { title: '소개', documentType: 'TEXT' },
  })
  expect((await anna.get(`${team}/documents`)).body).toEqual([
    {
      id: saved.id,
      title: document.title,
      documentType: 'API',
      method: 'POST',
      endpoint: '/payments',
      status: 'PUBLISHED',
      categoryId: category.id,
      sortOrder: 0,
      pendingReviewCount: 1,
      publishedVersionNumber: 1,
      latestVersionNumber: 2,
    },
    {
      id: unsaved.id,
      title: '소개',
      documentType: 'TEXT',
      method: null,
      endpoint: null,
      status: 'DRAFT',
      categoryId: null,
      sortOrder: 0,
      pendingReviewCount: 0,
      publishedVersionNumber: null,
      latestVersionNumber: null,
    },
  ] satisfies DocumentSummary[])
})

test('the list of one category has neither what lies below it nor what lies in none', async () => {
  const categoryId = await addCategory('결제')
  const below = await addCategory('환불', categoryId)
  const inside = await create({ title: '승인', categoryId })
  await create({ title: '취소', categoryId: below })
  const outside = await create({ title: '안내' })
  const ids = async (query: string) => {
    const { body } = await anna.get(`/api/workspaces/${workspaceId}/documents?${query}`)
    return (body as DocumentSummary[]).map(({ id }) => id)
  }
  expect(await ids(`categoryId=${categoryId}`)).toEqual([inside.id])
  const withoutCategory = await ids('uncategorized=true')
  expect(withoutCategory).toContain(outside.id)
  expect(withoutCategory).not.toContain(inside.id)
})

test('places are counted without the moved document, and stay without gaps', async () => {
  const [from, to] = [await addCategory('보내는 곳'), await addCategory('받는 곳')]
  const ids: number[] = []
  for (const title of ['a', 'b', 'c']) ids.push((await create({ title, categoryId: from })).id)
  const target = await create({ title: 'd', categoryId: to })
  const move = (id: number | undefined, categoryId: number, targetIndex: number) =>
    anna.put(`/api/documents/${id}/move`, {
      categoryId,
      targetIndex,
      expectedLatestVersionNumber: 1,
    })
  const titles = async (categoryId: number) => {
    const { body } = await anna.get(`/api/workspaces/${workspaceId}/documents`)
    const rows = (body as DocumentSummary[]).filter((row) => row.categoryId === categoryId)
    expect(rows.map(({ sortOrder }) => sortOrder)).toEqual([...rows.keys()])
    return rows.map(({ title }) => title).join('')
  }

  expect((await move(ids[0], from, 1)).body.latestVersionNumber).toBe(1)
  expect(await titles(from)).toBe('bac')
  expect((await move(ids[0], to, 99)).body.latestVersionNumber).toBe(2)
  expect([await titles(from), await titles(to)]).toEqual(['bc', 'da'])
  await anna.delete(`/api/documents/${target.id}`)
  expect(await titles(to)).toBe('a')
  expect((await anna.get(`/api/documents/${target.id}`)).body.code).toBe('DOCUMENT_NOT_FOUND')
})

test('a category of another workspace does not exist here', async () => {
  const categoryId = await addCategory('남의 것')
  const other = await server.team({ [anna.id]: 'ADMIN' })
  const answers = [
    await anna.get(`/api/workspaces/${other}/categories/${categoryId}`),
    await anna.post(`/api/workspaces/${other}/categories`, { name: 'x', parentId: categoryId }),
    await anna.post(`/api/workspaces/${other}/documents`, { document: { ...payment, categoryId } }),
  ]
  expect(answers.map(({ status, body }) => [status, body.code])).toEqual(
    answers.map(() => [404, 'CATEGORY_NOT_FOUND']),
  )
})

test('a search finds every term wherever it stands', async () => {
  const categoryId = await addCategory('정산')
  const { id } = await create({ ...payment, title: '내역', categoryId })
  const search = async (query: string) => {
    const path = `/api/workspaces/${workspaceId}/documents/search?query=${encodeURIComponent(query)}`
    return (await anna.get(path)).body
  }
  expect(await search('정산 내역')).toEqual([{ documentId: id, matchedIn: 'TITLE' }])
  expect(await search('정산')).toEqual([{ documentId: id, matchedIn: 'CATEGORY' }])
  expect(await search('  ')).toEqual([])
  const document = { ...payment, title: '장부', categoryId, expectedLatestVersionNumber: 1 }
  await anna.put(`/api/documents/${id}`, { document })
  expect([await search('내역'), await search('장부')]).toEqual([
    [],
    [{ documentId: id, matchedIn: 'TITLE' }],
  ])
})

test('what is no document is refused in one sentence', async () => {
  const path = `/api/workspaces/${workspaceId}/documents`
  for (const document of [undefined, [], { title: 5 }, { method: 'HEAD' }, { categoryId: '1' }]) {
    expect(await anna.post(path, { document })).toMatchObject({
      status: 400,
      body: { code: 'VALIDATION_FAILED' },
    })
  }
})

test('a header template of the same name is replaced', async () => {
  const path = `/api/workspaces/${workspaceId}/header-templates`
  const save = (name: string, ...keys: string[]) =>
    anna.post(path, { name, headers: keys.map((keyName) => ({ keyName, description: '설명' })) })
  const { body: first } = await save('인증', 'Authorization')
  server.wait(1)
  await save('추적', 'X-Trace')
  server.wait(1)
  expect((await save(' 인증 ', 'X-Key', ' ')).body).toMatchObject({
    id: first.id,
    headers: [{ keyName: 'X-Key', valueExample: '', sortOrder: 0 }],
  })
  const { body } = await anna.get(path)
  expect(body.map((template: { name: string }) => template.name)).toEqual(['인증', '추적'])
  expect((await save(' ', 'X-Key')).body.code).toBe('TEMPLATE_NAME_REQUIRED')
  expect((await save('빈 것', ' ')).body.code).toBe('TEMPLATE_EMPTY')
  expect((await save('x'.repeat(121), 'X-Key')).body.code).toBe('NAME_TOO_LONG')
})
test('the list of header templates holds the newest up to 4 MiB', async () => {
  const team = await server.team({ [anna.id]: 'ADMIN' })
  const headers = JSON.stringify([{ keyName: 'a', description: 'x'.repeat(1_000_000) }])
  await server.change(({ database }) => {
    for (const day of [3, 5, 1, 4, 2]) {
      database.run`
        INSERT INTO header_templates (workspace_id, name, headers, updated_at)
        VALUES (${team}, ${`day ${day}`}, ${headers}, ${`2026-03-0${day}`})`
    }
  })
  const { body } = await anna.get(`/api/workspaces/${team}/header-templates`)
  const names = body.map((template: { name: string }) => template.name)
  expect(names).toEqual(['day 5', 'day 4', 'day 3', 'day 2'])
})
