import type { CategoryDetail } from '../../../contract/api/categories.ts'
import {
  type DocumentBody,
  type DocumentDetail,
  EMPTY_DOCUMENT,
} from '../../../contract/api/documents.ts'
import type { CategoryDraftDetail, DocumentDraftDetail } from '../../../contract/api/drafts.ts'

const TIMES = { createdAt: '2026-03-29T01:00:00.000Z', updatedAt: '2026-03-29T01:00:00.000Z' }

const BODY: DocumentBody = {
  ...EMPTY_DOCUMENT,
  documentType: 'API',
  method: 'GET',
  endpoint: '/orders',
}

const DRAFT = {
  ...TIMES,
  workspaceId: 1,
  actorName: 'seoyun@example.com',
  savedBy: null,
  status: 'WORKING',
  isOpen: true,
  reviewComment: null,
  rejectionReason: null,
  changedSections: [],
  replacedSections: [],
  sourceVersionId: 1,
  reviewBaselineVersionId: 1,
  sortOrder: 0,
} as const

export function aDocumentDetail(id: number, values: Partial<DocumentDetail> = {}): DocumentDetail {
  return {
    ...BODY,
    ...TIMES,
    id,
    title: `Document ${id}`,
    workspaceId: 1,
    status: 'DRAFT',
    categoryId: null,
    sortOrder: 0,
    latestVersionNumber: 1,
    publishedVersionNumber: null,
    pendingReviewCount: 0,
    canEdit: false,
    canPublish: false,
    effectiveCategoryBaseUrl: null,
    effectiveCategoryHeaders: [],
    categoryBaseUrlInherited: false,
    categoryBaseUrlSourceCategoryName: null,
    categoryHeadersInherited: false,
    ...values,
  }
}

/** Of the document 1. */
export function aDocumentDraftDetail(
  id: number,
  values: Partial<DocumentDraftDetail> = {},
): DocumentDraftDetail {
  return {
    ...BODY,
    ...DRAFT,
    id,
    title: `Draft ${id}`,
    sourceDocumentId: 1,
    sourceDocumentTitle: `Draft ${id}`,
    categoryId: null,
    documentHeaders: [],
    documentStatus: 'DRAFT',
    ...values,
  }
}

export function aCategoryDetail(id: number, values: Partial<CategoryDetail> = {}): CategoryDetail {
  return {
    id,
    name: `Category ${id}`,
    parentId: null,
    sortOrder: 0,
    documentCount: 0,
    baseUrl: null,
    effectiveBaseUrl: null,
    baseUrlInherited: false,
    baseUrlSourceCategoryId: null,
    baseUrlSourceCategoryName: null,
    headers: [],
    effectiveHeaders: [],
    headersInherited: false,
    guideContent: '',
    guideTrail: [],
    canEdit: false,
    ...values,
  }
}

/** Of the category 1. */
export function aCategoryDraftDetail(
  id: number,
  values: Partial<CategoryDraftDetail> = {},
): CategoryDraftDetail {
  return {
    ...DRAFT,
    id,
    name: `Category draft ${id}`,
    sourceCategoryId: 1,
    sourceCategoryName: 'Category 1',
    parentId: null,
    baseUrl: null,
    headers: [],
    guideContent: '',
    ...values,
  }
}
