import type { Id } from '../../contract/api/common.ts'
import type { ExpectedReview, ReviewRejectBody } from '../../contract/api/drafts.ts'
import {
  getCategoryDraft,
  mergeCategoryDraft,
  rejectCategoryDraft,
} from '../core/api/categoryDrafts.ts'
import {
  getDocumentDraft,
  mergeDocumentDraft,
  rejectDocumentDraft,
} from '../core/api/documentDrafts.ts'
import {
  categoryEntry,
  documentEntry,
  type ReviewName,
  type ReviewRequest,
  type ReviewTargetKind,
} from './entries.ts'

interface ReadOptions {
  readonly signal: AbortSignal
  readonly fresh: true
}

/** Documents and categories run the same course, with other calls and words (Korean sources). */
interface ReviewKind {
  readonly read: (draftId: Id, options: ReadOptions) => Promise<ReviewRequest>
  readonly merge: (draftId: Id, seen: ExpectedReview) => Promise<unknown>
  readonly reject: (draftId: Id, body: ReviewRejectBody, seen: ExpectedReview) => Promise<unknown>
  readonly recentWorkPrefix: string
  readonly name: string
  readonly heading: string
  readonly detailFailure: string
  readonly approvalEffect: string
  readonly approveButton: string
  readonly approveQuestion: string
  readonly approvedMessage: string
  readonly approvedState: string
  readonly whoDecides: string
}

export const REVIEW_KINDS: Readonly<Record<ReviewTargetKind, ReviewKind>> = {
  documents: {
    read: async (id, options) => documentEntry(await getDocumentDraft(id, options)),
    merge: mergeDocumentDraft,
    reject: rejectDocumentDraft,
    recentWorkPrefix: 'review-document',
    name: '문서::one',
    heading: '문서 검토',
    detailFailure: '문서 검토 요청 상세를 불러오지 못했습니다.',
    approvalEffect: '승인하면 공식 문서 최신 버전으로 반영됩니다.',
    approveButton: '승인 후 문서함 반영',
    approveQuestion: '"{0}" 검토 요청을 승인해 문서함에 반영할까요?',
    approvedMessage: '문서 검토 요청을 승인했습니다. 문서함에서 새 공식 문서를 확인할 수 있습니다.',
    approvedState: '이 검토 요청은 승인되어 문서함 최신 공식 문서에 반영되었습니다.',
    whoDecides: '문서 검토 권한이 있는 멤버만 승인 또는 반려할 수 있습니다.',
  },
  categories: {
    read: async (id, options) => categoryEntry(await getCategoryDraft(id, options)),
    merge: mergeCategoryDraft,
    reject: rejectCategoryDraft,
    recentWorkPrefix: 'review-category',
    name: '카테고리',
    heading: '카테고리 검토',
    detailFailure: '카테고리 검토 요청 상세를 불러오지 못했습니다.',
    approvalEffect: '승인하면 카테고리 공통 설정이 최신 공식 설정으로 반영됩니다.',
    approveButton: '승인 후 카테고리 반영',
    approveQuestion:
      '"{0}" 검토 요청을 승인해 카테고리 작업공간에 반영할까요?\n배포한 하위 문서를 보는 외부 사용자에게도 바로 보입니다.',
    approvedMessage:
      '카테고리 검토 요청을 승인했습니다. 카테고리 작업공간에서 새 공식 설정을 확인할 수 있습니다.',
    approvedState: '이 검토 요청은 승인되어 카테고리 작업공간 최신 공식 설정에 반영되었습니다.',
    whoDecides: '카테고리 검토 권한이 있는 멤버만 승인 또는 반려할 수 있습니다.',
  },
}

/** As the frame knows the request. */
export function targetKeyOf({ kind, id }: ReviewName): string {
  return `${REVIEW_KINDS[kind].recentWorkPrefix}:${id}`
}
