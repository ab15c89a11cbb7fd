import type {
  StoredCategory,
  StoredCategoryDraft,
  StoredDocument,
  StoredDraft,
} from '../records.ts'
import { requestOf } from './builders.ts'
import { PARTNER_CATEGORY } from './categories.ts'
import { BUSINESS_PARTNER, ORDER_SYNC } from './documents.ts'
import { buildDemoInterfaceContent } from './interfaceContent.ts'
import { COMMIT, ORDER_DRAFT_ID, ORDER_ID, TIME, versionIdOf, WORKSPACE_ID } from './names.ts'
import { orderRequest } from './orderRequest.ts'
import { API_OWNER, OPERATOR } from './people.ts'
import { prettyJson } from './rows.ts'

const IN_REVIEW = {
  actorName: API_OWNER.displayName,
  savedBy: null,
  status: 'REVIEW_REQUESTED',
  rejectionReason: null,
  createdAt: TIME.gitSync,
  updatedAt: TIME.reviewRequested,
} as const

const ORDER_DRAFT: StoredDraft = {
  ...copyOfDocument(ORDER_SYNC),
  ...IN_REVIEW,
  id: ORDER_DRAFT_ID,
  reviewComment: `Git 커밋 ${COMMIT}에서 추가된 deliveryWindow와 409 오류 응답을 검토해 주세요.`,
  changedSections: ['요청 필드', '요청 예시', '오류 응답'],
  description: '파트너 주문을 접수해 WMS 출고 큐로 연결합니다. Git에서 가져온 v5 변경안입니다.',
  ...requestOf(orderRequest(5)),
  responseBodyRaw: prettyJson({
    orderId: ORDER_ID,
    syncStatus: 'QUEUED',
    reviewedSchemaVersion: 'v5',
  }),
  errorResponses: ORDER_SYNC.body.errorResponses.map((response) => ({
    ...response,
    description: `${response.description} 다시 보내지 말고 응답의 orderId로 기존 주문을 조회합니다.`,
  })),
}

export const DRAFTS: readonly StoredDraft[] = [
  ORDER_DRAFT,
  {
    ...copyOfDocument(BUSINESS_PARTNER),
    id: 9602,
    actorName: OPERATOR.displayName,
    savedBy: null,
    status: 'WORKING',
    reviewComment: '주문 파트너 코드 매핑 설명을 보강 중입니다.',
    rejectionReason: null,
    changedSections: ['요청 데이터', '처리 결과 응답'],
    createdAt: '2026-10-29T05:20:00Z',
    updatedAt: '2026-10-29T06:10:00Z',
    content: buildDemoInterfaceContent(4),
  },
]

const GUIDE_DRAFT: StoredCategoryDraft = {
  ...copyOfCategory(PARTNER_CATEGORY),
  ...IN_REVIEW,
  id: 9651,
  reviewComment: 'Git 원본 경로와 외부 배포 승인 원칙을 안내문에 연결했습니다.',
  changedSections: ['안내문', '공통 헤더'],
  guideContent: `${PARTNER_CATEGORY.guideContent}<p><strong>검토안:</strong> Git 자동 동기화 이후 외부 배포는 관리자 승인으로 진행합니다.</p>`,
}

export const CATEGORY_DRAFTS: readonly StoredCategoryDraft[] = [GUIDE_DRAFT]

const APPROVED = {
  status: 'MERGED',
  createdAt: '2026-10-27T06:00:00Z',
  updatedAt: TIME.published,
} as const

/** The review that made version 4 out of version 3. */
export const APPROVED_DRAFT: StoredDraft = {
  ...ORDER_DRAFT,
  ...ORDER_SYNC.body,
  ...APPROVED,
  id: 9681,
  reviewComment: 'v4 배포본 승인 완료',
  reviewBaselineVersionId: versionIdOf(ORDER_SYNC.id, 3),
}

export const APPROVED_CATEGORY_DRAFT: StoredCategoryDraft = {
  ...GUIDE_DRAFT,
  ...APPROVED,
  id: 9682,
  reviewComment: 'v4 배포 안내 승인 완료',
}

/** What a draft takes over from the document that it starts from. */
export function copyOfDocument(document: StoredDocument) {
  const versionId = versionIdOf(document.id, document.latestVersionNumber)
  return {
    ...document.body,
    workspaceId: WORKSPACE_ID,
    sourceDocumentId: document.id,
    sourceVersionId: versionId,
    reviewBaselineVersionId: versionId,
    categoryId: document.categoryId,
    sortOrder: document.sortOrder,
    documentStatus: 'PUBLISHED',
  } satisfies Partial<StoredDraft>
}

export function copyOfCategory({ id, ...category }: StoredCategory) {
  const versionId = versionIdOf(id, 2)
  return {
    ...category,
    workspaceId: WORKSPACE_ID,
    sourceCategoryId: id,
    sourceVersionId: versionId,
    reviewBaselineVersionId: versionId,
  } satisfies Partial<StoredCategoryDraft>
}
