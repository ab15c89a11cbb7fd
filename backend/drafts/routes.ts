import { z } from 'zod'
import type { Id } from '../../contract/api/common.ts'
import { DOCUMENT_TYPES } from '../../contract/api/documents.ts'
import type { ProcessedReviewPage } from '../../contract/api/drafts.ts'
import { categoryContent } from '../categories/content.ts'
import { categoryDetail } from '../content/categories.ts'
import { documentPayload } from '../content/content.ts'
import { toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type DraftKind, proposeCategory } from '../documents/proposals.ts'
import { documentDetail } from '../documents/queries.ts'
import { inWorkspace, member, onCategory, onDocument } from '../http/access.ts'
import { line, queryId } from '../http/input.ts'
import { madeOnce } from '../http/madeOnce.ts'
import { route } from '../http/route.ts'
import { draftAccess } from './access.ts'
import { mergeCategoryDraft, mergeDocumentDraft, rejectDraft } from './decisions.ts'
import { draftFailure } from './failures.ts'
import {
  categoryDraftDetail,
  type Draft,
  documentDraftDetail,
  listDrafts,
  readDraft,
  toCategoryDraft,
  toDocumentDraft,
} from './queries.ts'
import { listReviews, searchDecided } from './reviews.ts'
import {
  cancelReview,
  deleteDraft,
  hideDraft,
  placeDraft,
  requestReview,
  saveDraft,
} from './rules.ts'
import { startCategoryDraft, startDocumentDraft, startNewDocument } from './start.ts'

interface Lists<Item> {
  readonly toItems: (drafts: readonly Draft[]) => readonly Item[]
  readonly toPage: (page: ProcessedReviewPage<Draft>) => ProcessedReviewPage<Item>
}

function listsOf<Item>(toItem: (draft: Draft) => Item): Lists<Item> {
  return {
    toItems: (drafts) => drafts.map(toItem),
    toPage: (page) => ({ ...page, items: page.items.map(toItem) }),
  }
}

/** `prefix` begins the names of the paths. */
const RECORDS = {
  DOCUMENT: { prefix: '', toDetail: documentDraftDetail, ...listsOf(toDocumentDraft) },
  CATEGORY: { prefix: 'category-', toDetail: categoryDraftDetail, ...listsOf(toCategoryDraft) },
} as const satisfies Record<DraftKind, object>

const expectedDraft = { expectedUpdatedAt: z.iso.datetime().optional() }
const expectedText = { ...expectedDraft, sourceVersionId: queryId.optional() }
const expectedReview = { ...expectedDraft, expectedBaselineVersionId: queryId.optional() }

const day = z.iso.date().optional()
const decidedQuery = {
  status: z.enum(['MERGED', 'REJECTED']).optional(),
  actorName: z.string().optional(),
  documentTitle: z.string().optional(),
  categoryName: z.string().optional(),
  dateFrom: day,
  dateTo: day,
  page: z.coerce.number().int().min(0).default(0),
  size: z.coerce.number().int().min(1).max(100).default(20),
}

/** What drafts of documents and of categories have in common: all but how they begin and end. */
function sharedRoutes(kind: DraftKind) {
  const { prefix, toItems, toPage, toDetail } = RECORDS[kind]
  const { author, reviewer, reader, anyReviewer } = draftAccess(kind)
  const current = ({ database, draft }: { database: Reader; draft: Draft }) =>
    toDetail(database, readDraft(database, draft.id))
  const everybodysDrafts = madeOnce(
    ({ database, parameters }: { database: Reader; parameters: { workspaceId: Id } }) =>
      toItems(listDrafts(database, parameters.workspaceId, kind, null)),
  )
  return [
    // The caller's own, and everybody's for an administrator.
    route(`GET /api/workspaces/:workspaceId/${prefix}drafts`, member, (call) => {
      const { database, workspace, member, user, rights } = call
      if (workspace.scope === 'PERSONAL' || !rights.anywhere('edit')) return []
      if (member.role === 'ADMIN') return everybodysDrafts(call)
      return toItems(listDrafts(database, workspace.id, kind, user.id))
    }),
    route(`GET /api/${prefix}drafts/:draftId`, reader, current),
    route(`POST /api/${prefix}drafts/:draftId/request-review`, author, {
      query: expectedDraft,
      body: z.object({ comment: z.string().trim().max(500).default('') }),
      run: (call) => {
        requestReview(call, call.draft, call.body.comment, call.query)
        return current(call)
      },
    }),
    route(`POST /api/${prefix}drafts/:draftId/cancel-review-request`, author, {
      query: expectedDraft,
      run: (call) => {
        cancelReview(call, call.draft, call.query)
        return current(call)
      },
    }),
    route(`POST /api/${prefix}drafts/:draftId/reject`, reviewer, {
      query: expectedReview,
      body: z.object({ reason: z.string().trim().max(1000).default('') }),
      run: (call) => {
        rejectDraft(call, call.draft, call.body.reason, call.query)
        return current(call)
      },
    }),
    route(`DELETE /api/${prefix}drafts/:draftId`, author, {
      query: expectedDraft,
      run: (call) => deleteDraft(call, call.draft, call.query),
    }),
    route(`POST /api/${prefix}drafts/:draftId/hide-from-drafts`, author, (call) =>
      hideDraft(call, call.draft),
    ),
    route(`GET /api/workspaces/:workspaceId/${prefix}review-drafts`, anyReviewer, {
      query: { scope: z.enum(['pending', 'all']).default('pending') },
      run: (call) => toItems(listReviews(call, kind, call.query.scope)),
    }),
    route(`GET /api/workspaces/:workspaceId/${prefix}review-drafts/processed`, anyReviewer, {
      query: decidedQuery,
      run: (call) => {
        const { documentTitle, categoryName, ...filter } = call.query
        const title = documentTitle ?? categoryName
        return toPage(searchDecided(call, kind, { ...filter, title }))
      },
    }),
  ]
}

const documentDraft = draftAccess('DOCUMENT')
const categoryDraft = draftAccess('CATEGORY')

const anyAuthor = inWorkspace(
  'WORKER',
  () => draftFailure.DOCUMENT('DRAFTS_FORBIDDEN'),
  ({ rights }) => rights.anywhere('edit'),
)

export const draftRoutes = [
  ...sharedRoutes('DOCUMENT'),
  ...sharedRoutes('CATEGORY'),
  route('POST /api/workspaces/:workspaceId/drafts/new', anyAuthor, {
    query: {
      categoryId: queryId.optional(),
      documentType: z.enum(DOCUMENT_TYPES).default('API'),
      // In the language of the author; a number follows it.
      title: line.trim().min(1).optional(),
    },
    run: (call) => {
      const { categoryId = null, documentType, title } = call.query
      if (!call.rights.onDocument('edit', { id: null, categoryId })) {
        throw draftFailure.DOCUMENT('DRAFTS_FORBIDDEN')
      }
      const draftId = startNewDocument(call, categoryId, documentType, title)
      return documentDraftDetail(call.database, readDraft(call.database, draftId))
    },
  }),
  route(
    'POST /api/documents/:documentId/drafts/start',
    onDocument('edit', () => draftFailure.DOCUMENT('EDIT_FORBIDDEN')),
    (call) =>
      documentDraftDetail(
        call.database,
        readDraft(call.database, startDocumentDraft(call, call.document.id)),
      ),
  ),
  route(
    'POST /api/categories/:categoryId/drafts/start',
    onCategory('edit', () => draftFailure.CATEGORY('EDIT_FORBIDDEN')),
    (call) =>
      categoryDraftDetail(
        call.database,
        readDraft(call.database, startCategoryDraft(call, call.category.id)),
      ),
  ),
  route('PUT /api/drafts/:draftId', documentDraft.author, {
    query: expectedText,
    largeBody: true,
    body: documentPayload,
    prepare: async ({ body }) => toStored(body.content),
    run: (call, proposal) => {
      saveDraft(call, call.draft, proposal, call.query)
      placeDraft(call, call.draft, call.body.categoryId)
      return documentDraftDetail(call.database, readDraft(call.database, call.draft.id))
    },
  }),
  route('PUT /api/category-drafts/:draftId', categoryDraft.author, {
    query: expectedText,
    largeBody: true,
    body: categoryContent,
    prepare: async ({ body }) => proposeCategory(body),
    run: (call, proposal) => {
      saveDraft(call, call.draft, proposal, call.query)
      return categoryDraftDetail(call.database, readDraft(call.database, call.draft.id))
    },
  }),
  route('POST /api/drafts/:draftId/merge', documentDraft.reviewer, {
    query: expectedReview,
    run: (call) => documentDetail(call, mergeDocumentDraft(call, call.draft, call.query)),
  }),
  route('POST /api/category-drafts/:draftId/merge', categoryDraft.reviewer, {
    query: expectedReview,
    run: (call) => categoryDetail(call, mergeCategoryDraft(call, call.draft, call.query)),
  }),
]
