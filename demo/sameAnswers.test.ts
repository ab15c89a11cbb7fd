/**
 * The demo is held to the backend: both get the same story and the same calls. A new call of the contract is a type
 * error in `calls/` until its row says what the demo has for it. Unless that is `notOffered`, the call joins `VISITS`.
 */

import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { createSession } from '../backend/base/sessions.ts'
import { categoryContent } from '../backend/categories/content.ts'
import { documentContent } from '../backend/content/content.ts'
import { toStored } from '../backend/content/stored.ts'
import type { Writer } from '../backend/database/database.ts'
import { proposeCategory } from '../backend/documents/proposals.ts'
import { createTestServer, type TestServer } from '../backend/testing/server.ts'
import type { Id } from '../contract/api/common.ts'
import type { DocumentPayload } from '../contract/api/documents.ts'
import type { PermissionTargetType, ResourcePermissionBody } from '../contract/api/permissions.ts'
import { addressOf } from '../contract/callAddress.ts'
import type { CallName, Sent } from '../contract/calls.ts'
import type { DemoRefusal } from '../contract/demo.ts'
import { demoCategoryVersions, demoHeaderTemplates } from './answers/categories.ts'
import { demoDocumentVersion } from './answers/documents.ts'
import { demoPublicLinkDetail } from './answers/links.ts'
import { RECEIVED_CATEGORY } from './answers/received.ts'
import { demoDirectShares } from './answers/shares.ts'
import { notOffered } from './calls/answersTo.ts'
import type { StoredCategory, StoredDocument } from './records.ts'
import { ANSWERS, routeDemoRequest } from './router.ts'
import { findDemoCategory, findDemoDocument, resetDemoStore, store } from './store.ts'
import { CALLBACK, ORDER_SYNC } from './story/documents.ts'
import { APPROVED_CATEGORY_DRAFT, APPROVED_DRAFT } from './story/drafts.ts'
import { PARTNER, publishedIdOf, RECEIVED_PUBLISHED_ID, TIME, versionIdOf } from './story/names.ts'
import { INBOX } from './story/news.ts'
import { INVITATION, MEMBERS, VISITOR, WORKSPACE } from './story/people.ts'

interface Call {
  readonly name: CallName
  /** With `NEW` in place of the id in the first answer of the visit. */
  readonly line: string
  readonly askDemo: (newId: Id) => Answer
  readonly askBackend: (visitor: ReturnType<TestServer['caller']>, newId: Id) => Promise<Answer>
}

interface Answer {
  readonly outcome: 'done' | 'gone' | 'refused'
  readonly body: unknown
}

/** Stands for the id in the first answer of the visit. */
const NEW = -1

function call<const Name extends CallName>(name: Name, sent: Sent<Name>): Call {
  const [method = ''] = name.split(' ')
  const sentWith = (newId: Id): Sent<Name> =>
    JSON.parse(JSON.stringify(sent), (_member, value) => (value === NEW ? newId : value))
  return {
    name,
    line: `${method} ${decodeURIComponent(addressOf(name, sent))}`.replace(`${NEW}`, 'NEW'),
    askDemo: (newId) => {
      try {
        const result = routeDemoRequest(name, sentWith(newId), true)
        return { outcome: 'done', body: result.handled ? result.payload : 'not handled' }
      } catch (error) {
        const { status, message, code } = error as DemoRefusal
        return refused(status, { message, code })
      }
    },
    askBackend: async (visitor, newId) => {
      const asked = sentWith(newId)
      const { status, body } = await visitor.call(
        method,
        addressOf(name, asked),
        'body' in asked ? asked.body : undefined,
      )
      return status < 400 ? { outcome: 'done', body: body || undefined } : refused(status, body)
    },
  }
}

function refused(status: number, body: unknown): Answer {
  return { outcome: status === 404 ? 'gone' : 'refused', body }
}

const W = { workspaceId: WORKSPACE.id }
const LINK = { token: 'pine-grave-tide-73158846' }
const RECEIVED = { publishedDocumentId: RECEIVED_PUBLISHED_ID, query: W }
const header = (keyName: string, sortOrder: number) => ({
  keyName,
  valueExample: 'Key',
  description: '',
  sortOrder,
})
/** One is without a key yet. */
const HEADERS = [header('', 0), header('authorization', 1)]
const SETTINGS = { baseUrl: 'https://new.example', headers: HEADERS }
const GUIDE = { guideContent: '<p>안내</p>' }
const COMMENT = { comment: '봐 주세요' }
const REASON = { reason: '다시' }
const DOCUMENT_EDIT: DocumentPayload = {
  ...ORDER_SYNC.body,
  title: '새 제목',
  status: 'PUBLISHED',
  categoryId: 9201,
  sortOrder: 0,
  expectedLatestVersionNumber: 4,
}

const categories = call('GET /api/workspaces/:workspaceId/categories', W)
const documents = call('GET /api/workspaces/:workspaceId/documents', W)
const categoryDrafts = call('GET /api/workspaces/:workspaceId/category-drafts', W)
const moveCategory = (categoryId: Id, parentId: Id, targetIndex = 0) =>
  call('PUT /api/workspaces/:workspaceId/categories/:categoryId/move', {
    ...W,
    categoryId,
    body: { parentId, targetIndex },
  })
const moveDocument = (documentId: Id, categoryId: Id | null, targetIndex = 1) => {
  const expectedLatestVersionNumber = findDemoDocument(documentId).latestVersionNumber
  const body = { categoryId, targetIndex, expectedLatestVersionNumber }
  return call('PUT /api/documents/:documentId/move', { documentId, body })
}
const startDraft = (documentId: Id) =>
  call('POST /api/documents/:documentId/drafts/start', { documentId })
const startCategoryDraft = (categoryId: Id) =>
  call('POST /api/categories/:categoryId/drafts/start', { categoryId })
const requestReview = call('POST /api/drafts/:draftId/request-review', {
  draftId: NEW,
  body: COMMENT,
})
const requestCategoryReview = call('POST /api/category-drafts/:draftId/request-review', {
  draftId: NEW,
  body: COMMENT,
})
const mergeCategoryDraft = call('POST /api/category-drafts/:draftId/merge', { draftId: NEW })
const rightsOn = (targetType: PermissionTargetType, ...targetIds: readonly Id[]) =>
  targetIds.map((targetId) =>
    call('GET /api/workspaces/:workspaceId/resource-permissions', {
      ...W,
      query: { targetType, targetId },
    }),
  )
const grantOn = (
  targetType: PermissionTargetType,
  targetId: Id,
  ...members: ResourcePermissionBody['members']
) =>
  call('PUT /api/workspaces/:workspaceId/resource-permissions', {
    ...W,
    query: { targetType, targetId },
    body: { members },
  })

const READS: readonly Call[] = [
  call('GET /api/auth/me', {}),
  call('GET /api/workspaces', {}),
  call('GET /api/workspaces/usage-summary', {}),
  call('GET /api/workspaces/invitations', {}),
  call('GET /api/notifications', {}),
  call('GET /api/workspaces/:workspaceId/members', W),
  call('GET /api/workspaces/:workspaceId/invitations', W),
  call('GET /api/workspaces/:workspaceId/integration-permissions', W),
  ...rightsOn('DOCUMENT', 9507),
  ...rightsOn('CATEGORY', 9202),
  call('GET /api/workspaces/:workspaceId/dashboard-summary', W),
  call('GET /api/workspaces/:workspaceId/activities', W),
  call('GET /api/workspaces/:workspaceId/git-automation', W),
  call('GET /api/workspaces/:workspaceId/header-templates', W),

  categories,
  ...[9200, 9201].map((categoryId) =>
    call('GET /api/workspaces/:workspaceId/categories/:categoryId', { ...W, categoryId }),
  ),
  ...[9200, 9203].map((categoryId) =>
    call('GET /api/workspaces/:workspaceId/categories/:categoryId/impact', { ...W, categoryId }),
  ),
  call('GET /api/workspaces/:workspaceId/categories/:categoryId/versions', {
    ...W,
    categoryId: 9201,
  }),
  call('GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId', {
    ...W,
    categoryId: 9201,
    versionId: 920101,
  }),
  documents,
  ...[{ categoryId: 9202 }, { uncategorized: true } as const].map((query) =>
    call('GET /api/workspaces/:workspaceId/documents', { ...W, query }),
  ),
  call('GET /api/workspaces/:workspaceId/documents/search', {
    ...W,
    query: { query: 'DeliveryWindow' },
  }),
  ...store.documents.map(({ id }) => call('GET /api/documents/:documentId', { documentId: id })),
  call('GET /api/documents/:documentId/impact', { documentId: 9502 }),
  call('GET /api/documents/:documentId/versions', { documentId: 9502 }),
  call('GET /api/documents/:documentId/versions/:versionId', {
    documentId: 9502,
    versionId: 950203,
  }),

  call('GET /api/workspaces/:workspaceId/drafts', W),
  call('GET /api/workspaces/:workspaceId/review-drafts', { ...W, query: { scope: 'pending' } }),
  call('GET /api/workspaces/:workspaceId/review-drafts/processed', { ...W, query: { size: 5 } }),
  ...[9601, 9602, 9681].map((draftId) => call('GET /api/drafts/:draftId', { draftId })),
  categoryDrafts,
  call('GET /api/workspaces/:workspaceId/category-review-drafts', W),
  call('GET /api/workspaces/:workspaceId/category-review-drafts/processed', W),
  ...[9651, 9682].map((draftId) => call('GET /api/category-drafts/:draftId', { draftId })),

  call('GET /api/workspaces/:workspaceId/shared-documents', W),
  call('GET /api/workspaces/:workspaceId/shared-documents/unseen-count', W),
  call('GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId', {
    ...W,
    publishedDocumentId: 10302,
  }),
  call('GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/category-preview', {
    ...W,
    publishedDocumentId: 10302,
  }),
  call('GET /api/workspaces/:workspaceId/shared-documents/category-preview', {
    ...W,
    query: { categoryPath: ['커머스 주문 연동'] },
  }),
  ...[10334, 10326].map((publishedDocumentId) =>
    call(
      'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/version-comparison',
      { ...W, publishedDocumentId },
    ),
  ),
  call('GET /api/workspaces/:workspaceId/shared-documents/shares', W),
  call('GET /api/workspaces/:workspaceId/public-links', W),
  call('GET /api/workspaces/:workspaceId/public-links/:linkId', { ...W, linkId: 9801 }),

  call('GET /api/public-links/:token', LINK),
  call('GET /api/public-links/:token/documents', LINK),
  call('GET /api/public-links/:token/documents/:publishedDocumentId', {
    ...LINK,
    publishedDocumentId: 10301,
  }),
  call('GET /api/public-links/:token/documents/:publishedDocumentId/version-comparison', {
    ...LINK,
    publishedDocumentId: 10302,
  }),
  ...[['커머스 주문 연동'], ['커머스 주문 연동', '파트너 배포 운영']].map((categoryPath) =>
    call('GET /api/public-links/:token/category-preview', { ...LINK, query: { categoryPath } }),
  ),

  call('GET /api/received-shared-documents', { query: W }),
  call('GET /api/received-shared-documents/requests', { query: W }),
  call('GET /api/received-shared-documents/requests/count', { query: W }),
  call('GET /api/received-shared-documents/:publishedDocumentId', RECEIVED),
  call('GET /api/received-shared-documents/:publishedDocumentId/version-comparison', RECEIVED),
  call('GET /api/received-shared-documents/category-preview', {
    query: { ...W, sourceWorkspaceId: 9901, categoryPath: ['주문 연동', '출고 결과'] },
  }),
]

const CREATE_DOCUMENT = call('POST /api/workspaces/:workspaceId/documents', {
  ...W,
  body: {
    document: { ...DOCUMENT_EDIT, headers: HEADERS, categoryId: 9290 },
    versionComment: '첫',
  },
})

/** Each begins in the first state. */
const VISITS: Readonly<Record<string, readonly Call[]>> = {
  'reading everything': READS,
  'asking for what is gone': [
    call('GET /api/workspaces/:workspaceId/categories/:categoryId', { ...W, categoryId: 9290 }),
    call('GET /api/workspaces/:workspaceId/categories/:categoryId/versions/:versionId', {
      ...W,
      categoryId: 9201,
      versionId: 920103,
    }),
    call('GET /api/documents/:documentId', { documentId: 9540 }),
    call('GET /api/documents/:documentId/versions/:versionId', {
      documentId: 9502,
      versionId: 950205,
    }),
    call('GET /api/drafts/:draftId', { draftId: 9690 }),
    call('PUT /api/drafts/:draftId', { draftId: 9690, body: DOCUMENT_EDIT }),
    call('GET /api/category-drafts/:draftId', { draftId: 9680 }),
    call('GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId', {
      ...W,
      publishedDocumentId: 10340,
    }),
    call('GET /api/workspaces/:workspaceId/public-links/:linkId', { ...W, linkId: 9806 }),
    call('GET /api/public-links/:token', { token: 'demo-order-gone-9806' }),
  ],
  'importing a category with a document': [
    call('POST /api/workspaces/:workspaceId/categories', {
      ...W,
      body: { name: '가져옴', parentId: 9201 },
    }),
    call('PUT /api/workspaces/:workspaceId/categories/:categoryId/settings', {
      ...W,
      categoryId: 9290,
      body: SETTINGS,
    }),
    call('PUT /api/workspaces/:workspaceId/categories/:categoryId/guide', {
      ...W,
      categoryId: 9290,
      body: GUIDE,
    }),
    CREATE_DOCUMENT,
    call('GET /api/documents/:documentId/versions', { documentId: 9540 }),
    documents,
    call('GET /api/workspaces/:workspaceId/shared-documents', W),
    call('GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId', {
      ...W,
      publishedDocumentId: 10340,
    }),
    call('GET /api/workspaces/:workspaceId/categories/:categoryId/impact', {
      ...W,
      categoryId: 9290,
    }),
  ],
  'moving a document to another category, twice from one version': [
    moveDocument(9502, 9202),
    moveDocument(9502, null),
    documents,
  ],
  'moving a category under another, and under itself': [
    moveCategory(9202, 9201),
    moveCategory(9201, 9202),
    categories,
  ],
  'reviewing a document': [
    startDraft(9502),
    call('PUT /api/drafts/:draftId', { draftId: NEW, body: DOCUMENT_EDIT }),
    requestReview,
    call('GET /api/documents/:documentId', { documentId: 9502 }),
    call('POST /api/drafts/:draftId/cancel-review-request', { draftId: NEW }),
    requestReview,
    call('POST /api/drafts/:draftId/reject', { draftId: NEW, body: REASON }),
    call('DELETE /api/drafts/:draftId', { draftId: NEW }),
    call('POST /api/drafts/:draftId/reject', { draftId: 9601, body: REASON }),
    call('GET /api/documents/:documentId', { documentId: 9502 }),
  ],
  'approving a document': [
    call('POST /api/drafts/:draftId/merge', { draftId: 9601 }),
    call('POST /api/drafts/:draftId/hide-from-drafts', { draftId: 9601 }),
  ],
  'approving two drafts of a category': [
    startCategoryDraft(9201),
    call('PUT /api/category-drafts/:draftId', {
      draftId: NEW,
      body: { name: '새 이름', ...SETTINGS, ...GUIDE },
    }),
    requestCategoryReview,
    call('POST /api/category-drafts/:draftId/merge', { draftId: 9651 }),
    mergeCategoryDraft,
    call('POST /api/category-drafts/:draftId/hide-from-drafts', { draftId: NEW }),
    categoryDrafts,
    call('GET /api/category-drafts/:draftId', { draftId: 9651 }),
  ],
  'drafting a new document': [
    call('POST /api/workspaces/:workspaceId/drafts/new', {
      ...W,
      query: { categoryId: 9202, documentType: 'TEXT' },
    }),
  ],
  'reviewing a category that is moved meanwhile': [
    startCategoryDraft(9202),
    startCategoryDraft(9202),
    mergeCategoryDraft,
    call('PUT /api/category-drafts/:draftId', {
      draftId: NEW,
      body: { name: '새 이름', ...SETTINGS, ...GUIDE },
    }),
    requestCategoryReview,
    startCategoryDraft(9202),
    call('POST /api/category-drafts/:draftId/cancel-review-request', { draftId: NEW }),
    requestCategoryReview,
    call('POST /api/category-drafts/:draftId/reject', { draftId: NEW, body: REASON }),
    requestCategoryReview,
    moveCategory(9202, 9201),
    mergeCategoryDraft,
    call('GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId', {
      ...W,
      publishedDocumentId: 10307,
    }),
    call('GET /api/workspaces/:workspaceId/dashboard-summary', W),
    call('POST /api/category-drafts/:draftId/hide-from-drafts', { draftId: NEW }),
  ],
  'dropping a draft of a category': [
    startCategoryDraft(9203),
    call('DELETE /api/category-drafts/:draftId', { draftId: NEW }),
    call('GET /api/category-drafts/:draftId', { draftId: NEW }),
  ],
  'creating and deleting a link': [
    call('POST /api/workspaces/:workspaceId/public-links', {
      ...W,
      body: {
        targetType: 'CATEGORY',
        publishedDocumentIds: [10307, 10327],
        label: '출고',
        password: 'secret-word',
        expiresAt: '2026-10-30T18:00',
        requestKey: 'one dialog',
      },
    }),
    call('GET /api/workspaces/:workspaceId/public-links', W),
    call('DELETE /api/workspaces/:workspaceId/public-links/:linkId', { ...W, linkId: NEW }),
    call('GET /api/documents/:documentId/impact', { documentId: 9507 }),
  ],
  'granting integrations': [
    call('PUT /api/workspaces/:workspaceId/integration-permissions', {
      ...W,
      body: {
        roles: store.integrationGrants.roles.map((grant) => ({ ...grant, git: true })),
        members: [{ memberId: 9304, ai: true, git: false }],
      },
    }),
    call('GET /api/workspaces/:workspaceId/integration-permissions', W),
  ],
  'granting rights on a category and a document': [
    grantOn(
      'CATEGORY',
      9201,
      { memberId: 9302, canEdit: false, canReview: true, canPublish: false },
      { memberId: 9304, canEdit: false, canReview: true, canPublish: true },
    ),
    grantOn('DOCUMENT', 9507, {
      memberId: 9303,
      canEdit: false,
      canReview: false,
      canPublish: true,
    }),
    ...rightsOn('CATEGORY', 9200, 9201, 9202, 9203),
    ...rightsOn('DOCUMENT', 9501, 9502, 9504, 9507),
    grantOn('CATEGORY', 9201, {
      memberId: 9304,
      canEdit: false,
      canReview: false,
      canPublish: false,
    }),
  ],
  'marking, sharing and saving what is only acknowledged': [
    call('POST /api/notifications/read', { body: { notificationIds: [9901] } }),
    call('POST /api/workspaces/:workspaceId/shared-documents/seen', {
      ...W,
      body: { publishedDocumentIds: [10302] },
    }),
    call('POST /api/received-shared-documents/:publishedDocumentId/seen', RECEIVED),
    call('POST /api/received-shared-documents/requests/accept', { body: { shareIds: [11004] } }),
    call('POST /api/received-shared-documents/requests/decline', { body: { shareIds: [11005] } }),
    call('POST /api/workspaces/:workspaceId/shared-documents/shares', {
      ...W,
      body: {
        publishedDocumentIds: [10301],
        sourceType: 'DOCUMENT',
        targetType: 'WORKSPACE',
        targetWorkspaceId: 9901,
        targetEmail: null,
        targetUsername: null,
      },
    }),
    call('POST /api/workspaces/:workspaceId/shared-documents/shares/revoke', {
      ...W,
      body: { shareIds: [11001, 11002] },
    }),
    call('POST /api/workspaces/:workspaceId/shared-documents/publish-latest', {
      ...W,
      body: { sourceDocumentIds: [9502], versionNumbers: [5] },
    }),
    call('POST /api/documents/:documentId/versions/:versionId/publish', {
      documentId: 9502,
      versionId: 950204,
    }),
    call('POST /api/workspaces/:workspaceId/invitations', {
      ...W,
      body: { email: PARTNER.contactEmail, role: 'VIEWER' },
    }),
    call('POST /api/workspaces/:workspaceId/header-templates', {
      ...W,
      body: { name: '주문 API 공통 헤더', headers: HEADERS },
    }),
    grantOn('DOCUMENT', 9507),
    call('PUT /api/workspaces/:workspaceId/settings', {
      ...W,
      body: {
        xmlEnabled: false,
        brandingName: '새 이름',
        brandingLogoDataUrl: null,
        hideQuorvaneBranding: false,
        publicShareDomain: '',
      },
    }),
    call('PUT /api/workspaces/:workspaceId/categories/:categoryId', {
      ...W,
      categoryId: 9203,
      body: { name: '정산 XML' },
    }),
    call('PUT /api/documents/:documentId', {
      documentId: 9502,
      body: {
        document: { ...DOCUMENT_EDIT, title: ORDER_SYNC.body.title },
        versionComment: null,
      },
    }),
    call('POST /api/workspaces/:workspaceId/endpoint-tests/execute', {
      ...W,
      body: { method: 'GET', url: 'http://127.0.0.1:9/', headers: [], body: '' },
    }),
    call('DELETE /api/documents/:documentId', { documentId: 9504 }),
    call('DELETE /api/workspaces/:workspaceId/categories/:categoryId', { ...W, categoryId: 9202 }),
  ],
  'reading all notifications and signing out': [
    call('POST /api/notifications/read-all', {}),
    call('POST /api/auth/logout', {}),
  ],
}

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
  ['a new category is numbered behind all others', /^POST .*\/categories$|categories\/9290\//, /^(?:guideTrail\.)?sortOrder$/],
  ['a new draft begins as a sample', /drafts\/new/, /^(?:title|sourceDocumentTitle|description|content|sortOrder|documentStatus)$/],
  ['new drafts of categories and new versions have ids of their own', /\/api\/categories\/|category-drafts\/NEW|9540\/versions/, /^id$/],
  ['a move keeps the time; steps within a millisecond share theirs', /documents\/\d+\/move|drafts\/NEW/, /^updatedAt$/],
  ['its tokens tell where they come from', /9101\/public-links$/, /^token$/],
  ['approving leaves the document as it is', /\/drafts\/9601\/merge/, /^(?:description|request.*|errorResponses\.description|latestVersionNumber|updatedAt)$/],
  ['nobody changes anything behind a question', /\/impact$/, /^state$/],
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

it('is compared in everything that it offers', () => {
  const compared = new Set<string>(
    Object.values(VISITS).flatMap((calls) => calls.map(({ name }) => name)),
  )
  const offered = Object.entries(ANSWERS).filter(([, answer]) => answer !== notOffered)
  const left = offered.map(([name]) => name).filter((name) => !compared.has(name))
  expect(left, 'Give each a call in VISITS').toEqual([])
})

it('orders every drag among siblings as the backend does', async () => {
  const drags = (items: readonly { id: Id }[], drag: (id: Id, to: number) => Call[]) =>
    items.flatMap(({ id }, from) => items.flatMap((_, to) => (to === from ? [] : [drag(id, to)])))
  resetDemoStore()
  const visits = [
    ...drags(store.categories.slice(1), (id, to) => [moveCategory(id, 9200, to), categories]),
    ...[9201, 9202].flatMap((categoryId) =>
      drags(
        store.documents.filter((document) => document.categoryId === categoryId),
        (id, to) => [moveDocument(id, categoryId, to), documents],
      ),
    ),
  ]
  expect(visits).toHaveLength(20)
  for (const calls of visits) {
    const [move, list] = await askBoth(calls)
    expect([move?.demo.outcome, move?.backend.outcome]).toEqual(['done', 'done'])
    expect(byId(list?.demo.body), calls[0]?.line).toEqual(byId(list?.backend.body))
  }
})

it('has a draft in review in which the backend finds what its request speaks of', async () => {
  const [draft] = await askBoth([call('GET /api/drafts/:draftId', { draftId: 9601 })])
  expect(draft?.backend.body).toMatchObject({
    changedSections: ['문서 설명', '요청 본문', '오류 응답'],
  })
})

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
  const answers: { line: string; demo: Answer; backend: Answer }[] = []
  for (const { line, askDemo, askBackend } of calls) {
    const [first] = answers
    const demo = askDemo(idOf(first?.demo.body))
    answers.push({ line, demo, backend: await askBackend(visitor, idOf(first?.backend.body)) })
  }
  await server.database.close()
  return answers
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
  // New ids follow those of the story.
  database.run`DELETE FROM sqlite_sequence`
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
