/** The demo is held to the backend: both get the same story and the same calls. */

import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import type { Writer } from '../backend/base/database.ts'
import { createSession } from '../backend/base/sessions.ts'
import { categoryContent } from '../backend/categories/content.ts'
import { documentContent } from '../backend/documents/content.ts'
import { proposeCategory } from '../backend/documents/proposals.ts'
import { toStored } from '../backend/documents/stored.ts'
import { routes } from '../backend/routes.ts'
import { createTestServer } from '../backend/testing/server.ts'
import type { DemoRefusal } from '../contract/demo.ts'
import { demoCategoryVersions, demoHeaderTemplates } from './answers/categories.ts'
import { demoDocumentVersion } from './answers/documents.ts'
import { demoPublicLinkDetail } from './answers/links.ts'
import { RECEIVED_CATEGORY } from './answers/received.ts'
import { demoDirectShares } from './answers/shares.ts'
import type { StoredCategory, StoredDocument } from './records.ts'
import { REFUSALS } from './refusals.ts'
import { routeDemoRequest } from './router.ts'
import { findDemoCategory, findDemoDocument, resetDemoStore, store } from './store.ts'
import { CALLBACK, ORDER_SYNC } from './story/documents.ts'
import { APPROVED_CATEGORY_DRAFT, APPROVED_DRAFT } from './story/drafts.ts'
import { PARTNER, publishedIdOf, RECEIVED_PUBLISHED_ID, TIME, versionIdOf } from './story/names.ts'
import { INBOX } from './story/news.ts'
import { INVITATION, MEMBERS, VISITOR, WORKSPACE } from './story/people.ts'

const W = '/api/workspaces/9101'
const LINK = '/api/public-links/pine-grave-tide-73158846'
const RECEIVED = '/api/received-shared-documents'
const HEADERS = [{ keyName: 'authorization', valueExample: 'Key', description: '', sortOrder: 0 }]
const SETTINGS = { baseUrl: 'https://new.example', headers: HEADERS }
const CATEGORY_EDIT = { name: '새 이름', ...SETTINGS, guideContent: '<p>안내</p>' }
const DOCUMENT_EDIT = {
  ...documentContent.parse(ORDER_SYNC.body),
  title: '새 제목',
  categoryId: 9201,
}

/** `NEW` in a path is the id in the first answer of the visit. */
type Call = string | readonly [line: string, body: unknown]

const READS: readonly Call[] = [
  '/api/auth/me',
  '/api/workspaces',
  '/api/workspaces/usage-summary',
  '/api/workspaces/invitations',
  '/api/notifications',
  ...[
    'members',
    'invitations',
    'integration-permissions',
    'resource-permissions?targetType=DOCUMENT&targetId=9507',
    'resource-permissions?targetType=CATEGORY&targetId=9202',
    'dashboard-summary',
    'activities',
    'git-automation',
    'header-templates',
    'categories',
    'categories/9200',
    'categories/9201',
    'categories/9200/impact',
    'categories/9203/impact',
    'categories/9201/versions',
    'categories/9201/versions/920101',
    'documents',
    'documents/search?query=DeliveryWindow',
    'drafts',
    'review-drafts?scope=pending',
    'review-drafts/processed?size=5',
    'category-drafts',
    'category-review-drafts?scope=pending',
    'category-review-drafts/processed',
    'shared-documents',
    'shared-documents/unseen-count',
    'shared-documents/10302',
    'shared-documents/10302/category-preview',
    'shared-documents/category-preview?categoryPath=커머스 주문 연동',
    'shared-documents/10334/version-comparison',
    'shared-documents/10326/version-comparison',
    'shared-documents/shares',
    'public-links',
    'public-links/9801',
  ].map((path) => `${W}/${path}`),
  ...store.documents.map(({ id }) => `/api/documents/${id}`),
  '/api/documents/9502/impact',
  '/api/documents/9502/versions',
  '/api/documents/9502/versions/950203',
  ...[9601, 9602, 9681].map((id) => `/api/drafts/${id}`),
  ...[9651, 9682].map((id) => `/api/category-drafts/${id}`),
  LINK,
  `${LINK}/documents`,
  `${LINK}/documents/10301`,
  `${LINK}/documents/10302/version-comparison`,
  `${LINK}/category-preview?categoryPath=커머스 주문 연동`,
  `${LINK}/category-preview?categoryPath=커머스 주문 연동&categoryPath=파트너 배포 운영`,
  ...[
    '?',
    '/requests?',
    '/requests/count?',
    '/11701?',
    '/11701/version-comparison?',
    '/category-preview?sourceWorkspaceId=9901&categoryPath=주문 연동&categoryPath=출고 결과&',
  ].map((path) => `${RECEIVED}${path}workspaceId=9101`),
].map((path) => `GET ${path}`)

const CREATE_DOCUMENT: Call = [
  `POST ${W}/documents`,
  { document: { ...DOCUMENT_EDIT, categoryId: 9290 }, versionComment: '첫' },
]
const start = (path: string) => `POST /api/${path}/drafts/start`
const requestReview = (kind: string): Call => [
  `POST /api/${kind}/NEW/request-review`,
  { comment: '봐 주세요' },
]
const moveDocument = (categoryId: number | null): Call => [
  'PUT /api/documents/9502/move',
  { categoryId, targetIndex: 1, expectedLatestVersionNumber: 4 },
]

/** Each begins in the first state. */
const VISITS: Readonly<Record<string, readonly Call[]>> = {
  'reading everything': READS,
  'asking for what is gone': [
    `GET ${W}/categories/9290`,
    `GET ${W}/categories/9201/versions/920103`,
    'GET /api/documents/9540',
    'GET /api/documents/9502/versions/950205',
    'GET /api/drafts/9690',
    ['PUT /api/drafts/9690', DOCUMENT_EDIT],
    'GET /api/category-drafts/9680',
    `GET ${W}/shared-documents/10340`,
    `GET ${W}/public-links/9806`,
  ],
  'importing a category with a document': [
    [`POST ${W}/categories`, { name: '가져옴', parentId: 9201 }],
    [`PUT ${W}/categories/9290/settings`, SETTINGS],
    [`PUT ${W}/categories/9290/guide`, { guideContent: '<p>안내</p>' }],
    CREATE_DOCUMENT,
    'GET /api/documents/9540/versions',
    `GET ${W}/documents`,
    `GET ${W}/shared-documents`,
    `GET ${W}/shared-documents/10340`,
    `GET ${W}/categories/9290/impact`,
  ],
  'moving a document to another category, twice from one version': [
    moveDocument(9202),
    moveDocument(null),
    `GET ${W}/documents`,
  ],
  'moving a category under another, and under itself': [
    [`PUT ${W}/categories/9202/move`, { parentId: 9201, targetIndex: 0 }],
    [`PUT ${W}/categories/9201/move`, { parentId: 9202, targetIndex: 0 }],
    `GET ${W}/categories`,
  ],
  'reviewing a document': [
    start('documents/9502'),
    ['PUT /api/drafts/NEW', DOCUMENT_EDIT],
    requestReview('drafts'),
    'GET /api/documents/9502',
    'POST /api/drafts/NEW/cancel-review-request',
    requestReview('drafts'),
    ['POST /api/drafts/NEW/reject', { reason: '다시' }],
    'DELETE /api/drafts/NEW',
    ['POST /api/drafts/9601/reject', { reason: '다시' }],
    'GET /api/documents/9502',
  ],
  'approving a document': ['POST /api/drafts/9601/merge', 'POST /api/drafts/9601/hide-from-drafts'],
  'drafting a new document': [`POST ${W}/drafts/new?categoryId=9202&documentType=TEXT`],
  'reviewing a category that is moved meanwhile': [
    start('categories/9202'),
    start('categories/9202'),
    'POST /api/category-drafts/NEW/merge',
    ['PUT /api/category-drafts/NEW', CATEGORY_EDIT],
    requestReview('category-drafts'),
    start('categories/9202'),
    'POST /api/category-drafts/NEW/cancel-review-request',
    requestReview('category-drafts'),
    ['POST /api/category-drafts/NEW/reject', { reason: '다시' }],
    requestReview('category-drafts'),
    [`PUT ${W}/categories/9202/move`, { parentId: 9201, targetIndex: 0 }],
    'POST /api/category-drafts/NEW/merge',
    `GET ${W}/shared-documents/10307`,
    `GET ${W}/dashboard-summary`,
    'POST /api/category-drafts/NEW/hide-from-drafts',
  ],
  'dropping a draft of a category': [
    start('categories/9203'),
    'DELETE /api/category-drafts/NEW',
    'GET /api/category-drafts/NEW',
  ],
  'creating and deleting a link': [
    [
      `POST ${W}/public-links`,
      {
        targetType: 'CATEGORY',
        publishedDocumentIds: [10307, 10327],
        label: '출고',
        password: 'secret-word',
        expiresAt: '2026-10-30T18:00',
      },
    ],
    `GET ${W}/public-links`,
    `DELETE ${W}/public-links/NEW`,
    'GET /api/documents/9507/impact',
  ],
  'granting integrations': [
    [
      `PUT ${W}/integration-permissions`,
      {
        roles: store.integrationGrants.roles.map((grant) => ({ ...grant, git: true })),
        members: [{ memberId: 9304, ai: true, git: false }],
      },
    ],
    `GET ${W}/integration-permissions`,
  ],
  'granting rights on a category and a document': [
    [
      `PUT ${W}/resource-permissions?targetType=CATEGORY&targetId=9201`,
      {
        members: [
          { memberId: 9302, canEdit: false, canReview: true, canPublish: false },
          { memberId: 9304, canEdit: false, canReview: true, canPublish: true },
        ],
      },
    ],
    [
      `PUT ${W}/resource-permissions?targetType=DOCUMENT&targetId=9507`,
      { members: [{ memberId: 9303, canEdit: false, canReview: false, canPublish: true }] },
    ],
    ...[9200, 9201, 9202, 9203].map(
      (id) => `GET ${W}/resource-permissions?targetType=CATEGORY&targetId=${id}`,
    ),
    ...[9501, 9502, 9504, 9507].map(
      (id) => `GET ${W}/resource-permissions?targetType=DOCUMENT&targetId=${id}`,
    ),
    [
      `PUT ${W}/resource-permissions?targetType=CATEGORY&targetId=9201`,
      { members: [{ memberId: 9304, canEdit: false, canReview: false, canPublish: false }] },
    ],
  ],
  'marking, sharing and saving what is only acknowledged': [
    ['POST /api/notifications/read', { notificationIds: [9901] }],
    [`POST ${W}/shared-documents/seen`, { publishedDocumentIds: [10302] }],
    `POST ${RECEIVED}/11701/seen?workspaceId=9101`,
    [`POST ${RECEIVED}/requests/accept`, { shareIds: [11004] }],
    [`POST ${RECEIVED}/requests/decline`, { shareIds: [11005] }],
    [
      `POST ${W}/shared-documents/shares`,
      {
        publishedDocumentIds: [10301],
        sourceType: 'DOCUMENT',
        targetType: 'WORKSPACE',
        targetWorkspaceId: 9901,
      },
    ],
    [`POST ${W}/shared-documents/shares/revoke`, { shareIds: [11001, 11002] }],
    [`POST ${W}/shared-documents/publish-latest`, { sourceDocumentIds: [9502] }],
    'POST /api/documents/9502/versions/950204/publish',
    [`POST ${W}/invitations`, { email: PARTNER.contactEmail, role: 'VIEWER' }],
    [
      `POST ${W}/header-templates`,
      { name: '주문 API 공통 헤더', headers: findDemoCategory(9201).headers },
    ],
    [`PUT ${W}/resource-permissions?targetType=DOCUMENT&targetId=9507`, { members: [] }],
    [
      `PUT ${W}/settings`,
      {
        xmlEnabled: false,
        brandingName: '새 이름',
        brandingLogoDataUrl: null,
        hideQuorvaneBranding: false,
        publicShareDomain: '',
      },
    ],
    [`PUT ${W}/categories/9203`, { name: '정산 XML' }],
    [
      'PUT /api/documents/9502',
      { document: { ...ORDER_SYNC.body, categoryId: 9201, expectedLatestVersionNumber: 4 } },
    ],
    [
      `POST ${W}/endpoint-tests/execute`,
      { method: 'GET', url: 'http://127.0.0.1:9/', headers: [], body: '' },
    ],
    'DELETE /api/documents/9504',
    `DELETE ${W}/categories/9202`,
  ],
  'reading all notifications and signing out': [
    'POST /api/notifications/read-all',
    'POST /api/auth/logout',
  ],
}

/** Routes of the backend that the demo refuses. */
const NOT_OFFERED: readonly RegExp[] = [
  /^POST \/api\/auth\/(?:login|register|reset-password|google|desktop)/,
  /^POST \/api\/(?:contact-inquiries|homepage-visits)$/,
  /^GET \/api\/notifications\/stream$/,
  /^PATCH \/api\/auth\/me$/,
  /^POST \/api\/workspaces$/,
  /^DELETE \/api\/workspaces\/:workspaceId$/,
  /\/:workspaceId\/(?:leave|custom-domain-request\/resend|integration-permissions\/access)$/,
  /\/members\/:memberId(?:\/role)?$/,
  /\/invitations\/(?::invitationId|by-token)/,
  /\/imports\/(?:openapi|postman)\/(?:preview|commit)$/,
  /\/restore$/,
]

/** In the demo nobody manages Git, so no screen makes these calls. */
const ANSWERED_WITH_NOTHING = /\/git-automation\//

/** Why the two may differ, each with the calls and the places in their answers. */
// biome-ignore format: a table
const MEANT: readonly (readonly [reason: string, call: RegExp, place: RegExp])[] = [
  ['row ids', /./, /(?:[hH]eaders|Parameters|[fF]ields|errorResponses)\.id$/],
  ['lists keep the order of the story; screens sort', /^GET \S+\/(?:documents|shared-documents|shares|public-links(?:\/\d+)?|header-templates)$/, /^(?:accessLogs\.)?order$/],
  ['JSON answers of the story have samples', /./, /(?:responseBodyRaw|errorResponses\.bodyRaw)$/],
  ['its XML document has rows, too', /documents\/9504$/, /[fF]ields\.length$/],
  ['it knows its user', /auth\/me/, /^demoMode$/],
  ['no mail in the demo', /^POST .*\/(?:invitations|shares)$/, /^mailStatusMessage$/],
  ['its invitation is for a stranger and never ends', /\/invitations$/, /^(?:invitedUserId|inviteUrl|expiresAt)$/],
  ['rights follow the role alone', /targetType=CATEGORY/, /^members\.(?:canEdit|baseCanEdit)$/],
  ['the news are told, not recorded', /dashboard-summary|activities/, /^(?:recentActivities\..*|length|publishReadyDocumentCount|receivedUpdateCount)$/],
  ["the colleagues' drafts count as active", /dashboard-summary/, /^activeDraftCount$/],
  ['only the demo has a branch connected', /git-automation/, /^(?:enabled|githubReady|branchCount|(?:connections|repositories)\.length)$/],
  ['nobody manages Git in the demo', /git-automation/, /^canManage$/],
  ['colleagues go by their display names', /9101\/.*drafts(?:$|\?scope|\/processed)|drafts\/96[0-8]/, /actorName$/],
  ['changed sections are named, not worked out', /drafts/, /changedSections/],
  ['the partner goes by the name of the firm', /\/shares$/, /^targetLabel$/],
  ['a link shows the new version as unseen', /^GET \/api\/public-links/, /^hasUnseenUpdate$/],
  ["the partner's document borrows a category of the demo", /^GET \/api\/received/, /^(?:headers\..*|guideContent|categoryGuides\..*|.*\.categoryId|publishedAt|receivedVia\.label)$/],
  ['a new category is numbered behind all others', /^POST .*\/categories$|categories\/9290\//, /^sortOrder$/],
  ['a new draft begins as a sample', /drafts\/new/, /^(?:title|sourceDocumentTitle|description|content|sortOrder|documentStatus)$/],
  ['new drafts of categories and new versions have ids of their own', /\/api\/categories\/|category-drafts\/NEW|9540\/versions/, /^id$/],
  ['a move keeps the time; steps within a millisecond share theirs', /documents\/\d+\/move|drafts\/NEW/, /^updatedAt$/],
  ['its tokens tell where they come from', /9101\/public-links$/, /^token$/],
  ['approving leaves the document as it is', /\/drafts\/9601\/merge/, /^(?:description|request.*|errorResponses\.description|latestVersionNumber|updatedAt)$/],
  ['publishing always tells of version 5', /publish-latest/, /^(?:publishedCount|skippedCount|items\.(?:versionNumber|status))$/],
  ['any share request counts as answered', /requests\/(?:accept|decline)/, /^outcome$/],
  ['an API test sends nothing, so any address answers', /endpoint-tests/, /^outcome$/],
]

beforeAll(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-29T08:00:00Z') }))
afterAll(() => {
  vi.useRealTimers()
  resetDemoStore()
})

it('answers as the backend does, but for the differences that are meant', async () => {
  const unexplained: string[] = []
  const unused = new Set(MEANT)
  for (const [name, calls] of Object.entries(VISITS)) {
    for (const { line, demo, backend } of await askBoth(calls)) {
      for (const { place, text } of differences(demo, backend)) {
        const meant = MEANT.find(([, call, at]) => call.test(line) && at.test(place))
        if (meant) unused.delete(meant)
        else unexplained.push(`${name}: ${line} at "${place}": ${text}`)
      }
    }
  }
  expect(unexplained, 'Change the demo, or give the reason in MEANT').toEqual([])
  expect([...unused], 'These no longer differ: take them out of MEANT').toEqual([])
})

it('compares or refuses every route of the backend', () => {
  const compared = new Set(Object.values(VISITS).flat().map(routeOf))
  const undecided = routes
    .filter((route) => !compared.has(route))
    .map(({ method, path }) => `${method} ${path}`)
    .filter((line) => !ANSWERED_WITH_NOTHING.test(line))
  const advice = 'Give it a row in demo/router.ts and a call in VISITS, or a line in NOT_OFFERED'
  expect(
    undecided.filter((line) => !NOT_OFFERED.some((rule) => rule.test(line))),
    advice,
  ).toEqual([])
  for (const line of undecided) {
    const { body } = askDemo(line.replace(':workspaceId', '9101').replace(/:\w+/g, '1'))
    expect(body, line).toEqual({ message: REFUSALS.NOT_OFFERED[1] })
  }
})

it('orders every drag among siblings as the backend does', async () => {
  const drags = (items: readonly { id: number }[], drag: (id: number, to: number) => Call[]) =>
    items.flatMap(({ id }, from) => items.flatMap((_, to) => (to === from ? [] : [drag(id, to)])))
  resetDemoStore()
  const visits = [
    ...drags(store.categories.slice(1), (id, targetIndex) => [
      [`PUT ${W}/categories/${id}/move`, { parentId: 9200, targetIndex }],
      `GET ${W}/categories`,
    ]),
    ...[9201, 9202].flatMap((categoryId) =>
      drags(
        store.documents.filter((document) => document.categoryId === categoryId),
        (id, targetIndex) => {
          const expectedLatestVersionNumber = findDemoDocument(id).latestVersionNumber
          const move = { categoryId, targetIndex, expectedLatestVersionNumber }
          return [[`PUT /api/documents/${id}/move`, move], `GET ${W}/documents`]
        },
      ),
    ),
  ]
  expect(visits).toHaveLength(20)
  for (const calls of visits) {
    const [move, list] = await askBoth(calls)
    expect([move?.demo.outcome, move?.backend.outcome]).toEqual(['done', 'done'])
    expect(byId(list?.demo.body), JSON.stringify(calls[0])).toEqual(byId(list?.backend.body))
  }
})

it('has a draft in review in which the backend finds what its request speaks of', async () => {
  const [draft] = await askBoth(['GET /api/drafts/9601'])
  expect(draft?.backend.body).toMatchObject({
    changedSections: ['문서 설명', '요청 본문', '오류 응답'],
  })
})

interface Answer {
  readonly outcome: 'done' | 'gone' | 'refused'
  readonly body: unknown
}

async function askBoth(calls: readonly Call[]) {
  resetDemoStore()
  const server = createTestServer({ clock: () => new Date() })
  const session = await server.database.write((database) => {
    tellStory(database)
    // A new document would get the id after the partner's.
    if (!calls.includes(CREATE_DOCUMENT)) tellPartner(database)
    return createSession(database, VISITOR.userId, new Date().toISOString(), false)
  })
  const visitor = server.caller(session.split(';')[0])
  const askBackend = async (line: string, sent: unknown) => {
    const { status, body } = await visitor.call(...partsOf(line), sent)
    return status < 400 ? done(body || undefined) : failed(status, body.message)
  }
  const answers: { line: string; demo: Answer; backend: Answer }[] = []
  for (const call of calls) {
    const [line, body] = typeof call === 'string' ? [call] : call
    const lineFor = (side: 'demo' | 'backend') =>
      line.replace('NEW', `${idOf(answers[0]?.[side].body)}`)
    const demo = askDemo(lineFor('demo'), body)
    answers.push({ line, demo, backend: await askBackend(lineFor('backend'), body) })
  }
  await server.database.close()
  return answers
}

function askDemo(line: string, body?: unknown): Answer {
  const [method, path] = partsOf(line)
  try {
    const result = routeDemoRequest(path, { method, body: JSON.stringify(body) }, true)
    return done(result.handled ? result.payload : 'not handled')
  } catch (error) {
    const { status, message } = error as DemoRefusal
    return failed(status, message)
  }
}

function done(body: unknown): Answer {
  return { outcome: 'done', body }
}

function failed(status: number, message: string): Answer {
  return { outcome: status === 404 ? 'gone' : 'refused', body: { message } }
}

function partsOf(line: string): [method: string, path: string] {
  const blank = line.indexOf(' ')
  return [line.slice(0, blank), encodeURI(line.slice(blank + 1))]
}

function routeOf(call: Call) {
  const [method, address] = partsOf(typeof call === 'string' ? call : call[0])
  return routes.find((route) => {
    const path = route.path.replace(/:\w+Id/g, '(?:\\d+|NEW)').replace(/(?<=\/):\w+/g, '[^/?]+')
    return route.method === method && new RegExp(`^${path}(?:\\?|$)`).test(address)
  })
}

/** A place reads "versions.headers.id"; a list itself may differ in "length" and "order". */
function differences(demo: Answer, backend: Answer) {
  const found: { place: string; text: string }[] = []
  const compare = (ours: unknown, theirs: unknown, ...path: string[]) => {
    if (Array.isArray(ours) && Array.isArray(theirs)) {
      const ids = (list: unknown[]) => list.map(idOf).join()
      const hasSameIds = ids(byId(ours)) === ids(byId(theirs))
      if (hasSameIds) compare(ids(ours), ids(theirs), ...path, 'order')
      else compare(ours.length, theirs.length, ...path, 'length')
      const [left, right] = hasSameIds ? [byId(ours), byId(theirs)] : [ours, theirs]
      for (let index = 0; index < Math.min(left.length, right.length); index += 1) {
        compare(left[index], right[index], ...path)
      }
    } else if (isRecord(ours) && isRecord(theirs)) {
      for (const name of Object.keys({ ...ours, ...theirs })) {
        compare(ours[name], theirs[name], ...path, name)
      }
    } else if (shown(ours) !== shown(theirs)) {
      found.push({ place: path.join('.'), text: `demo ${shown(ours)}, backend ${shown(theirs)}` })
    }
  }
  if (demo.outcome === backend.outcome) compare(demo.body, backend.body)
  else compare(demo.outcome, `${backend.outcome} ${shown(backend.body)}`, 'outcome')
  return found
}

function shown(value: unknown): string {
  return JSON.stringify(value)?.replace(/(:\d\d)\.000Z/g, '$1Z') ?? 'nothing'
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null
}

function idOf(value: unknown): number {
  return isRecord(value) ? Number(value.id ?? value.shareId ?? value.documentId ?? 0) : 0
}

function byId(list: unknown): unknown[] {
  return (list as unknown[]).toSorted((one, other) => idOf(one) - idOf(other))
}

/** Writes the demo's first state into the backend's tables, with the same ids. */
function tellStory(database: Writer) {
  tellPeople(database)
  for (const category of store.categories) tellCategory(database, WORKSPACE.id, category)
  for (const document of store.documents) {
    tellDocument(database, WORKSPACE.id, document, publishedIdOf(document.id))
  }
  for (const { id, name, headers, updatedAt } of demoHeaderTemplates()) {
    const rows = JSON.stringify(categoryContent.parse({ name, headers }).headers)
    insert(database, 'header_templates', {
      id,
      workspace_id: WORKSPACE.id,
      name,
      headers: rows,
      updated_at: updatedAt,
    })
  }
  tellDrafts(database)
  tellSharing(database)
  const lastIds = {
    categories: store.nextCategoryId,
    documents: store.nextDocumentId,
    drafts: store.nextDraftId,
  }
  for (const [table, next] of Object.entries(lastIds)) {
    database.run`UPDATE sqlite_sequence SET seq = ${next - 1} WHERE name = ${table}`
  }
}

function insert(
  database: Writer,
  table: string,
  row: Record<string, string | number | boolean | null>,
) {
  const commas = Object.keys(row)
    .slice(1)
    .map(() => ', ')
  const sql = [`INSERT INTO ${table} (${Object.keys(row)}) VALUES (`, ...commas, ')']
  database.run(Object.assign(sql, { raw: sql }), ...Object.values(row))
}

const PARTNER_USER_ID = 9005
const LONG_AGO = TIME.earlierVersion

function tellPeople(database: Writer) {
  const contact = {
    userId: PARTNER_USER_ID,
    username: PARTNER.contactEmail,
    displayName: PARTNER.contactLabel,
  }
  for (const { userId, username, displayName } of [...MEMBERS, contact]) {
    insert(database, 'accounts', {
      id: userId,
      username,
      display_name: displayName,
      created_at: LONG_AGO,
    })
  }
  const team = { scope: 'TEAM', created_at: LONG_AGO }
  insert(database, 'workspaces', { ...team, id: PARTNER.workspaceId, name: PARTNER.workspaceName })
  insert(database, 'workspaces', {
    ...team,
    id: WORKSPACE.id,
    name: WORKSPACE.name,
    owner_user_id: WORKSPACE.ownerUserId,
    xml_enabled: WORKSPACE.xmlEnabled,
    branding_name: WORKSPACE.brandingName,
  })
  const workspace_id = WORKSPACE.id
  for (const { id, userId, role } of MEMBERS) {
    insert(database, 'members', { id, workspace_id, user_id: userId, role, joined_at: LONG_AGO })
  }
  for (const grant of store.integrationGrants.roles) {
    insert(database, 'integration_roles', { workspace_id, ...grant })
  }
  insert(database, 'invitations', {
    id: INVITATION.id,
    workspace_id,
    email: INVITATION.invitedEmail,
    role: INVITATION.role,
    token: 'plum-scattered-glove',
    invited_by: VISITOR.userId,
    mail_status: INVITATION.mailStatusMessage,
    created_at: INVITATION.createdAt,
    expires_at: '2026-11-05T00:00:00Z',
  })
}

function tellCategory(database: Writer, workspace_id: number, category: StoredCategory) {
  const { id, name, parentId, sortOrder, baseUrl, guideContent } = category
  const headers = JSON.stringify(categoryContent.parse(category).headers)
  const row = {
    name,
    parent_id: parentId,
    sort_order: sortOrder,
    base_url: baseUrl,
    headers,
    guide_content: guideContent,
  }
  insert(database, 'categories', { ...row, id, workspace_id, latest_version_number: 2 })
  for (const version of workspace_id === WORKSPACE.id ? demoCategoryVersions(id) : []) {
    insert(database, 'category_versions', {
      ...row,
      id: version.id,
      category_id: id,
      version_number: version.versionNumber,
      created_at: version.createdAt,
    })
  }
}

function columnsOf(body: unknown) {
  const { documentType, searchText, ...columns } = toStored(documentContent.parse(body))
  return { columns: { ...columns, document_type: documentType }, searchText }
}

function tellDocument(
  database: Writer,
  workspace_id: number,
  document: StoredDocument,
  publishedId: number,
) {
  const { id, latestVersionNumber: latest } = document
  const place = { category_id: document.categoryId, sort_order: document.sortOrder }
  const { columns, searchText } = columnsOf(document.body)
  insert(database, 'documents', {
    ...columns,
    ...place,
    id,
    workspace_id,
    content: null,
    search_text: searchText,
    latest_version_number: latest,
    published_version_number: document.publishedVersionNumber,
    created_at: document.createdAt,
    updated_at: document.updatedAt,
  })
  for (const number of [latest - 1, latest].filter(Boolean)) {
    const version = demoDocumentVersion(document, number)
    insert(database, 'document_versions', {
      ...columnsOf(version).columns,
      ...place,
      id: version.id,
      document_id: id,
      version_number: number,
      comment: version.versionComment,
      created_at: version.createdAt,
      published_at: version.publishedAt,
      published_by_name: version.publishedByName,
    })
  }
  insert(database, 'published_documents', {
    id: publishedId,
    workspace_id,
    document_id: id,
    version_id: versionIdOf(id, latest),
    category_id: document.categoryId,
  })
}

function tellDrafts(database: Writer) {
  const drafts = [
    ...store.documentDrafts,
    APPROVED_DRAFT,
    ...store.categoryDrafts,
    APPROVED_CATEGORY_DRAFT,
  ]
  for (const draft of drafts) {
    const proposal =
      'sourceCategoryId' in draft
        ? {
            ...proposeCategory(categoryContent.parse(draft)),
            kind: 'CATEGORY',
            source_id: draft.sourceCategoryId,
            source_fingerprint: proposeCategory(
              categoryContent.parse(findDemoCategory(draft.sourceCategoryId)),
            ).fingerprint,
          }
        : {
            ...columnsOf(draft).columns,
            kind: 'DOCUMENT',
            source_id: draft.sourceDocumentId,
            source_fingerprint: columnsOf(findDemoDocument(draft.sourceDocumentId ?? 0).body)
              .columns.fingerprint,
          }
    insert(database, 'drafts', {
      ...proposal,
      id: draft.id,
      workspace_id: draft.workspaceId,
      author_user_id:
        MEMBERS.find((member) => member.displayName === draft.actorName)?.userId ?? null,
      status: draft.status,
      hidden: draft.status === 'MERGED',
      source_version_id: draft.sourceVersionId,
      baseline_version_id: draft.reviewBaselineVersionId,
      review_comment: draft.reviewComment,
      created_at: draft.createdAt,
      updated_at: draft.updatedAt,
    })
  }
}

function tellSharing(database: Writer) {
  for (const { id } of store.documents.filter((document) => document !== ORDER_SYNC)) {
    insert(database, 'seen_publications', {
      published_document_id: publishedIdOf(id),
      user_id: VISITOR.userId,
      seen_at: TIME.shared,
    })
  }
  for (const share of demoDirectShares()) {
    insert(database, 'direct_shares', {
      id: share.shareId,
      request: `${share.shareId}`,
      published_document_id: share.publishedDocumentId,
      source_type: share.sourceType,
      target_workspace_id: share.targetWorkspaceId,
      status: share.shareStatus,
      shared_by: VISITOR.userId,
      shared_at: share.sharedAt,
    })
  }
  for (const { id, token, label, targetType, createdAt, documentIds } of store.publicLinks) {
    insert(database, 'public_links', {
      id,
      workspace_id: WORKSPACE.id,
      token,
      label,
      target_type: targetType,
      created_by: VISITOR.userId,
      created_at: createdAt,
    })
    for (const [position, documentId] of documentIds.entries()) {
      insert(database, 'public_link_documents', {
        link_id: id,
        position,
        published_document_id: publishedIdOf(documentId),
      })
    }
  }
  for (const visit of demoPublicLinkDetail(9801).accessLogs) {
    insert(database, 'public_link_visits', {
      id: visit.id,
      link_id: 9801,
      published_document_id:
        visit.accessType === 'LINK_OPENED' ? null : publishedIdOf(ORDER_SYNC.id),
      target_label: visit.targetLabel,
      user_id: PARTNER_USER_ID,
      client_ip: visit.clientIp,
      user_agent: visit.userAgent,
      visited_at: visit.accessedAt,
    })
  }
}

function tellPartner(database: Writer) {
  const {
    categoryPath: [top = '', name = ''],
    baseUrl,
    categoryHeaders: headers,
    guideContent,
  } = RECEIVED_CATEGORY
  const empty = { sortOrder: 0, baseUrl: null, headers: [], guideContent: '' }
  tellCategory(database, PARTNER.workspaceId, { ...empty, id: 1, name: top, parentId: null })
  tellCategory(database, PARTNER.workspaceId, {
    ...empty,
    id: 2,
    name,
    parentId: 1,
    baseUrl,
    headers,
    guideContent,
  })
  tellDocument(database, PARTNER.workspaceId, { ...CALLBACK, categoryId: 2 }, RECEIVED_PUBLISHED_ID)
  insert(database, 'direct_shares', {
    request: 'callback',
    published_document_id: RECEIVED_PUBLISHED_ID,
    source_type: 'DOCUMENT',
    target_workspace_id: WORKSPACE.id,
    status: 'ACCEPTED',
    shared_by: PARTNER_USER_ID,
    shared_at: TIME.received,
    answered_at: TIME.received,
  })
  for (const news of INBOX.notifications) {
    insert(database, 'notifications', {
      id: news.id,
      user_id: VISITOR.userId,
      subject: 'callback',
      type: news.type,
      title: news.title,
      message: news.message,
      target_workspace_id: news.targetWorkspaceId,
      source_document_id: news.sourceDocumentId,
      published_document_id: news.publishedDocumentId,
      version_number: news.versionNumber,
      published_at: news.publishedAt,
      created_at: news.createdAt,
    })
  }
}
