import { z } from 'zod'
import type { CountResult, Id } from '../../contract/api/common.ts'
import type { CategoryPreview } from '../../contract/api/published.ts'
import { failure } from '../base/errors.ts'
import { documentFailure } from '../content/failures.ts'
import {
  weighPreview,
  weighPublications,
  weighPublished,
  weighPublishedList,
} from '../database/weights.ts'
import { accessTo, inWorkspace, member, onDocument, weighed } from '../http/access.ts'
import { idList, ids, queryId, queryList } from '../http/input.ts'
import { route } from '../http/route.ts'
import { publishesAnything } from './access.ts'
import { findByPath, previewCategory, publishedCategories } from './categories.ts'
import { publishedFailure } from './failures.ts'
import { compareVersions, countUnseen, listPublished, readPublished } from './queries.ts'
import { markSeen, publishLatest, publishVersion } from './rules.ts'

const forbidden = () => documentFailure('PUBLISH_FORBIDDEN')

const publisher = inWorkspace('ADMIN', forbidden, publishesAnything)

const onPublished = accessTo(
  'publishedDocument',
  (database, id) => database.one<{ id: Id; workspaceId: Id; categoryId: Id | null }>`
    SELECT id, workspace_id AS workspaceId, category_id AS categoryId
    FROM published_documents WHERE id = ${id}`,
  weighPublished,
  () => publishedFailure('PUBLISHED_DOCUMENT_NOT_FOUND'),
)('VIEWER')

/** Each document with the version that the caller was asked about, if they say so. */
const namedVersions = z
  .object({ sourceDocumentIds: idList, versionNumbers: idList.default([]) })
  .refine(({ sourceDocumentIds: { length }, versionNumbers }) =>
    [0, length].includes(versionNumbers.length),
  )
  .transform(
    ({ sourceDocumentIds, versionNumbers }): ReadonlyMap<Id, number | null> =>
      new Map(sourceDocumentIds.map((id, index) => [id, versionNumbers[index] ?? null])),
  )

const comparer = weighed(onPublished, 'publishedDocumentId', weighPublications)
const lister = weighed(member, 'workspaceId', weighPublishedList)
/** Of a category that the query names. */
const previewer = weighed(member, 'workspaceId', weighPreview)

export const publishedRoutes = [
  route(
    'POST /api/documents/:documentId/versions/:versionId/publish',
    onDocument('publish', forbidden),
    {
      query: { expectedPublishedVersionNumber: queryId.optional() },
      run: (call) => {
        const { documentId, versionId } = call.parameters
        const publishedId = publishVersion(call, documentId, versionId, call.query)
        return readPublished(call.database, publishedId)
      },
    },
  ),
  route('GET /api/workspaces/:workspaceId/shared-documents', lister, (call) =>
    listPublished(call.database, call.member.id),
  ),
  route(
    'GET /api/workspaces/:workspaceId/shared-documents/unseen-count',
    member,
    (call): CountResult => ({ count: countUnseen(call.database, call.member.id) }),
  ),
  // No event: the page calls this after every load of its list, and an event makes it load again.
  route('POST /api/workspaces/:workspaceId/shared-documents/seen', member, {
    body: z.object({ publishedDocumentIds: ids }),
    run: (call): CountResult => ({ count: markSeen(call, call.body.publishedDocumentIds) }),
  }),
  route('POST /api/workspaces/:workspaceId/shared-documents/publish-latest', publisher, {
    long: true,
    body: namedVersions,
    runInPortions: (call, inPortions) => publishLatest(call, call.body, inPortions),
  }),
  route('GET /api/workspaces/:workspaceId/shared-documents/category-preview', previewer, {
    query: { categoryPath: queryList.default([]), categoryId: queryId.optional() },
    run: ({ database, parameters, query }): CategoryPreview => {
      const published = publishedCategories(database, parameters.workspaceId)
      const categoryId = findByPath(database, published, query.categoryPath, query.categoryId)
      if (categoryId === undefined) throw failure('CATEGORY_NOT_FOUND')
      return previewCategory(database, categoryId)
    },
  }),
  route(
    'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId',
    onPublished,
    (call) => readPublished(call.database, call.publishedDocument.id),
  ),
  route(
    'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/category-preview',
    onPublished,
    ({ database, publishedDocument }): CategoryPreview => ({
      publishedDocumentId: publishedDocument.id,
      ...previewCategory(database, publishedDocument.categoryId),
    }),
  ),
  route(
    'GET /api/workspaces/:workspaceId/shared-documents/:publishedDocumentId/version-comparison',
    comparer,
    (call) => compareVersions(call.database, call.publishedDocument.id),
  ),
]
