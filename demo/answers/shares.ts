import type { CategoryImpactSummary } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type { DocumentImpactSummary } from '../../contract/api/documents.ts'
import type {
  DirectShare,
  DirectShareResult,
  ShareIdsBody,
  ShareRevocation,
} from '../../contract/api/shares.ts'
import { demoCategorySubtree, findDemoCategory, findDemoDocument, store, withId } from '../store.ts'
import { DOCUMENT, NO_MAIL, PARTNER, publishedIdOf, TIME } from '../story/names.ts'
import { VISITOR } from '../story/people.ts'
import { documentsBelow } from './categories.ts'
import { identityOf } from './documents.ts'
import { demoPublishedVersion, isPublished } from './published.ts'

const SHARES = [
  { shareId: 11001, sourceType: 'DOCUMENT', sourceDocumentId: DOCUMENT.orderSync },
  { shareId: 11002, sourceType: 'CATEGORY', sourceDocumentId: DOCUMENT.startGuide },
] as const

export const SHARE_RESULT: DirectShareResult = {
  targetType: 'WORKSPACE',
  targetLabel: PARTNER.name,
  createdCount: 1,
  skippedCount: 0,
  mailSent: false,
  mailStatusMessage: NO_MAIL,
}

export function demoDirectShares(): readonly DirectShare[] {
  return SHARES.map((share) => {
    const document = findDemoDocument(share.sourceDocumentId)
    return {
      ...share,
      ...demoPublishedVersion(document),
      ...identityOf(document.body),
      shareStatus: 'ACCEPTED',
      publishedDocumentId: publishedIdOf(document.id),
      publishedByName: VISITOR.displayName,
      sharedAt: TIME.shared,
      sharedByUsername: VISITOR.username,
      sharedByDisplayName: VISITOR.displayName,
      targetType: 'WORKSPACE',
      targetLabel: PARTNER.name,
      targetWorkspaceId: PARTNER.workspaceId,
      targetWorkspaceName: PARTNER.workspaceName,
      targetUsername: null,
      targetDisplayName: null,
    }
  })
}

export function demoShareRevocation({ shareIds }: Partial<ShareIdsBody>): ShareRevocation {
  return { removedCount: shareIds?.length || 1 }
}

export function demoCategoryImpact(id: Id): CategoryImpactSummary {
  const subtree = demoCategorySubtree(id)
  const documents = documentsBelow(id)
  return {
    categoryId: id,
    categoryName: findDemoCategory(id).name,
    descendantCategoryCount: subtree.size - 1,
    documentCount: documents.length,
    publishedDocumentCount: documents.filter(isPublished).length,
    directShareCount: SHARES.filter((share) => withId(documents, share.sourceDocumentId)).length,
    publicLinkCount: store.publicLinks.filter((link) => subtree.has(link.categoryId)).length,
    gitConnectionCount: 0,
  }
}

export function demoDocumentImpact(id: Id): DocumentImpactSummary {
  const { body, publishedVersionNumber } = findDemoDocument(id)
  return {
    documentId: id,
    documentTitle: body.title,
    publishedVersionNumber,
    directShareCount: SHARES.filter((share) => share.sourceDocumentId === id).length,
    publicLinkCount: store.publicLinks.filter((link) => link.documentIds.includes(id)).length,
  }
}
