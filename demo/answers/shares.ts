/*
 * Lists the visitor's direct shares and counts what hangs on a category or a document. The counts
 * are taken from the store at each call, so they follow earlier changes of the visit. A category
 * is judged by its whole subtree and the documents below it, a document by its own id. Both
 * summaries leave the counting of open drafts to countOpen.
 */
import type { CategoryImpactSummary } from '../../contract/api/categories.ts'
import type { Id } from '../../contract/api/common.ts'
import type { DocumentImpactSummary } from '../../contract/api/documents.ts'
import type { DraftStatus } from '../../contract/api/drafts.ts'
import type { DirectShare } from '../../contract/api/shares.ts'
import { demoCategorySubtree, findDemoCategory, findDemoDocument, store, withId } from '../store.ts'
import { publishedIdOf } from '../story/names.ts'
import { VISITOR } from '../story/people.ts'
import { documentsBelow } from './categories.ts'
import { identityOf } from './documents.ts'
import { demoPublishedVersion, isPublished } from './published.ts'

export function demoDirectShares(): readonly DirectShare[] {
  return store.directShares.map((share) => {
    const document = findDemoDocument(share.sourceDocumentId)
    // The stored share is filled up from its source document, and later spreads win where names
    // coincide. The visitor is publisher and sharer of each entry.
    return {
      ...share,
      ...demoPublishedVersion(document),
      ...identityOf(document.body),
      publishedDocumentId: publishedIdOf(document.id),
      publishedByName: VISITOR.displayName,
      sharedByUsername: VISITOR.username,
      sharedByDisplayName: VISITOR.displayName,
    }
  })
}

/** Nobody else changes anything here. */
const DELETION_STATE = 'demo'

export function demoCategoryImpact(id: Id): CategoryImpactSummary {
  const subtree = demoCategorySubtree(id)
  const documents = documentsBelow(id)
  // The subtree set holds the category itself, hence the - 1: a set of 4 gives 3 descendants.
  // Shares and document drafts are matched through the documents found, public links through their
  // own categoryId.
  return {
    categoryId: id,
    categoryName: findDemoCategory(id).name,
    descendantCategoryCount: subtree.size - 1,
    documentCount: documents.length,
    publishedDocumentCount: documents.filter(isPublished).length,
    directShareCount: store.directShares.filter((share) =>
      withId(documents, share.sourceDocumentId),
    ).length,
    publicLinkCount: store.publicLinks.filter((link) => subtree.has(link.categoryId)).length,
    gitConnectionCount: 0,
    state: DELETION_STATE,
    openDraftCount:
      countOpen(store.categoryDrafts, (draft) => subtree.has(draft.sourceCategoryId)) +
      countOpen(store.documentDrafts, (draft) => !!withId(documents, draft.sourceDocumentId)),
  }
}

export function demoDocumentImpact(id: Id): DocumentImpactSummary {
  const { body, publishedVersionNumber } = findDemoDocument(id)
  // A link that covers several documents counts once for each of them, so these numbers must not
  // be added up across documents.
  return {
    documentId: id,
    documentTitle: body.title,
    publishedVersionNumber,
    directShareCount: store.directShares.filter((share) => share.sourceDocumentId === id).length,
    publicLinkCount: store.publicLinks.filter((link) => link.documentIds.includes(id)).length,
    openDraftCount: countOpen(store.documentDrafts, (draft) => draft.sourceDocumentId === id),
    state: DELETION_STATE,
  }
}

function countOpen<Draft extends { readonly status: DraftStatus }>(
  drafts: readonly Draft[],
  isConcerned: (draft: Draft) => boolean,
): number {
  // Open means not merged, the same rule as isOpen in the draft answers. Of a WORKING, a REJECTED
  // and a MERGED draft that concern the caller, 2 are counted.
  return drafts.filter((draft) => draft.status !== 'MERGED' && isConcerned(draft)).length
}
