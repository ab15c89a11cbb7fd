import type { Id } from '../../contract/api/common.ts'
import type {
  PublicLinkCreateResult,
  PublicShareLink,
  PublicShareLinkDetail,
  PublicShareLinkDocument,
  PublicShareLinkMeta,
} from '../../contract/api/links.ts'
import type {
  CategoryPathQuery,
  CategoryPreview,
  PublishedDocument,
} from '../../contract/api/published.ts'
import type { StoredDocument, StoredLink } from '../records.ts'
import { refuse } from '../refusals.ts'
import { demoCategoryPath, findDemoDocument, store, withId } from '../store.ts'
import { ORDER_SYNC } from '../story/documents.ts'
import { PARTNER, publishedIdOf } from '../story/names.ts'
import { VISITOR, WORKSPACE } from '../story/people.ts'
import { identityOf } from './documents.ts'
import { demoCategoryPreview, demoPublishedSummary, findCategoryPreview } from './published.ts'

const PARTNER_VISIT = {
  visitorLabel: PARTNER.contactLabel,
  actorUsername: PARTNER.contactEmail,
  actorDisplayName: PARTNER.contactLabel,
  clientIp: '203.0.113.10',
  userAgent: 'Chrome / Partner Portal',
}

export function demoPublicLinks(): readonly PublicShareLink[] {
  return store.publicLinks.map(listedLink)
}

export function demoLinkSummary(link: StoredLink): PublicLinkCreateResult {
  const { documentIds, categoryId: _categoryId, ...summary } = link
  return { ...summary, documentCount: documentIds.length }
}

export function demoPublicLinkDetail(id: Id): PublicShareLinkDetail {
  const link = withId(store.publicLinks, id) ?? refuse('LINK_NOT_FOUND')
  return {
    ...listedLink(link),
    documents: documentsIn(link).map(demoPublishedSummary).map(listedDocument),
    accessLogs: [
      {
        ...PARTNER_VISIT,
        id: 99001,
        accessType: 'LINK_OPENED',
        targetLabel: link.label,
        accessedAt: '2026-10-29T01:05:00Z',
      },
      {
        ...PARTNER_VISIT,
        id: 99002,
        accessType: 'DOCUMENT_VIEWED',
        targetLabel: ORDER_SYNC.body.title,
        accessedAt: '2026-10-29T01:06:00Z',
      },
    ],
  }
}

export function demoLinkMeta(token: string): PublicShareLinkMeta {
  const { id: _id, token: _token, ...summary } = demoLinkSummary(findByToken(token))
  return {
    ...summary,
    workspaceName: WORKSPACE.name,
    brandingName: WORKSPACE.brandingName,
    brandingLogoDataUrl: WORKSPACE.brandingLogoDataUrl,
    hideQuorvaneBranding: WORKSPACE.hideQuorvaneBranding,
    createdByName: VISITOR.displayName,
  }
}

export function demoLinkDocuments(token: string): readonly PublishedDocument[] {
  return documentsIn(findByToken(token)).map(demoPublishedSummary)
}

export function findInLink(token: string, publishedId: Id): StoredDocument {
  const documents = documentsIn(findByToken(token))
  return (
    documents.find(({ id }) => publishedIdOf(id) === publishedId) ?? refuse('PUBLISHED_NOT_FOUND')
  )
}

/** The category that the path names, if it holds a document of the link or lies above one. */
export function demoLinkCategoryPreview(
  token: string,
  { categoryPath = [] }: CategoryPathQuery = {},
): CategoryPreview {
  const link = findByToken(token)
  if (categoryPath.length === 0) return demoCategoryPreview(link.categoryId)
  return findCategoryPreview(documentsIn(link), categoryPath)
}

function findByToken(token: string): StoredLink {
  return store.publicLinks.find((link) => link.token === token) ?? refuse('LINK_NOT_FOUND')
}

function documentsIn(link: StoredLink): readonly StoredDocument[] {
  return link.documentIds.map(findDemoDocument)
}

function listedLink(link: StoredLink): PublicShareLink {
  const lead = findDemoDocument(link.documentIds[0]).body
  return {
    ...demoLinkSummary(link),
    categoryPath: demoCategoryPath(link.categoryId),
    leadDocumentTitle: lead.title,
    leadDocumentMethod: lead.method,
    leadDocumentEndpoint: lead.endpoint,
    revokedAt: null,
    createdByUsername: VISITOR.username,
    createdByDisplayName: VISITOR.displayName,
  }
}

function listedDocument(document: PublishedDocument): PublicShareLinkDocument {
  const { id, sourceDocumentId, versionNumber, categoryPath, publishedAt } = document
  return {
    publishedDocumentId: id,
    sourceDocumentId,
    versionNumber,
    ...identityOf(document),
    categoryPath,
    publishedAt,
  }
}
