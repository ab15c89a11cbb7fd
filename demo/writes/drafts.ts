/** A draft of a document takes every step from any status. */

import type { Id } from '../../contract/api/common.ts'
import {
  type DocumentBody,
  type DocumentDetail,
  type DocumentPayload,
  type DocumentType,
  NEW_DOCUMENT_TITLES,
  NO_API,
} from '../../contract/api/documents.ts'
import type {
  DocumentDraftDetail,
  NewDraftQuery,
  ReviewRejectBody,
  ReviewRequestBody,
} from '../../contract/api/drafts.ts'
import { demoDocumentDetail } from '../answers/documents.ts'
import { demoDraftDetail } from '../answers/reviews.ts'
import type { StoredDraft } from '../records.ts'
import { findDemoCategory, findDemoDocument, findDemoDraft, replaced, store } from '../store.ts'
import { copyOfDocument } from '../story/drafts.ts'
import { buildDemoInterfaceContent } from '../story/interfaceContent.ts'
import { DOCUMENT } from '../story/names.ts'
import { newDraftState, rejection, saverOf, withHidden } from './reviewSteps.ts'
import { withRowIds } from './rowIds.ts'

/** A new document begins as the order API, so that there is something to look at. */
export function createDemoDraft({
  categoryId = null,
  documentType = 'API',
  title = NEW_DOCUMENT_TITLES[documentType],
}: NewDraftQuery = {}): DocumentDraftDetail {
  if (categoryId !== null) findDemoCategory(categoryId)
  return add({
    ...copyOfDocument(findDemoDocument(DOCUMENT.orderSync)),
    ...firstContent(documentType),
    title,
    ...newDraftState(store.nextDraftId++),
    categoryId,
    sourceDocumentId: null,
    sourceVersionId: null,
    reviewBaselineVersionId: null,
    changedSections: ['신규 문서'],
  })
}

export function startDemoDraft(documentId: Id): DocumentDraftDetail {
  const document = findDemoDocument(documentId)
  return add({ ...copyOfDocument(document), ...newDraftState(store.nextDraftId++) })
}

export function saveDemoDraft(id: Id, sent: DocumentPayload): DocumentDraftDetail {
  const draft = findDemoDraft(id)
  const changedSections = draft.changedSections.length > 0 ? draft.changedSections : ['문서 내용']
  const content = { ...withRowIds(sent, draft), categoryId: sent.categoryId }
  return change(id, { ...content, ...saverOf(draft), changedSections })
}

export function requestDemoReview(id: Id, { comment }: ReviewRequestBody): DocumentDraftDetail {
  return change(id, { status: 'REVIEW_REQUESTED', reviewComment: comment })
}

export function cancelDemoReview(id: Id): DocumentDraftDetail {
  return change(id, { status: 'WORKING' })
}

export function rejectDemoDraft(id: Id, sent: ReviewRejectBody): DocumentDraftDetail {
  return change(id, rejection(sent))
}

/** The document stays as it is: the other screens go on telling of its version. */
export function mergeDemoDraft(id: Id): DocumentDetail {
  const { sourceDocumentId } = change(id, { status: 'MERGED' })
  return demoDocumentDetail(sourceDocumentId ?? DOCUMENT.orderSync)
}

export function deleteDemoDraft(id: Id): void {
  const draft = findDemoDraft(id)
  store.documentDrafts = store.documentDrafts.filter((other) => other !== draft)
}

export function hideDemoDraft(id: Id): void {
  store.documentDrafts = withHidden(store.documentDrafts, findDemoDraft(id))
}

function firstContent(documentType: DocumentType): Partial<DocumentBody> {
  switch (documentType) {
    case 'TEXT': {
      const content = `<h1>${NEW_DOCUMENT_TITLES.TEXT}</h1><p>데모에서 작성한 내용입니다.</p>`
      return { ...NO_API, documentType, content }
    }
    case 'INTERFACE': {
      const content = buildDemoInterfaceContent(4)
      return { ...NO_API, documentType, content }
    }
    case 'API':
      return {}
  }
}

function add(draft: StoredDraft): DocumentDraftDetail {
  store.documentDrafts = [draft, ...store.documentDrafts]
  return demoDraftDetail(draft.id)
}

function change(id: Id, changes: Partial<StoredDraft>): DocumentDraftDetail {
  const draft = { ...findDemoDraft(id), ...changes, updatedAt: new Date().toISOString() }
  store.documentDrafts = replaced(store.documentDrafts, draft)
  return demoDraftDetail(id)
}
