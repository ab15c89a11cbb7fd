import type { CountResult, Id, UpdatedResult } from '../contract/api/common.ts'
import type { ReadMarkResult } from '../contract/api/notifications.ts'
import type { DemoCall, DemoRouteResult } from '../contract/demo.ts'
import * as categories from './answers/categories.ts'
import * as documents from './answers/documents.ts'
import * as git from './answers/git.ts'
import * as links from './answers/links.ts'
import { demoResourcePermissions } from './answers/permissions.ts'
import * as published from './answers/published.ts'
import * as received from './answers/received.ts'
import * as reviews from './answers/reviews.ts'
import * as shares from './answers/shares.ts'
import * as workspace from './answers/workspace.ts'
import { refuse } from './refusals.ts'
import { findDemoDocument, store } from './store.ts'
import { WORKSPACE_ID } from './story/names.ts'
import { ACTIVITIES, INBOX } from './story/news.ts'
import { INVITATION, MEMBERS } from './story/people.ts'
import { demoEndpointTestResult } from './writes/apiTest.ts'
import * as categoryDrafts from './writes/categoryDrafts.ts'
import * as creations from './writes/creations.ts'
import * as drafts from './writes/drafts.ts'
import { saveDemoResourceGrants, updateDemoGrants } from './writes/grants.ts'
import { createDemoLink, revokeDemoLink } from './writes/links.ts'
import { moveDemoCategory, moveDemoDocument } from './writes/moves.ts'
import { saveDemoWorkspaceSettings } from './writes/settings.ts'
import { shareDemoDocuments } from './writes/shares.ts'

export function routeDemoRequest(
  address: string,
  { method = 'GET', body }: DemoCall,
  isDemoRoute: boolean,
): DemoRouteResult {
  const linkResult = routeDemoPublicLinkRequest(address)
  if (linkResult.handled || !isDemoRoute) return linkResult
  const { path, query } = split(address)
  for (const { pattern, answer, writing } of ROUTES) {
    const ids = pattern.exec(path)?.slice(1).map(Number)
    if (!ids) continue
    const [id = 0, versionId = 0] = ids
    const respond = writing?.[method.toUpperCase() as keyof Writing] ?? answer
    return copyOf(respond({ id, versionId, query, body: parseBody(body) }))
  }
  return notOffered()
}

/** The demo's own links open on any page, whatever their expiry and password. */
function routeDemoPublicLinkRequest(address: string): DemoRouteResult {
  const { path, query } = split(address)
  const [, token, rest = ''] = /^\/api\/public-links\/([^/]+)(?:\/(.*))?$/.exec(path) ?? []
  const link = token && store.publicLinks.find((one) => one.token === decodeURIComponent(token))
  if (!link) return { handled: false }
  if (rest === '') return copyOf(links.demoLinkMeta(link))
  if (rest === 'documents') return copyOf(links.demoLinkDocuments(link))
  if (rest === 'category-preview') {
    const preview = links.demoLinkCategoryPreview(link, query.getAll('categoryPath'))
    return preview ? copyOf(preview) : { handled: false }
  }
  const [, id, comparison] = /^documents\/(\d+)(\/version-comparison)?$/.exec(rest) ?? []
  const document = links.findInLink(link, Number(id))
  if (!document) return { handled: false }
  const answer = comparison ? published.demoOutsiderComparison : published.demoPublishedDetail
  return copyOf(answer(document))
}

interface Asked {
  /** The first id of the path after the workspace. */
  readonly id: Id
  readonly versionId: Id
  readonly query: URLSearchParams
  /** As this page's own calls send it; empty without one. */
  readonly body: object
}

type Answer = (asked: Asked) => unknown
type Writing = Partial<Record<'POST' | 'PUT' | 'PATCH' | 'DELETE', Answer>>
/** A method without a writing answer of its own gets the plain one. */
type Row = readonly [path: string, answer: Answer, writing?: Writing]

const nothing = () => undefined
const notOffered = () => refuse('NOT_OFFERED')
const count = (count: number) => (): CountResult => ({ count })
const oneUpdated = (): UpdatedResult => ({ updatedCount: 1 })
const allRead = (): ReadMarkResult => ({ updatedCount: 1, unreadCount: 0 })
const categoryDetail: Answer = ({ id }) => categories.demoCategoryDetail(id)
const documentDetail: Answer = ({ id }) => documents.demoDocumentDetail(id)
const saveSettings: Answer = ({ id, body }) => creations.saveDemoCategorySettings(id, body)
const removeCategoryDraft: Answer = ({ id }) => categoryDrafts.removeDemoCategoryDraft(id)
const publishedAs = published.findDemoDocumentByPublishedId

/** Below "/api/". `#` is an id, `@` the demo's workspace, `*` anything. */
// biome-ignore format: a table
const TABLE: readonly Row[] = [
  ['auth/me', workspace.createDemoUser, { PATCH: notOffered }],
  ['auth/logout', nothing],
  ['workspaces', () => [store.workspace], { POST: notOffered }],
  ['workspaces/usage-summary', () => [workspace.demoWorkspaceUsage()]],
  ['workspaces/invitations', () => []],
  ['notifications', () => INBOX],
  ['notifications/read', allRead],
  ['notifications/read-all', allRead],
  ['workspaces/@/settings', notOffered, { PUT: ({ body }) => saveDemoWorkspaceSettings(body) }],
  ['workspaces/@/members', () => MEMBERS],
  ['workspaces/@/integration-permissions', () => store.integrationGrants, { PUT: ({ body }) => updateDemoGrants(body) }],
  ['workspaces/@/resource-permissions', ({ query }) => demoResourcePermissions(query), { PUT: ({ query, body }) => saveDemoResourceGrants(query, body) }],
  ['workspaces/@/dashboard-summary', workspace.demoDashboardSummary],
  ['workspaces/@/git-automation', git.demoGitAutomationSummary],
  ['workspaces/@/git-branches', () => git.GIT_BRANCHES],
  ['workspaces/#/git-automation/*', nothing],
  ['workspaces/@/invitations', () => [INVITATION], { POST: () => INVITATION }],

  ['workspaces/@/categories', categories.demoCategories, { POST: ({ body }) => creations.createDemoCategory(body) }],
  ['workspaces/@/header-templates', categories.demoHeaderTemplates, { POST: ({ body }) => creations.saveDemoHeaderTemplate(body) }],
  ['workspaces/#/categories/#', categoryDetail, { DELETE: ({ id }) => categories.demoCategoryDeletion(id) }],
  ['workspaces/#/categories/#/move', ({ id, body }) => moveDemoCategory(id, body)],
  ['workspaces/#/categories/#/settings', saveSettings],
  ['workspaces/#/categories/#/guide', saveSettings],
  ['workspaces/#/categories/#/versions', ({ id }) => categories.demoCategoryVersions(id)],
  ['workspaces/#/categories/#/versions/#', ({ id, versionId }) => categories.demoCategoryVersion(id, versionId)],
  ['workspaces/#/categories/#/impact', ({ id }) => shares.demoCategoryImpact(id)],

  ['workspaces/@/documents/search', ({ query }) => documents.demoSearchHits(query)],
  ['workspaces/@/documents', documents.demoDocuments, { POST: ({ body }) => creations.createDemoDocument(body) }],
  ['documents/#', documentDetail, { DELETE: ({ id }) => void findDemoDocument(id) }],
  ['documents/#/versions', ({ id }) => documents.demoDocumentVersions(id)],
  ['documents/#/versions/#', ({ id, versionId }) => documents.findDemoVersion(id, versionId)],
  ['documents/#/versions/#/publish', ({ id }) => published.demoPublishedDetail(findDemoDocument(id))],
  ['documents/#/impact', ({ id }) => shares.demoDocumentImpact(id)],
  ['documents/#/move', ({ id, body }) => moveDemoDocument(id, body)],

  ['workspaces/@/drafts', reviews.demoDrafts],
  ['workspaces/@/review-drafts', () => reviews.demoDrafts().filter(reviews.isInReview)],
  ['workspaces/@/review-drafts/processed', ({ query }) => reviews.demoProcessedReviews(query)],
  ['workspaces/@/category-drafts', reviews.demoCategoryDrafts],
  ['workspaces/@/category-review-drafts', () => reviews.demoCategoryDrafts().filter(reviews.isInReview)],
  ['workspaces/@/category-review-drafts/processed', ({ query }) => reviews.demoProcessedCategoryReviews(query)],
  ['workspaces/@/drafts/new', ({ query }) => drafts.createDemoDraft(query)],
  ['documents/#/drafts/start', ({ id }) => drafts.startDemoDraft(id)],
  ['drafts/#', ({ id }) => reviews.demoDraftDetail(id), {
    PUT: ({ id, body }) => drafts.saveDemoDraft(id, body),
    DELETE: ({ id }) => drafts.deleteDemoDraft(id),
  }],
  ['drafts/#/request-review', ({ id, body }) => drafts.requestDemoReview(id, body)],
  ['drafts/#/cancel-review-request', ({ id }) => drafts.cancelDemoReview(id)],
  ['drafts/#/reject', ({ id, body }) => drafts.rejectDemoDraft(id, body)],
  ['drafts/#/merge', ({ id }) => drafts.mergeDemoDraft(id)],
  ['drafts/#/hide-from-drafts', nothing],
  ['categories/#/drafts/start', ({ id }) => categoryDrafts.startDemoCategoryDraft(id)],
  ['category-drafts/#', ({ id }) => reviews.demoCategoryDraftDetail(id), {
    PUT: ({ id, body }) => categoryDrafts.saveDemoCategoryDraft(id, body),
    DELETE: removeCategoryDraft,
  }],
  ['category-drafts/#/request-review', ({ id, body }) => categoryDrafts.requestDemoCategoryReview(id, body)],
  ['category-drafts/#/cancel-review-request', ({ id }) => categoryDrafts.cancelDemoCategoryReview(id)],
  ['category-drafts/#/reject', ({ id, body }) => categoryDrafts.rejectDemoCategoryDraft(id, body)],
  ['category-drafts/#/merge', ({ id }) => categoryDrafts.mergeDemoCategoryDraft(id)],
  ['category-drafts/#/hide-from-drafts', removeCategoryDraft],
  ['workspaces/@/activities', () => ACTIVITIES],
  ['workspaces/@/endpoint-tests/execute', ({ body }) => demoEndpointTestResult(body)],

  ['workspaces/@/shared-documents', published.demoPublishedDocuments],
  ['workspaces/@/shared-documents/unseen-count', count(1)],
  ['workspaces/@/shared-documents/seen', count(0)],
  ['workspaces/@/shared-documents/publish-latest', () => published.BATCH_RESULT],
  ['workspaces/@/shared-documents/category-preview', ({ query }) => published.demoPublishedCategoryByPath(query.getAll('categoryPath'))],
  ['workspaces/#/shared-documents/#/category-preview', ({ id }) => published.demoPublishedCategoryPreview(id)],
  ['workspaces/#/shared-documents/#/version-comparison', ({ id }) => published.demoVersionComparison(publishedAs(id))],
  ['workspaces/#/shared-documents/#', ({ id }) => published.demoPublishedDetail(publishedAs(id))],
  ['workspaces/@/shared-documents/shares', shares.demoDirectShares, { POST: ({ body }) => shareDemoDocuments(body) }],
  ['workspaces/@/shared-documents/shares/revoke', ({ body }) => shares.demoShareRevocation(body)],
  ['workspaces/@/public-links', links.demoPublicLinks, { POST: ({ body }) => createDemoLink(body) }],
  ['workspaces/#/public-links/#', ({ id }) => links.demoPublicLinkDetail(id), { DELETE: ({ id }) => revokeDemoLink(id) }],

  ['received-shared-documents', () => [received.demoReceivedSummary()]],
  ['received-shared-documents/requests/count', count(0)],
  ['received-shared-documents/requests', () => []],
  ['received-shared-documents/requests/accept', oneUpdated],
  ['received-shared-documents/requests/decline', oneUpdated],
  ['received-shared-documents/#/seen', oneUpdated],
  ['received-shared-documents/#/version-comparison', ({ id }) => received.demoReceivedComparison(id)],
  ['received-shared-documents/#', received.demoReceivedDetail],
  ['received-shared-documents/category-preview', () => received.RECEIVED_CATEGORY],
]

const ROUTES = TABLE.map(([path, answer, writing]) => {
  const source = path
    .replace('*', '.*')
    .replace('@', String(WORKSPACE_ID))
    .replace('workspaces/#', 'workspaces/\\d+')
    .replaceAll('#', '(\\d+)')
  return { pattern: new RegExp(`^/api/${source}$`), answer, writing }
})

function split(address: string) {
  const [path = ''] = address.split('?', 1)
  return { path, query: new URLSearchParams(address.slice(path.length)) }
}

function parseBody(body: unknown): object {
  try {
    return typeof body === 'string' ? Object(JSON.parse(body)) : {}
  } catch {
    return {}
  }
}

/** As if it had travelled: a screen may sort its answer in place. */
function copyOf(payload: unknown): DemoRouteResult {
  if (payload === undefined) return { handled: true }
  return { handled: true, payload: JSON.parse(JSON.stringify(payload)) }
}
