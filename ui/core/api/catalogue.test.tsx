import { afterAll, afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { DocumentPayload } from '../../../contract/api/documents.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { isApiReadCancelled } from '../http/apiError.ts'
import { setDemoLayer } from '../http/demoLayer.ts'
import { getApiPerformanceReport } from '../http/timingReport.ts'
import { replaceLocation } from '../routes/history.ts'
import { changeCurrentUser, readCurrentUser } from '../session/currentUser.ts'
import { demoLogin, getCurrentUser, logout } from './account.ts'
import { listCategories, restoreCategoryVersion } from './categories.ts'
import { listWorkspaceCategoryReviewDrafts, mergeCategoryDraft } from './categoryDrafts.ts'
import {
  createWorkspaceDocumentDraft,
  mergeDocumentDraft,
  updateDocumentDraft,
} from './documentDrafts.ts'
import { createDocument, listDocuments, searchDocuments, updateDocument } from './documents.ts'
import { getWorkspaceInvitationByToken } from './members.ts'
import { markNotificationsRead } from './notifications.ts'
import { getWorkspaceResourcePermissions } from './permissions.ts'
import {
  getPublicShareCategoryPreview,
  getPublicShareDocument,
  getPublicShareLinkMeta,
} from './publicLinks.ts'
import { getSharedDocument, markSharedDocumentsSeen } from './publishedDocuments.ts'
import {
  getReceivedSharedCategoryPreview,
  listReceivedSharedDocuments,
  markReceivedSharedDocumentSeen,
} from './receivedShares.ts'

const USER = { id: 7, username: 'han@a.example', displayName: '한', demoMode: false }
const PAYLOAD = { title: '주문' } as DocumentPayload

const backend = vi.fn<(url: string, init: RequestInit) => Promise<Response>>()
vi.stubGlobal('fetch', backend)
afterAll(() => vi.unstubAllGlobals())

beforeEach(() => {
  changeCurrentUser(null)
  changeCurrentUser(USER)
  backend.mockReset()
  backend.mockImplementation(async () => Response.json({}))
})

/** "METHOD path body" of every call that reached the backend. */
function sent(): string[] {
  return backend.mock.calls.map(([url, { method = 'GET', body }]) =>
    [method, url.replace('http://localhost:8080/api', ''), body].filter(Boolean).join(' '),
  )
}

describe('a call', () => {
  it.each<[string, () => Promise<unknown>]>([
    ['GET /workspaces/3/documents', () => listDocuments(3)],
    ['GET /workspaces/3/documents?uncategorized=true', () => listDocuments(3, null)],
    ['GET /workspaces/3/documents?categoryId=12', () => listDocuments(3, 12)],
    [
      `GET /workspaces/3/documents/search?query=+${encodeURIComponent('주문')}+a%26b`,
      () => searchDocuments(3, ' 주문 a&b'),
    ],
    [
      'POST /workspaces/3/documents {"document":{"title":"주문"},"versionComment":null}',
      () => createDocument(3, PAYLOAD),
    ],
    [
      'POST /workspaces/3/documents?createInitialVersion=false {"document":{"title":"주문"},"versionComment":"처음"}',
      () => createDocument(3, PAYLOAD, { createInitialVersion: false, versionComment: '처음' }),
    ],
    [
      'PUT /documents/5 {"document":{"title":"주문"},"versionComment":null}',
      () => updateDocument(5, PAYLOAD),
    ],
    ['POST /workspaces/3/drafts/new', () => createWorkspaceDocumentDraft(3)],
    [
      'POST /workspaces/3/drafts/new?categoryId=4&documentType=TEXT',
      () => createWorkspaceDocumentDraft(3, 4, 'TEXT'),
    ],
    [
      'PUT /drafts/8?expectedUpdatedAt=09%3A00 {"title":"주문"}',
      () => updateDocumentDraft(8, PAYLOAD, { expectedUpdatedAt: '09:00' }),
    ],
    [
      'POST /drafts/8/merge?expectedUpdatedAt=09%3A00',
      () => mergeDocumentDraft(8, { expectedUpdatedAt: '09:00', expectedBaselineVersionId: null }),
    ],
    [
      'POST /category-drafts/8/merge?expectedUpdatedAt=09%3A00&expectedBaselineVersionId=2',
      () => mergeCategoryDraft(8, { expectedUpdatedAt: '09:00', expectedBaselineVersionId: 2 }),
    ],
    ['POST /workspaces/3/categories/4/versions/5/restore', () => restoreCategoryVersion(3, 4, 5)],
    [
      'POST /workspaces/3/categories/4/versions/5/restore?expectedLatestVersionNumber=6',
      () => restoreCategoryVersion(3, 4, 5, 6),
    ],
    [
      'GET /workspaces/3/category-review-drafts?scope=pending',
      () => listWorkspaceCategoryReviewDrafts(3),
    ],
    [
      'GET /workspaces/3/resource-permissions?targetType=CATEGORY&targetId=4',
      () => getWorkspaceResourcePermissions(3, 'CATEGORY', 4),
    ],
    [
      'GET /workspaces/invitations/by-token/a%2Fb%2Bc',
      () => getWorkspaceInvitationByToken('a/b+c'),
    ],
    ['GET /received-shared-documents', () => listReceivedSharedDocuments(null)],
    ['GET /received-shared-documents?workspaceId=3', () => listReceivedSharedDocuments(3)],
    [
      `GET /received-shared-documents/category-preview?sourceWorkspaceId=4&categoryPath=${encodeURIComponent('주문')}&categoryPath=b`,
      () => getReceivedSharedCategoryPreview(null, 4, ['주문', 'b']),
    ],
    ['GET /public-links/a_-b', () => getPublicShareLinkMeta('a_-b')],
    ['GET /public-links/t/category-preview', () => getPublicShareCategoryPreview('t', [], null)],
  ])('%s', async (expected, call) => {
    await call()
    expect(sent()).toEqual([expected])
  })
})

describe('the lists of a published document', () => {
  afterEach(() => {
    vi.useRealTimers()
  })

  it('are there in every answer', async () => {
    vi.useFakeTimers({ toFake: ['Date'] })
    const bare = { errorResponses: [{ title: '없음' }], headers: null, title: '주문' }
    backend.mockImplementation(async () => Response.json(bare))
    const complete = {
      title: '주문',
      headers: [],
      categoryPath: [],
      requestFields: [],
      errorResponses: [{ title: '없음', fields: [] }],
    }
    expect(await getPublicShareDocument('t', 1, 'pw')).toMatchObject(complete)
    expect(await getSharedDocument(3, 4)).toMatchObject(complete)

    vi.advanceTimersByTime(5_000)
    const newer = await new Promise<PublishedDocumentDetail>((onRevalidated) => {
      void getSharedDocument(3, 4, { onRevalidated })
    })
    expect(newer).toMatchObject(complete)
  })
})

describe('the read cache', () => {
  it.each<[string, () => Promise<unknown>, number]>([
    ['notification marks', () => markNotificationsRead([1]), 1],
    ['seen marks of published documents', () => markSharedDocumentsSeen(3, [1]), 1],
    ['seen marks of received documents', () => markReceivedSharedDocumentSeen(3, 1), 2],
    ['a failed write', () => updateDocument(5, PAYLOAD).catch(() => {}), 2],
  ])('after %s', async (_name, change, reads) => {
    backend.mockImplementation(async (_url, { method }) =>
      method === 'PUT' ? Response.json({}, { status: 409 }) : Response.json([]),
    )
    await listCategories(3)
    await change()
    await listCategories(3)
    expect(sent().filter((call) => call.startsWith('GET'))).toHaveLength(reads)
  })

  it('gives nothing out while a write is under way', async () => {
    await listCategories(3)
    let finish = (_answer: Response) => {}
    backend.mockImplementationOnce(() => new Promise((resolve) => (finish = resolve)))
    const change = updateDocument(5, PAYLOAD)
    await listCategories(3)
    finish(Response.json({}))
    await change
    expect(sent().filter((call) => call.startsWith('GET'))).toHaveLength(2)
  })

  it('is emptied by a refusal', async () => {
    await listCategories(3)
    backend.mockResolvedValueOnce(Response.json({ code: 'FORBIDDEN' }, { status: 403 }))
    await expect(markNotificationsRead([1])).rejects.toMatchObject({ status: 403 })
    await listCategories(3)
    expect(sent().filter((call) => call.startsWith('GET'))).toHaveLength(2)
  })

  it('reports its hits', async () => {
    await listCategories(4)
    await listCategories(4)
    const report = getApiPerformanceReport().find(
      ({ route }) => route === '/api/workspaces/:id/categories',
    )
    expect(report?.samples.slice(-2)).toMatchObject([
      { source: 'network', status: 200 },
      { source: 'cache', status: 200, totalMs: 0 },
    ])
  })
})

describe('an ended session', () => {
  it('cancels the reads of the user who was signed in', async () => {
    backend.mockImplementation(async () => new Response('', { status: 401 }))
    expect(await getCurrentUser().catch(isApiReadCancelled)).toBe(true)
    expect(readCurrentUser()).toBeNull()
    await expect(getCurrentUser()).rejects.toMatchObject({ status: 401 })
  })

  it('is ended here even when the backend cannot be told', async () => {
    backend.mockRejectedValue(new TypeError('Failed to fetch'))
    await expect(logout()).rejects.toMatchObject({ status: 0 })
    expect(readCurrentUser()).toBeNull()
  })
})

it('a demo that begins anew shows nothing of the one before', async () => {
  setDemoLayer({
    createDemoUser: () => ({ ...USER, demoMode: true }),
    resetDemoStore: () => {},
    routeDemoRequest: () => ({ handled: false }),
  })
  for (const _ of ['before', 'anew']) {
    await demoLogin()
    await listDocuments(3)
  }
  expect(sent()).toEqual(['GET /workspaces/3/documents', 'GET /workspaces/3/documents'])
  setDemoLayer(null)
  replaceLocation('/')
})
