/*
 * Maps the calls on public links: those of a workspace address a link by its id, those of a reader
 * by its token.
 */
import type { LinkCalls } from '../../contract/api/links.ts'
import * as links from '../answers/links.ts'
import { demoOutsiderComparison, demoPublishedDetail } from '../answers/published.ts'
import { createDemoLink, revokeDemoLink } from '../writes/links.ts'
import type { AnswersTo } from './answersTo.ts'

/**
 * Opening or comparing a document by token goes through findInLink first, which takes both the
 * token and the published id. Its result is what the published answers work on, so keep that step
 * when adding a call for a document of a link.
 */
export const linkCalls: AnswersTo<LinkCalls> = {
  'GET /api/workspaces/:workspaceId/public-links': links.demoPublicLinks,
  'POST /api/workspaces/:workspaceId/public-links': ({ body }) => createDemoLink(body),
  'GET /api/workspaces/:workspaceId/public-links/:linkId': ({ linkId }) =>
    links.demoPublicLinkDetail(linkId),
  'DELETE /api/workspaces/:workspaceId/public-links/:linkId': ({ linkId }) =>
    revokeDemoLink(linkId),

  'GET /api/public-links/:token': ({ token }) => links.demoLinkMeta(token),
  'GET /api/public-links/:token/documents': ({ token }) => links.demoLinkDocuments(token),
  'GET /api/public-links/:token/documents/:publishedDocumentId': (sent) =>
    demoPublishedDetail(links.findInLink(sent.token, sent.publishedDocumentId)),
  'GET /api/public-links/:token/documents/:publishedDocumentId/version-comparison': (sent) =>
    demoOutsiderComparison(links.findInLink(sent.token, sent.publishedDocumentId)),
  'GET /api/public-links/:token/category-preview': ({ token, query }) =>
    links.demoLinkCategoryPreview(token, query),
}
