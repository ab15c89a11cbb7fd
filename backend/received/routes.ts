import { z } from 'zod'
import type { CountResult, Id, UpdatedResult } from '../../contract/api/common.ts'
import type { CategoryPreview } from '../../contract/api/published.ts'
import { failure } from '../base/errors.ts'
import type { Reader } from '../database/database.ts'
import { weighPreview, weighPublications, weighPublished } from '../database/weights.ts'
import { requireMembership, type SignedIn, user, weighed } from '../http/access.ts'
import { ids, queryId, queryList } from '../http/input.ts'
import { route } from '../http/route.ts'
import { findByPath, previewCategory } from '../published/categories.ts'
import { compareVersionsForOutsiders, readPublished } from '../published/queries.ts'
import { rememberSeen } from '../published/rules.ts'
import { shareFailure } from '../shares/failures.ts'
import {
  countRequests,
  isReceived,
  listReceived,
  listRequests,
  receivedCategories,
  type Viewpoint,
  viewpointIn,
} from './queries.ts'
import { answerRequests } from './rules.ts'

const query = { workspaceId: queryId.optional() }

/** Whether it was received, the handlers ask. */
const reader = weighed(user, 'publishedDocumentId', weighPublished)
const comparer = weighed(user, 'publishedDocumentId', weighPublications)

const previewer: typeof user = {
  ...user,
  weigh: (database, _, { query }) => weighPreview(database, Number(query.get('sourceWorkspaceId'))),
}

const answer = z.object({ shareIds: ids })

export const receivedRoutes = [
  route('GET /api/received-shared-documents', user, {
    query,
    run: (call) => listReceived(call.database, viewpointOf(call)),
  }),
  route('GET /api/received-shared-documents/requests', user, {
    query,
    run: (call) => listRequests(call.database, viewpointOf(call)),
  }),
  route('GET /api/received-shared-documents/requests/count', user, {
    query,
    run: (call): CountResult => ({ count: countRequests(call.database, viewpointOf(call)) }),
  }),
  route('POST /api/received-shared-documents/requests/accept', user, {
    body: answer,
    run: (call): UpdatedResult => ({
      updatedCount: answerRequests(call, call.body.shareIds, 'ACCEPTED'),
    }),
  }),
  route('POST /api/received-shared-documents/requests/decline', user, {
    body: answer,
    run: (call): UpdatedResult => ({
      updatedCount: answerRequests(call, call.body.shareIds, 'DECLINED'),
    }),
  }),
  route('GET /api/received-shared-documents/category-preview', previewer, {
    query: {
      ...query,
      sourceWorkspaceId: queryId,
      categoryPath: queryList.default([]),
      categoryId: queryId.optional(),
    },
    run: (call): CategoryPreview => {
      const { sourceWorkspaceId, categoryPath, categoryId: wantedId } = call.query
      const received = receivedCategories(call.database, viewpointOf(call), sourceWorkspaceId)
      const categoryId = findByPath(call.database, received, categoryPath, wantedId)
      if (categoryId === undefined) throw failure('CATEGORY_NOT_FOUND')
      return { sourceWorkspaceId, ...previewCategory(call.database, categoryId) }
    },
  }),
  route('GET /api/received-shared-documents/:publishedDocumentId', reader, {
    query,
    run: (call) => readPublished(call.database, requireReceived(call)),
  }),
  route('GET /api/received-shared-documents/:publishedDocumentId/version-comparison', comparer, {
    query,
    run: (call) => compareVersionsForOutsiders(call.database, requireReceived(call)),
  }),
  // No event, as for everything that is only marked as seen.
  route('POST /api/received-shared-documents/:publishedDocumentId/seen', user, {
    query,
    run: (call): UpdatedResult => {
      rememberSeen(call, call.user.id, requireReceived(call))
      return { updatedCount: 1 }
    },
  }),
]

interface Call extends SignedIn {
  readonly database: Reader
  readonly query: { readonly workspaceId?: Id | undefined }
}

function viewpointOf({ database, user, session, query: { workspaceId } }: Call): Viewpoint {
  return workspaceId === undefined
    ? { userId: user.id, username: user.username, workspaceId: null, isAdmin: false }
    : viewpointIn(requireMembership(database, workspaceId, { user, session }))
}

function requireReceived(
  call: Call & { readonly parameters: { readonly publishedDocumentId: Id } },
): Id {
  const { publishedDocumentId } = call.parameters
  if (!isReceived(call.database, viewpointOf(call), publishedDocumentId)) {
    throw shareFailure('RECEIVED_NOT_FOUND')
  }
  return publishedDocumentId
}
