import { createHash, randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { copyFileSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { ZodObject, ZodType } from 'zod'
import type { Id } from '../contract/api/common.ts'
import type { Route } from './http/route.ts'
import { routes } from './routes.ts'
import { addCompany, type Company, SETTINGS } from './testing/company.ts'
import { createRepositories, openApiText } from './testing/repositories.ts'
import { createTestServer, type TestServer } from './testing/server.ts'

type Ids = Company['ids']

/** A call that succeeds with the caller's own ids. Its path takes them by name, unless told otherwise. */
type Line = (ids: Ids) => {
  readonly path?: Partial<Ids & { readonly token: string }>
  readonly query?: Readonly<Record<string, string | number>>
  readonly body?: object
}

const TEAM = '/api/workspaces/:workspaceId'
const CATEGORY = `${TEAM}/categories/:categoryId`
const CATEGORY_DRAFT = '/api/category-drafts/:draftId'
const GIT = `${TEAM}/git-automation`
const RECEIVED = '/api/received-shared-documents'

const bare: Line = () => ({})
const fromWorkspace: Line = ({ workspaceId }) => ({ query: { workspaceId } })
const categoryVersion: Line = (ids) => ({ path: { versionId: ids.categoryVersionId } })
const ownInvitation: Line = (ids) => ({ path: { invitationId: ids.receivedInvitationId } })
const invitationLink: Line = () => ({ path: { token: own.invitationToken } })
const draft = (draftId: Id, body?: object) => ({ path: { draftId }, body })
const shares: Line = ({ shareId }) => ({ body: { shareIds: [shareId] } })
const save: Line = ({ otherCategoryId }) => ({
  body: {
    document: { title: '주문', categoryId: otherCategoryId, expectedLatestVersionNumber: 2 },
  },
})
const onDocument = (ids: Ids) => ({ targetType: 'DOCUMENT', targetId: ids.documentId })
const onCategory = (ids: Ids) => ({ targetType: 'CATEGORY', targetId: ids.categoryId })
const grants = ({ memberId }: Ids) => ({
  members: [{ memberId, canEdit: true, canReview: true, canPublish: true }],
})

const repositories = createRepositories()
const outside = { gitRepositories: repositories.folder, privateAddresses: true }
const shop = repositories.add('shop.git')
const commitSha = shop.push({ 'routes.ts': 'get("/orders")' })
shop.push({ 'routes.ts': 'get("/refunds")' }, { branch: 'next' })
const content = openApiText({ 'GET /orders': '주문 목록' })
const collection = JSON.stringify({ info: {}, item: [{ name: '장바구니', request: '/carts' }] })
const openApi: Line = () => ({ body: { content } })
const postman: Line = () => ({
  body: { content: collection, uncategorizedCategoryName: '결제' },
})
const api = createServer((_, answer) => answer.end()).listen(0, '127.0.0.1')
await once(api, 'listening')
const url = `http://127.0.0.1:${(api.address() as AddressInfo).port}`
/** What the preview answers the caller. */
let baseline: unknown
const analysis: Line = ({ jobId }) => ({ body: { jobId, commitSha, content, baseline } })

/**
 * What a line names is there in the other company, too. `only` is an id that the other lines of the endpoint can't send.
 */
const LINES: readonly (readonly [endpoint: string, line: Line, only?: string])[] = [
  ['PATCH /api/auth/me', () => ({ body: { displayName: '안나' } })],
  ['POST /api/workspaces', () => ({ body: { name: '배송 팀', scope: 'TEAM' } })],
  [`PUT ${TEAM}/settings`, () => ({ body: { ...SETTINGS, name: '새 이름' } })],
  [`PUT ${TEAM}/members/:memberId/role`, () => ({ body: { role: 'WORKER' } })],
  [`POST ${TEAM}/invitations`, () => ({ body: { email: 'guest@example.com', role: 'WORKER' } })],
  ['GET /api/workspaces/invitations/by-token/:token', invitationLink],
  ['POST /api/workspaces/invitations/by-token/:token/accept', invitationLink],
  ['POST /api/workspaces/invitations/:invitationId/accept', ownInvitation],
  ['POST /api/workspaces/invitations/:invitationId/decline', ownInvitation],
  [
    `PUT ${TEAM}/integration-permissions`,
    ({ memberId }) => ({ body: { roles: [], members: [{ memberId, ai: true, git: true }] } }),
  ],
  [`GET ${TEAM}/resource-permissions`, (ids) => ({ query: onDocument(ids) })],
  [`GET ${TEAM}/resource-permissions`, (ids) => ({ query: onCategory(ids) })],
  [`PUT ${TEAM}/resource-permissions`, (ids) => ({ query: onDocument(ids), body: grants(ids) })],
  ['POST /api/notifications/read', (ids) => ({ body: { notificationIds: [ids.notificationId] } })],

  [`POST ${TEAM}/categories`, (ids) => ({ body: { name: '주문', parentId: ids.categoryId } })],
  [`PUT ${CATEGORY}`, () => ({ body: { name: '주문' } })],
  [`PUT ${CATEGORY}/move`, (ids) => ({ body: { parentId: ids.otherCategoryId, targetIndex: 0 } })],
  [`GET ${CATEGORY}/versions/:versionId`, categoryVersion],
  [`POST ${CATEGORY}/versions/:versionId/restore`, categoryVersion],
  [`GET ${TEAM}/documents`, ({ categoryId }) => ({ query: { categoryId } })],
  [`GET ${TEAM}/documents/search`, () => ({ query: { query: '승인' } })],
  [`POST ${TEAM}/documents`, save],
  ['PUT /api/documents/:documentId', save],
  [
    'PUT /api/documents/:documentId/move',
    (ids) => ({
      body: { categoryId: ids.otherCategoryId, targetIndex: 0, expectedLatestVersionNumber: 2 },
    }),
  ],

  [
    `POST ${TEAM}/header-templates`,
    () => ({ body: { name: '인증', headers: [{ keyName: 'X-Shop' }] } }),
  ],
  [
    `POST ${TEAM}/endpoint-tests/execute`,
    () => ({ body: { method: 'GET', url, headers: [], body: '' } }),
  ],
  [`POST ${TEAM}/imports/openapi/preview`, openApi],
  [`POST ${TEAM}/imports/openapi/commit`, openApi],
  [`POST ${TEAM}/imports/postman/preview`, postman],
  [`POST ${TEAM}/imports/postman/commit`, postman],

  [`POST ${TEAM}/drafts/new`, ({ categoryId }) => ({ query: { categoryId } })],
  [
    'PUT /api/drafts/:draftId',
    ({ newDraftId, categoryId }) => ({
      path: { draftId: newDraftId },
      body: { title: '주문', categoryId },
    }),
  ],
  [
    'PUT /api/drafts/:draftId',
    (ids) => ({
      path: { draftId: ids.ownDraftId },
      query: { sourceVersionId: ids.versionId },
      body: { title: '주문' },
    }),
    'sourceVersionId',
  ],
  [
    `PUT ${CATEGORY_DRAFT}`,
    (ids) => ({
      path: { draftId: ids.ownCategoryDraftId },
      query: { sourceVersionId: ids.categoryVersionId },
      body: { name: '주문' },
    }),
  ],
  [`GET ${TEAM}/review-drafts`, () => ({ query: { scope: 'all' } })],
  ['POST /api/drafts/:draftId/request-review', (ids) => draft(ids.ownDraftId, { comment: '검토' })],
  [
    `POST ${CATEGORY_DRAFT}/request-review`,
    (ids) => draft(ids.ownCategoryDraftId, { comment: '검토' }),
  ],
  ['POST /api/drafts/:draftId/hide-from-drafts', (ids) => draft(ids.approvedDraftId)],
  [`POST ${CATEGORY_DRAFT}/hide-from-drafts`, (ids) => draft(ids.approvedCategoryDraftId)],
  [`GET ${CATEGORY_DRAFT}`, (ids) => draft(ids.categoryDraftId)],
  [`DELETE ${CATEGORY_DRAFT}`, (ids) => draft(ids.categoryDraftId)],
  [`POST ${CATEGORY_DRAFT}/cancel-review-request`, (ids) => draft(ids.categoryDraftId)],
  ...['merge', 'reject'].flatMap((decision): [string, Line][] => [
    [
      `POST /api/drafts/:draftId/${decision}`,
      (ids) => ({
        query: { expectedBaselineVersionId: ids.latestVersionId },
        body: { reason: '중복' },
      }),
    ],
    [
      `POST ${CATEGORY_DRAFT}/${decision}`,
      (ids) => ({
        path: { draftId: ids.categoryDraftId },
        query: { expectedBaselineVersionId: ids.latestCategoryVersionId },
        body: { reason: '중복' },
      }),
    ],
  ]),

  [
    `GET ${TEAM}/shared-documents/category-preview`,
    ({ categoryId }) => ({ query: { categoryPath: '결제', categoryId } }),
  ],
  [
    `POST ${TEAM}/shared-documents/seen`,
    (ids) => ({ body: { publishedDocumentIds: [ids.publishedDocumentId] } }),
  ],
  [
    `POST ${TEAM}/shared-documents/publish-latest`,
    (ids) => ({ body: { sourceDocumentIds: [ids.documentId] } }),
  ],
  [
    `POST ${TEAM}/shared-documents/shares`,
    (ids) => ({
      body: {
        publishedDocumentIds: [ids.publishedDocumentId],
        sourceType: 'DOCUMENT',
        targetType: 'USER',
        targetEmail: 'guest@example.com',
      },
    }),
  ],
  [`POST ${TEAM}/shared-documents/shares/revoke`, shares],
  [
    `POST ${TEAM}/public-links`,
    (ids) => ({
      body: { publishedDocumentIds: [ids.publishedDocumentId], targetType: 'DOCUMENT', label: '' },
    }),
  ],

  [`GET ${RECEIVED}`, fromWorkspace],
  [`GET ${RECEIVED}/requests`, fromWorkspace],
  [`GET ${RECEIVED}/requests/count`, fromWorkspace],
  [`POST ${RECEIVED}/requests/accept`, shares],
  [`POST ${RECEIVED}/requests/decline`, shares],
  [
    `GET ${RECEIVED}/category-preview`,
    ({ workspaceId, categoryId }) => ({
      query: { workspaceId, sourceWorkspaceId: workspaceId, categoryPath: '결제', categoryId },
    }),
  ],
  [`GET ${RECEIVED}/:publishedDocumentId`, fromWorkspace],
  [`GET ${RECEIVED}/:publishedDocumentId/version-comparison`, fromWorkspace],
  [`POST ${RECEIVED}/:publishedDocumentId/seen`, fromWorkspace],

  [
    `POST ${GIT}/connections`,
    (ids) => ({
      body: {
        authorizationId: ids.repositoryId,
        branchName: 'next',
        documentSource: 'AI_CODE',
        sourcePath: '.',
        aiProvider: 'codex',
        targetCategoryId: ids.otherCategoryId,
      },
    }),
  ],
  [`PATCH ${GIT}/connections/:connectionId/category`, () => ({ body: { name: '배송' } })],
  [`POST ${GIT}/connections/:connectionId/ai-preview`, analysis],
  [`POST ${GIT}/connections/:connectionId/ai-apply`, analysis],
]

/**
 * Documents may be offered to any workspace, a window makes up the id of its sign-in request, and the
 * server's repositories are the same for all.
 */
const OPEN_TO_ALL = ['targetWorkspaceId', 'requestId', 'repositoryId', 'authorizationId']

const folder = mkdtempSync(join(tmpdir(), 'quorvane-foreign-'))
/** With the caller's company alone, and with another one beside it. */
const alone = join(folder, 'alone.db')
const together = join(folder, 'together.db')
let own: Company
let foreign: Company
/** All that the other company reads before the caller does anything. */
let foreignAnswers: unknown

beforeAll(async () => {
  // The other company comes first: whatever forgets to ask whose a thing is finds theirs.
  foreign = await addCompanyTo(together, 'paul')
  own = await addCompanyTo(together, 'anna')
  // Drafts know both by a bare number: whatever takes one for the other shows in the other company.
  const hint = 'add or remove a category in testing/company.ts'
  expect(own.ids.documentId, hint).toBe(foreign.ids.categoryId)
  copyFileSync(together, alone)
  const server = createTestServer({ database: alone, outside })
  await server.change(({ database }) => {
    database.run`DELETE FROM workspaces WHERE id < ${own.ids.workspaceId}`
    database.run`DELETE FROM accounts WHERE id < ${own.userId}`
  })
  const preview = `/api/workspaces/${own.ids.workspaceId}/git-automation/connections/${own.ids.connectionId}/ai-preview`
  baseline = (await server.caller(own.cookie).post(preview, analysis(own.ids).body)).body.baseline
  await closeIntoOneFile(server)
  const untouched = openCopy(together)
  foreignAnswers = await readAsForeign(untouched)
  await untouched.close()
})
afterAll(() => {
  api.close()
  rmSync(folder, { recursive: true })
  repositories.remove()
})

const calls = routes.flatMap((route) => {
  const endpoint = `${route.method} ${route.path}`
  const lines = LINES.filter(([named]) => named === endpoint).map(([, line]) => line)
  if (lines.length === 0) lines.push(bare)
  return lines.map((line) => [endpoint, route, line] as const)
})

const cases = calls.flatMap(([endpoint, route, line]) =>
  idsOf(route)
    .filter((name) => {
      const own = LINES.find(([named, , only]) => named === endpoint && only === name)
      const only = LINES.find(([, one]) => one === line)?.[2]
      return own ? own[1] === line : only === undefined
    })
    .map((name) => [endpoint, name, route, line] as const),
)

test.each(cases)(
  '%s treats a foreign %s like one that does not exist',
  async (_, name, route, line) => {
    const askWith = (ids: Ids) =>
      ask(route, withValueOf(name, callOf(route, line, ids), callOf(route, line, own.ids)))
    const withOwn = await askWith(own.ids)
    const withNone = await askWith(nowhere(own.ids))
    expectSuccess(withOwn)
    expect(withOwn, 'its line must send the id').not.toEqual(withNone)

    const withForeign = await askWith(foreign.ids)
    // That a workspace exists is no secret.
    const expected = name === 'workspaceId' ? { stored: withNone.stored, status: 403 } : withNone
    expect(withForeign).toMatchObject(expected)
  },
)

const reads = calls.filter(([, { method, path }]) => method === 'GET' || path.endsWith('preview'))
const writes = calls.filter(([, { method, least }]) => method !== 'GET' && least !== 'ANYONE')

test.each(reads)('%s answers the same whoever else uses the backend', async (_, route, line) => {
  for (const one of new Set([line, bare])) {
    const call = callOf(route, one, own.ids)
    const answered = await ask(route, call)
    if (one === line) expectSuccess(answered)
    expect(answered.answer).toBe((await ask(route, call, alone)).answer)
  }
})

test.each(writes)('%s is neither seen nor heard by another company', async (_, route, line) => {
  const server = openCopy(together)
  const events = vi.spyOn(server.services.hub, 'send')
  const notifications = vi.spyOn(server.services.hub, 'sendNotifications')
  expectSuccess(await send(server, own, route, callOf(route, line, own.ids)))
  expect(await readAsForeign(server)).toEqual(foreignAnswers)
  const told = [...events.mock.calls, ...notifications.mock.calls].flatMap(([ids]) => [...ids])
  expect(told).not.toContain(foreign.userId)
  await server.close()
})

test('documents without a category are ordered in each workspace by themselves', async () => {
  const server = openCopy(together)
  const add = async ({ cookie, ids }: Company) => {
    const path = `/api/workspaces/${ids.workspaceId}/documents`
    return (await server.caller(cookie).post(path, { document: { title: '안내' } })).body
  }
  const [theirs, ours] = [await add(foreign), await add(own)]
  expect(ours.sortOrder).toBe(0)
  const toTop = { targetIndex: 0, expectedLatestVersionNumber: 1 }
  await server.caller(own.cookie).put(`/api/documents/${ours.id}/move`, toTop)
  expect((await server.caller(foreign.cookie).get(`/api/documents/${theirs.id}`)).body).toEqual(
    theirs,
  )
  await server.close()
})

test('every line belongs to a route', () => {
  const tried = calls.map(([endpoint]) => endpoint)
  expect(LINES.filter(([endpoint]) => !tried.includes(endpoint))).toEqual([])
})

/** All that a caller can send, but for the one by which `routes.test.ts` sees him refused. */
function idsOf({ path, least, schemas }: Route): string[] {
  const inPath = path.match(/(?<=:)\w+Id\b/g) ?? []
  const isInWorkspace = least !== 'ANYONE' && least !== 'USER'
  const names = new Set([...inPath.slice(isInWorkspace ? 1 : 0), ...schemas.flatMap(namesIn)])
  return [...names].filter((name) => /^ids?$|Ids?$/.test(name) && !OPEN_TO_ALL.includes(name))
}

/** The names of all members, however deep they lie in lists, unions and transformations. */
function namesIn(part: unknown): string[] {
  if (part instanceof ZodObject) {
    return Object.entries(part.shape).flatMap(([name, member]) => [name, ...namesIn(member)])
  }
  if (part instanceof ZodType) return Object.values(part.def).flatMap(namesIn)
  return Array.isArray(part) ? part.flatMap(namesIn) : []
}

function callOf(route: Route, line: Line, ids: Ids) {
  const { path, query = {}, body } = line(ids)
  const named = Object.entries({ ...ids, token: own.token, ...path })
  const inPath = named.filter(([name]) => route.path.includes(`:${name}`))
  return { path: Object.fromEntries(inPath), query, body }
}

type Call = ReturnType<typeof callOf>

/** The second call with one member, wherever it lies, as the first has it. */
function withValueOf(name: string, source: Call, call: Call): Call {
  let taken: unknown
  JSON.parse(JSON.stringify(source), (key, value) => {
    if (key === name) taken = value
    return value
  })
  return JSON.parse(JSON.stringify(call), (key, value) => (key === name ? taken : value))
}

function nowhere(ids: Ids): Ids {
  return Object.fromEntries(Object.keys(ids).map((name) => [name, 999_999])) as Ids
}

/** What a call answers and what it leaves behind, each time in a fresh copy of the same database. */
async function ask(route: Route, call: Call, original = together) {
  const server = openCopy(original)
  const answered = await send(server, own, route, call)
  await closeIntoOneFile(server)
  return {
    ...answered,
    stored: createHash('sha256').update(readFileSync(server.file)).digest('hex'),
  }
}

/** A call that is refused shows nothing of what its endpoint does. */
function expectSuccess({ status, answer }: Awaited<ReturnType<typeof send>>) {
  const hint = `its line must succeed with the ids of testing/company.ts: ${answer}`
  expect(status, hint).toBeLessThan(300)
}

function readAsForeign(server: TestServer) {
  return Promise.all(
    reads
      .filter(([, { least }]) => least !== 'ANYONE')
      .map(([, read, its]) => send(server, foreign, read, callOf(read, its, foreign.ids))),
  )
}

async function send(server: TestServer, { cookie }: Company, route: Route, call: Call) {
  const path = route.path.replace(/:(\w+)/g, (_, name) => String(call.path[name]))
  const query = Object.entries(call.query).map(([name, value]) => `${name}=${value}`)
  const { status, body } = await server
    .caller(cookie)
    .call(route.method, `${path}?${encodeURI(query.join('&'))}`, call.body)
  // Batches name the ids that they skipped.
  const answer = JSON.stringify(body, (key, value) => (key === 'sourceDocumentId' ? 0 : value))
  return { status, answer }
}

function openCopy(original: string) {
  const file = join(folder, `${randomUUID()}.db`)
  copyFileSync(original, file)
  return { ...createTestServer({ database: file, outside }), file }
}

async function addCompanyTo(database: string, name: string) {
  const server = createTestServer({ database, outside })
  // So that the time of a call shows on whatever it touches.
  server.setClockBack(60 * 60_000)
  await server.git.look()
  const company = await addCompany(server, name)
  await closeIntoOneFile(server)
  return company
}

async function closeIntoOneFile(server: TestServer) {
  await server.database.writeLogBack()
  await server.close()
}
