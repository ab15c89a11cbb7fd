import { z } from 'zod'
import { documentPayload, headerRows } from '../content/content.ts'
import { documentFailure } from '../content/failures.ts'
import { toStored } from '../content/stored.ts'
import { weighComments, weighHeaderTemplates, weighSearch } from '../database/weights.ts'
import { inWorkspace, member, onDocument, weighed } from '../http/access.ts'
import { id, queryId } from '../http/input.ts'
import { madeOnce } from '../http/madeOnce.ts'
import { route } from '../http/route.ts'
import { deleteDocument, expectedDeletion } from './deletion.ts'
import { listHeaderTemplates, saveHeaderTemplate } from './headerTemplates.ts'
import {
  documentDetail,
  documentImpact,
  documentVersionDetail,
  listDocuments,
  listVersions,
  searchDocuments,
} from './queries.ts'
import {
  createDocument,
  moveDocument,
  readStoredVersion,
  restoreVersion,
  saveDocument,
} from './rules.ts'

const needsReview = () => documentFailure('TEAM_DOCUMENT_NEEDS_REVIEW')

/** Whoever may write anything in the workspace. */
const anyAuthor = inWorkspace('WORKER', undefined, ({ rights }) => rights.anywhere('edit'))

const reader = onDocument('read')
const searcher = weighed(member, 'workspaceId', weighSearch)
const versionReader = weighed(reader, 'documentId', weighComments)
const templateReader = weighed(member, 'workspaceId', weighHeaderTemplates)

/** The list of versions carries them all. */
const LONGEST_COMMENT = 20_000

const save = z
  .object({
    document: documentPayload,
    versionComment: z.string().max(LONGEST_COMMENT).nullable().default(null),
  })
  // Here and not in the transaction, during which others wait: a long guide takes a second.
  .transform(({ document: { content, ...place }, versionComment }) => ({
    ...place,
    stored: toStored(content),
    versionComment,
  }))

export const documentRoutes = [
  route('GET /api/workspaces/:workspaceId/documents', member, {
    query: { categoryId: queryId.optional(), uncategorized: z.literal('true').optional() },
    run: madeOnce(({ database, parameters, query: { categoryId, uncategorized } }) =>
      listDocuments(database, parameters.workspaceId, uncategorized ? null : categoryId),
    ),
  }),
  route('GET /api/workspaces/:workspaceId/documents/search', searcher, {
    query: { query: z.string().default('') },
    run: ({ database, workspace, query }) => searchDocuments(database, workspace.id, query.query),
  }),
  route('POST /api/workspaces/:workspaceId/documents', inWorkspace('ADMIN', needsReview), {
    query: { createInitialVersion: z.enum(['true', 'false']).default('true') },
    largeBody: true,
    body: save,
    run: (call) => {
      const withVersion = call.query.createInitialVersion === 'true'
      return documentDetail(call, createDocument(call, call.body, withVersion))
    },
  }),
  route(
    'GET /api/workspaces/:workspaceId/header-templates',
    templateReader,
    ({ database, workspace }) => listHeaderTemplates(database, workspace.id),
  ),
  route('POST /api/workspaces/:workspaceId/header-templates', anyAuthor, {
    body: z.object({ name: z.string().default(''), headers: headerRows }),
    run: (call) => saveHeaderTemplate(call, call.workspace.id, call.body),
  }),
  route('GET /api/documents/:documentId', reader, (call) => documentDetail(call, call.document.id)),
  route('PUT /api/documents/:documentId', onDocument('administer', needsReview), {
    largeBody: true,
    body: save,
    run: (call) => {
      saveDocument(call, call.document.id, call.body)
      return documentDetail(call, call.document.id)
    },
  }),
  route('PUT /api/documents/:documentId/move', onDocument('administer'), {
    body: z.object({
      categoryId: id.nullable().default(null),
      targetIndex: z.number().int(),
      expectedLatestVersionNumber: id.nullable().default(null),
    }),
    run: (call) => {
      moveDocument(call, call.document.id, call.body)
      return documentDetail(call, call.document.id)
    },
  }),
  route('DELETE /api/documents/:documentId', onDocument('administer'), {
    query: expectedDeletion,
    run: (call) => deleteDocument(call, call.document, call.query),
  }),
  route('GET /api/documents/:documentId/impact', reader, (call) =>
    documentImpact(call.database, call.document.id, call.now),
  ),
  route('GET /api/documents/:documentId/versions', versionReader, ({ database, document }) =>
    listVersions(database, document.id),
  ),
  route(
    'GET /api/documents/:documentId/versions/:versionId',
    reader,
    ({ database, document, parameters }) =>
      documentVersionDetail(database, document.id, parameters.versionId),
  ),
  route('POST /api/documents/:documentId/versions/:versionId/restore', onDocument('administer'), {
    query: { expectedLatestVersionNumber: queryId.optional() },
    // Not in the transaction, during which others wait: a long guide takes a second.
    prepare: async ({ database, document, parameters }) =>
      readStoredVersion(database, document.id, parameters.versionId),
    run: (call, version) => {
      const { document, query } = call
      restoreVersion(call, document.id, version, query.expectedLatestVersionNumber)
      return documentDetail(call, document.id)
    },
  }),
]
