import type { Id } from '../../contract/api/common.ts'
import type {
  PublicLinkCreateResult,
  PublicShareLink,
  PublicShareLinkDetail,
  PublicShareLinkDocument,
  PublicShareLinkMeta,
} from '../../contract/api/links.ts'
import type { CategoryPreview, PublishedDocument } from '../../contract/api/published.ts'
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
  const link = withId(store.publicLinks, id) ?? refuse('LINK_GONE')
  return {
    ...listedLink(link),
    documents: demoLinkDocuments(link).map(listedDocument),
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

export function demoLinkMeta(link: StoredLink): PublicShareLinkMeta {
  const { id: _id, token: _token, ...summary } = demoLinkSummary(link)
  return {
    ...summary,
    workspaceName: WORKSPACE.name,
    brandingName: WORKSPACE.brandingName,
    brandingLogoDataUrl: WORKSPACE.brandingLogoDataUrl,
    hideQuorvaneBranding: WORKSPACE.hideQuorvaneBranding,
    createdByName: VISITOR.displayName,
  }
}

export function demoLinkDocuments(link: StoredLink): readonly PublishedDocument[] {
  return link.documentIds.map(findDemoDocument).map(demoPublishedSummary)
}

export function findInLink(link: StoredLink, publishedId: Id): StoredDocument | undefined {
  return link.documentIds.map(findDemoDocument).find(({ id }) => publishedIdOf(id) === publishedId)
}

/** The category that the path names, if it holds a document of the link or lies above one. */
export function demoLinkCategoryPreview(
  link: StoredLink,
  path: readonly string[],
): CategoryPreview | undefined {
  if (path.length === 0) return demoCategoryPreview(link.categoryId)
  return findCategoryPreview(link.documentIds.map(findDemoDocument), path)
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
