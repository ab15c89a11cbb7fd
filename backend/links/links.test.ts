import crypto from 'node:crypto'
import { EventEmitter } from 'node:events'
import { syncBuiltinESMExports } from 'node:module'
import { Readable } from 'node:stream'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { VersionComparison } from '../../contract/api/published.ts'
import { createTestServer, type TestServer } from '../testing/server.ts'

type Person = Awaited<ReturnType<TestServer['person']>>

let server: TestServer
let anna: Person
let team: string
let outer: number
/** By title: one lies in a category below that of the other, the third in none. */
let published: Record<'승인' | '환불' | '안내', number>

beforeEach(async () => {
  server = createTestServer({ limits: true })
  anna = await server.person('anna')
  team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}`
  outer = await addCategory('결제', null)
  const inner = await addCategory('취소', outer)
  published = {
    승인: await publish('승인', outer),
    환불: await publish('환불', inner),
    안내: await publish('안내', null),
  }
  return () => server.close()
})

async function addCategory(name: string, parentId: number | null): Promise<number> {
  return (await anna.post(`${team}/categories`, { name, parentId })).body.id
}

async function publish(title: string, categoryId: number | null): Promise<number> {
  const document = { documentType: 'API', title, categoryId }
  const { id } = (await anna.post(`${team}/documents`, { document })).body
  const [{ id: versionId }] = (await anna.get(`/api/documents/${id}/versions`)).body
  return (await anna.post(`/api/documents/${id}/versions/${versionId}/publish`)).body.id
}

const create = (more: object = {}) =>
  anna.post(`${team}/public-links`, {
    targetType: 'CATEGORY',
    publishedDocumentIds: [published.환불, published.승인],
    label: '결제 문서',
    password: null,
    expiresAt: null,
    ...more,
  })

test('who asks again with the same key gets the same link, with the later terms', async () => {
  const requestKey = 'one dialog'
  const first = (await create({ requestKey })).body
  const terms = { label: '환불', password: PASSWORD, publishedDocumentIds: [published.환불] }
  const second = (await create({ requestKey, ...terms })).body
  const { id, token, createdAt } = first
  const later = { label: '환불', passwordProtected: true, documentCount: 1 }
  expect(second).toMatchObject({ id, token, createdAt, ...later })
  expect((await anna.get(`${team}/public-links`)).body).toMatchObject([{ id, ...later }])

  await anna.delete(`${team}/public-links/${id}`)
  expect((await create({ requestKey })).body.id).not.toBe(id)
})

const PASSWORD = '비밀 번호 ☂ 고'

/** As a browser sends it: one character for each byte of the UTF-8 text. */
const asHeader = (password: string) => Buffer.from(password).toString('latin1')

async function visit(
  token: string,
  path = '',
  password?: string,
  more: Record<string, string> = {},
) {
  const headers =
    password === undefined ? more : { 'X-Public-Link-Password': asHeader(password), ...more }
  const response = await server.request(`/api/public-links/${token}${path}`, { headers })
  return { status: response.status, body: await response.json() }
}

const refusal = async (...call: Parameters<typeof visit>) => {
  const { status, body } = await visit(...call)
  return [status, body.message]
}

test('an open link shows its documents in the order chosen, and nothing else', async () => {
  const link = (await create()).body
  expect(link).toMatchObject({ passwordProtected: false, documentCount: 2, expiresAt: null })
  expect(link.token).toMatch(/^[\w-]{32}$/)
  expect((await visit(link.token)).body).toMatchObject({
    label: '결제 문서',
    workspaceName: '팀',
    createdByName: 'anna',
    documentCount: 2,
  })
  const documents = (await visit(link.token, '/documents', 'ignored')).body
  expect(documents).toMatchObject([
    { id: published.환불, categoryPath: ['결제', '취소'], hasUnseenUpdate: false },
    { id: published.승인, categoryPath: ['결제'] },
  ])
  const one = `/documents/${published.환불}`
  expect((await visit(link.token, one)).body).toMatchObject({ id: published.환불, title: '환불' })
  expect((await visit(link.token, `${one}/version-comparison`)).body.versions).toHaveLength(1)
  expect(await refusal(link.token, `/documents/${published.안내}`)).toEqual([
    410,
    '이 문서는 더 이상 공개되지 않습니다.',
  ])
  const category = (name: string) => `/category-preview?categoryPath=${encodeURI(name)}`
  expect((await visit(link.token, category('결제'))).body.categoryPath).toEqual(['결제'])
  expect((await visit(link.token, '/category-preview')).body).toMatchObject({
    categoryPath: [],
    baseUrl: null,
  })
  expect(await refusal(link.token, category('취소'))).toEqual([
    410,
    '이 카테고리는 더 이상 공개되지 않습니다.',
  ])
  const other = (await create({ publishedDocumentIds: [published.안내] })).body
  expect((await visit(other.token, category('결제'))).status).toBe(410)
  expect(await refusal('x'.repeat(32))).toEqual([404, '공개 링크를 찾을 수 없습니다.'])
})

test('a password may hold any letters, however they are composed', async () => {
  const link = (await create({ password: ` ${PASSWORD} ` })).body
  expect(link.passwordProtected).toBe(true)
  expect((await visit(link.token)).status).toBe(200)
  expect(await refusal(link.token, '/documents')).toEqual([401, '비밀번호가 필요합니다.'])
  expect(await refusal(link.token, '/documents', '비밀번호')).toEqual([
    401,
    '비밀번호가 맞지 않습니다.',
  ])
  // The last as browsers built on WebKit send it; of such a text, the middle of a letter may look like a blank.
  for (const password of [PASSWORD, PASSWORD.normalize('NFD'), asHeader(PASSWORD)]) {
    expect((await visit(link.token, '/documents', password)).status).toBe(200)
  }
  const stored = server.database.reader.one<{ hash: string }>`
    SELECT password_hash AS hash FROM public_links`
  expect(stored?.hash).not.toContain('비밀')
  expect((await create({ password: '  ' })).body.passwordProtected).toBe(false)
})

test('everything behind a link asks for its own password, not that of another link', async () => {
  const { token } = (await create({ password: PASSWORD })).body
  const other = (await create({ password: 'other' })).body
  expect((await visit(other.token, '/documents', 'other')).status).toBe(200)
  const one = `/documents/${published.환불}`
  for (const path of ['/documents', one, `${one}/version-comparison`, '/category-preview']) {
    expect((await visit(token, path, 'other')).status, path).toBe(401)
    expect((await visit(token, path, PASSWORD)).status, path).toBe(200)
  }
})

test('ten wrong passwords close the link for five minutes, for the right one too', async () => {
  const { token } = (await create({ password: PASSWORD })).body
  const guesses = Array.from({ length: 9 }, (_, index) => `guess ${index}`)
  await Promise.all(guesses.map((guess) => visit(token, '/documents', guess)))
  expect((await visit(token, '/documents', PASSWORD)).status).toBe(200)
  server.wait(4 * 60_000)
  await visit(token, '/documents', 'guess 9')
  server.wait(4 * 60_000)
  const closed = [403, '시도 횟수를 초과했습니다. 잠시 후 다시 시도해 주세요.']
  expect(await refusal(token, '/documents', PASSWORD)).toEqual(closed)
  expect(await refusal(token, '/documents')).toEqual(closed)
  server.wait(60_000)
  expect((await visit(token, '/documents', PASSWORD)).status).toBe(200)
})

test('a hundred wrong passwords close the link for a day', async () => {
  const { token } = (await create({ password: PASSWORD })).body
  const derive = vi.spyOn(crypto, 'scrypt')
  derive.mockImplementation((_password, _salt, _length, _options, done) =>
    done(null, Buffer.alloc(32)),
  )
  syncBuiltinESMExports()
  onTestFinished(() => {
    derive.mockRestore()
    syncBuiltinESMExports()
  })
  // From twelve networks of one customer, none of which tries it too often in five minutes.
  const statusOf = async (password: string, network: number) => {
    const headers = { 'X-Public-Link-Password': asHeader(password) }
    const socket = { remoteAddress: `2001:db8:0:${network}::1` }
    const incoming = Object.assign(Readable.from([]), { socket })
    const path = `/api/public-links/${token}/documents`
    return (await server.request(path, { headers }, { incoming })).status
  }
  let wrong = 0
  for (let guess = 0; guess < 120; guess++) {
    if ((await statusOf(`guess ${guess}`, guess % 12)) === 401) wrong += 1
  }
  expect([wrong, await statusOf(PASSWORD, 99)]).toEqual([100, 403])
  server.wait(24 * 60 * 60_000)
  expect(await statusOf('guess', 99)).toBe(401)
})

test('a whole office may open a link at once, and its one wrong password is one try', async () => {
  const { token } = (await create({ password: PASSWORD })).body
  const together = (password: string) =>
    Promise.all(
      Array.from({ length: 20 }, async () => (await visit(token, '/documents', password)).status),
    )
  expect(await Promise.all([together(PASSWORD), together('old password')])).toEqual([
    Array(20).fill(200),
    Array(20).fill(401),
  ])
})

test('an expiry is a time on a clock in Seoul', async () => {
  const expiring = (expiresAt: string) => create({ expiresAt })
  // It is 18:00 there.
  expect((await expiring('2026-03-02T18:00')).body.message).toBe(
    '공개 만료일시는 현재 이후로 선택해 주세요.',
  )
  const link = (await expiring('2026-03-02T18:01')).body
  expect(link.expiresAt).toBe('2026-03-02T09:01:00.000Z')
  expect((await expiring('2026-03-02T10:00:00Z')).body.expiresAt).toBe('2026-03-02T10:00:00.000Z')
  expect((await expiring('tomorrow')).body.code).toBe('VALIDATION_FAILED')
  server.wait(59_999)
  expect((await visit(link.token)).status).toBe(200)
  server.wait(1)
  expect((await visit(link.token)).status).toBe(410)
})

test.each([
  ['expired', '만료된 공개 링크입니다.'],
  ['deleted', '삭제된 공개 링크입니다.'],
])('a link that is %s says so where the visitor looks', async (end, message) => {
  const expiresAt = '2026-03-02T18:01'
  const open = (await create({ expiresAt })).body
  const locked = (await create({ expiresAt, password: PASSWORD })).body
  if (end === 'deleted') {
    for (const { id } of [open, locked]) await anna.delete(`${team}/public-links/${id}`)
  }
  // A deleted link stays deleted when its time is over.
  server.wait(60_000)
  expect(await refusal(open.token)).toEqual([410, message])
  expect(await refusal(open.token, '/documents')).toEqual([410, message])
  expect(await refusal(locked.token)).toEqual([410, message])
  expect(await refusal(locked.token, '/documents')).toEqual([403, message])
  const [listed] = (await anna.get(`${team}/public-links`)).body
  expect(listed.revokedAt !== null).toBe(end === 'deleted')
})

test('the log names who looked at what, once in ten minutes', async () => {
  const { id, token } = (await create()).body
  const log = async () => {
    // Visits are stored after the answer.
    await server.change(() => undefined)
    const { accessLogs } = (await anna.get(`${team}/public-links/${id}`)).body
    return accessLogs.map((one: typeof accessLogs) => `${one.visitorLabel}: ${one.targetLabel}`)
  }
  await visit(token, '/documents')
  await visit(token, '/documents')
  await visit(token, '/documents', undefined, { 'User-Agent': 'other' })
  await visit(token, `/documents/${published.환불}`, undefined, { cookie: anna.cookie })
  await visit(token, `/documents/${published.안내}`)
  const first = ['anna: 환불', '외부 방문자: 결제 문서', '외부 방문자: 결제 문서']
  expect(await log()).toEqual(first)
  server.wait(10 * 60_000)
  await visit(token, '/documents')
  expect(await log()).toEqual(['외부 방문자: 결제 문서', ...first])
})

test('a visit is stored only when its answer has left', async () => {
  const { token } = (await create()).body
  const stored = () =>
    server.change(({ database }) => database.count`SELECT count(*) FROM public_link_visits`)
  const outgoing = Object.assign(new EventEmitter(), { socket: {}, setTimeout: () => undefined })
  await server.request(`/api/public-links/${token}/documents/${published.환불}`, {}, { outgoing })
  expect(await stored()).toBe(0)
  outgoing.emit('close')
  await expect.poll(stored).toBe(1)
})

test('each link keeps its newest fifty visits, whatever the clock does', async () => {
  const [busy, quiet] = [(await create()).body, (await create()).body]
  await visit(quiet.token, '/documents', undefined, { 'User-Agent': '59' })
  for (let number = 0; number < 60; number++) {
    await visit(busy.token, '/documents', undefined, { 'User-Agent': `${number}` })
  }
  await server.change(() => undefined)
  server.setClockBack(60 * 60_000)
  await visit(busy.token, '/documents', undefined, { 'User-Agent': '59' })
  const stored = await server.change(
    ({ database }) => database.count`SELECT count(*) FROM public_link_visits`,
  )
  expect(stored).toBe(51)
  const { accessLogs } = (await anna.get(`${team}/public-links/${busy.id}`)).body
  expect([0, 1, 49].map((index) => accessLogs[index].userAgent)).toEqual(['59', '59', '11'])
})

test('deleted documents leave their links, which stay', async () => {
  const { id, token } = (await create({ password: null })).body
  expect((await anna.get(`${team}/public-links`)).body).toMatchObject([
    { categoryPath: ['결제'], leadDocumentTitle: '환불', documentCount: 2 },
  ])
  const impact = async () => (await anna.get(`${team}/categories/${outer}/impact`)).body
  await create({ publishedDocumentIds: [published.승인], expiresAt: '2026-03-02T18:01' })
  expect((await impact()).publicLinkCount).toBe(2)
  server.wait(60_000)
  expect((await impact()).publicLinkCount).toBe(1)

  await anna.delete(`${team}/categories/${outer}`)
  expect((await visit(token, '/documents')).body).toEqual([])
  expect((await anna.get(`${team}/public-links/${id}`)).body).toMatchObject({
    documents: [],
    categoryPath: [],
    leadDocumentTitle: null,
  })
  const [usage] = (await anna.get('/api/workspaces/usage-summary')).body
  expect(usage.publicLinkCount).toBe(2)
})

test('nothing leaves a sample workspace', async () => {
  const link = (await create()).body
  await server.change(
    ({ database }) =>
      database.run`UPDATE workspaces SET sample = 1 WHERE id = ${team.split('/')[3] ?? ''}`,
  )
  const publishedDocumentIds = [published.환불]
  const shareIds: number[] = []
  for (const refused of [
    await create(),
    await anna.post(`${team}/shared-documents/shares`, {
      publishedDocumentIds,
      sourceType: 'DOCUMENT',
      targetType: 'USER',
      targetEmail: 'paul@example.com',
    }),
    await anna.post(`${team}/shared-documents/shares/revoke`, { shareIds }),
    await anna.delete(`${team}/public-links/${link.id}`),
    await anna.post(`${team}/invitations`, { email: 'paul@example.com', role: 'VIEWER' }),
  ]) {
    expect(refused.body.code).toBe('SAMPLE_WORKSPACE')
  }
  expect((await anna.get(`${team}/shared-documents`)).body).toHaveLength(3)
})

test('outsiders read the note of a version, but no memo to reviewers and no publisher', async () => {
  const { sourceDocumentId } = (await anna.get(`${team}/shared-documents/${published.승인}`)).body
  const document = `/api/documents/${sourceDocumentId}`
  const publishLatest = async () => {
    server.wait(1000)
    const [{ id }] = (await anna.get(`${document}/versions`)).body
    await anna.post(`${document}/versions/${id}/publish`)
  }
  await anna.put(document, {
    document: { title: '승인 2', categoryId: outer, expectedLatestVersionNumber: 1 },
    versionComment: '독자에게',
  })
  await publishLatest()
  const draft = `/api/drafts/${(await anna.post(`${document}/drafts/start`)).body.id}`
  await anna.put(draft, { title: '승인 3' })
  await anna.post(`${draft}/request-review`, { comment: '검토자에게' })
  await anna.post(`${draft}/merge`, {})
  await publishLatest()

  const partner = await server.person('partner')
  await anna.post(`${team}/shared-documents/shares`, {
    publishedDocumentIds: [published.승인],
    sourceType: 'DOCUMENT',
    targetType: 'USER',
    targetEmail: 'partner@example.com',
  })
  const shareIds = [(await anna.get(`${team}/shared-documents/shares`)).body[0].shareId]
  await partner.post('/api/received-shared-documents/requests/accept', { shareIds })
  const { token } = (await create()).body

  const versions = `${published.승인}/version-comparison`
  const notesIn = ({ body }: { body: VersionComparison }) =>
    body.versions.map((version) => [version.versionComment, version.publishedByName])
  expect(notesIn(await anna.get(`${team}/shared-documents/${versions}`))).toEqual([
    ['검토자에게', 'anna'],
    ['독자에게', 'anna'],
    [null, 'anna'],
  ])
  for (const answer of [
    await visit(token, `/documents/${versions}`),
    await partner.get(`/api/received-shared-documents/${versions}`),
  ]) {
    expect(notesIn(answer)).toEqual([
      [null, null],
      ['독자에게', null],
      [null, null],
    ])
  }
  for (const path of [
    '',
    '/documents',
    `/documents/${published.승인}`,
    `/documents/${versions}`,
    '/category-preview?categoryPath=결제',
  ]) {
    const { status, body } = await visit(token, path)
    // The creator of the link is named on its page.
    const text = JSON.stringify(body, (key, value) => (key === 'createdByName' ? '' : value))
    expect([status, text.match(/검토자에게|anna|@|안내/g)], path).toEqual([200, null])
  }
})
