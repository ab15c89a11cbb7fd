import type { Id } from '../../contract/api/common.ts'
import type { CategoryPreview, PublishedDocument } from '../../contract/api/published.ts'
import { failure } from '../base/errors.ts'
import { hashPassword } from '../base/secrets.ts'
import type { Reader } from '../database/database.ts'
import {
  weighLink,
  weighLinks,
  weighPreview,
  weighPublications,
  weighPublished,
} from '../database/weights.ts'
import { accessTo, weighed } from '../http/access.ts'
import { queryList } from '../http/input.ts'
import { route } from '../http/route.ts'
import { publishesAnything } from '../published/access.ts'
import { findByPath, previewCategory } from '../published/categories.ts'
import {
  compareVersionsForOutsiders,
  readPublished,
  toPublishedDocument,
} from '../published/queries.ts'
import { outsideSamples, sharer, sharingReader } from '../shares/access.ts'
import { linkFailure } from './failures.ts'
import { newLink } from './input.ts'
import {
  linkCategories,
  listLinks,
  readLinkDetail,
  readLinkDocuments,
  readLinkMeta,
} from './queries.ts'
import { createLink, revokeLink } from './rules.ts'
import { byPassword, byToken, recordVisit, requireUsable, type Visitor } from './visitors.ts'

const onLink = accessTo(
  'link',
  (database, id) => database.one<{ id: Id; workspaceId: Id }>`
    SELECT id, workspace_id AS workspaceId FROM public_links WHERE id = ${id}`,
  // To delete one touches none of its documents.
  (database, id, { isWrite }) => (isWrite ? 0 : weighLink(database, id)),
  () => linkFailure('LINK_NOT_FOUND'),
)

const lister = weighed(sharingReader, 'workspaceId', weighLinks)
const reader = weighed(byPassword, 'publishedDocumentId', weighPublished)
const comparer = weighed(byPassword, 'publishedDocumentId', weighPublications)
const opener = weighed(byPassword, 'token', (database, token: string) =>
  weighLink(database, database.count`SELECT id FROM public_links WHERE token = ${token}`),
)
const previewer = weighed(byPassword, 'token', (database, token: string) =>
  weighPreview(
    database,
    database.count`SELECT workspace_id FROM public_links WHERE token = ${token}`,
  ),
)

export const linkRoutes = [
  route('GET /api/workspaces/:workspaceId/public-links', lister, (call) =>
    listLinks(call.database, call.workspace.id),
  ),
  route('POST /api/workspaces/:workspaceId/public-links', sharer, {
    body: newLink,
    prepare: async ({ user, body: { password } }) =>
      password && (await hashPassword(user.username, password)),
    run: (call, passwordHash) => createLink(call, call.body, passwordHash),
  }),
  route(
    'GET /api/workspaces/:workspaceId/public-links/:linkId',
    onLink('ADMIN', () => failure('FORBIDDEN'), publishesAnything),
    ({ database, workspace, link }) => readLinkDetail(database, workspace.id, link.id),
  ),
  route(
    'DELETE /api/workspaces/:workspaceId/public-links/:linkId',
    outsideSamples(onLink('ADMIN')),
    (call) => revokeLink(call, call.link.id),
  ),

  route('GET /api/public-links/:token', byToken, (call) => {
    requireUsable(call)
    return readLinkMeta(call.database, call.link.id)
  }),
  route(
    'GET /api/public-links/:token/documents',
    opener,
    {
      run: ({ database, link }) =>
        readLinkDocuments(database, link.id).map(
          (document): PublishedDocument => toPublishedDocument(document, false),
        ),
    },
    async (documents, call) => {
      recordVisit(call, { publishedDocumentId: null, label: call.link.label })
      return documents
    },
  ),
  route(
    'GET /api/public-links/:token/documents/:publishedDocumentId',
    reader,
    { run: (call) => readPublished(call.database, requireInLink(call)) },
    async (document, call) => {
      recordVisit(call, { publishedDocumentId: document.id, label: document.title })
      return document
    },
  ),
  route(
    'GET /api/public-links/:token/documents/:publishedDocumentId/version-comparison',
    comparer,
    (call) => compareVersionsForOutsiders(call.database, requireInLink(call)),
  ),
  route('GET /api/public-links/:token/category-preview', previewer, {
    query: { categoryPath: queryList.default([]) },
    run: ({ database, link, query }): CategoryPreview => {
      const categoryId = findByPath(database, linkCategories(database, link.id), query.categoryPath)
      if (categoryId === undefined) throw linkFailure('CATEGORY_CLOSED')
      return previewCategory(database, categoryId)
    },
  }),
]

function requireInLink({
  database,
  link,
  parameters: { publishedDocumentId },
}: Visitor & {
  readonly database: Reader
  readonly parameters: { readonly publishedDocumentId: Id }
}): Id {
  const places = database.count`
    SELECT count(*) FROM public_link_documents
    WHERE link_id = ${link.id} AND published_document_id = ${publishedDocumentId}`
  if (places === 0) throw linkFailure('DOCUMENT_CLOSED')
  return publishedDocumentId
}
