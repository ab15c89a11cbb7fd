import { failures } from '../base/errors.ts'
import { categoryFailure } from '../categories/failures.ts'
import { documentFailure } from '../content/failures.ts'

const shared = {
  COMMENT_REQUIRED: [400, '검토 요청 메모를 입력해 주세요.'],
  REASON_REQUIRED: [400, '반려 사유를 입력해 주세요.'],
  NO_CHANGES: [409, '변경된 내용이 없어 검토 요청을 보낼 수 없습니다.'],
  MERGE_NOT_REQUESTED: [409, '검토 요청된 수정본만 승인할 수 있습니다.'],
  REJECT_NOT_REQUESTED: [409, '검토 요청된 수정본만 반려할 수 있습니다.'],
} as const

const documentDraftFailure = failures({
  ...shared,
  DRAFT_NOT_FOUND: [404, '수정본을 찾지 못했습니다.'],
  DRAFTS_TEAM_ONLY: [409, '팀 워크스페이스에서만 변경안을 사용할 수 있습니다.'],
  DRAFTS_FORBIDDEN: [403, '변경안을 사용할 수 없습니다.'],
  EDIT_FORBIDDEN: [
    403,
    '팀 워크스페이스의 문서 수정은 작업자 이상만 시작할 수 있습니다.',
    'DOCUMENT_EDIT_FORBIDDEN',
  ],
  NO_VERSION_YET: [409, '문서를 먼저 저장해 첫 버전을 만든 뒤 수정 시작할 수 있습니다.'],
  REVIEW_PENDING: [409, '검토 결과가 나오기 전에는 같은 문서를 다시 수정 시작할 수 없습니다.'],
  DRAFT_NOT_EDITABLE: [409, '반영 완료되거나 검토 중인 수정본은 다시 수정할 수 없습니다.'],
  NOT_REQUESTED: [409, '검토 요청 상태의 수정본만 취소할 수 있습니다.'],
  REVIEW_FORBIDDEN: [403, '문서 검토 권한이 있는 멤버만 승인 또는 반려할 수 있습니다.'],
  DRAFT_MERGED: [
    409,
    '반영 완료된 수정본은 이력으로 보관됩니다. 다시 수정하려면 공식 문서에서 새 수정 시작을 이용해 주세요.',
  ],
  DRAFT_NOT_MERGED: [409, '승인된 수정본만 변경안에서 숨길 수 있습니다.'],
})

const categoryDraftFailure = failures({
  ...shared,
  DRAFT_NOT_FOUND: [404, '카테고리 수정본을 찾지 못했습니다.', 'CATEGORY_DRAFT_NOT_FOUND'],
  DRAFTS_TEAM_ONLY: [
    409,
    '팀 워크스페이스에서만 카테고리 변경안을 사용할 수 있습니다.',
    'CATEGORY_DRAFTS_TEAM_ONLY',
  ],
  DRAFTS_FORBIDDEN: [403, '카테고리 변경안을 사용할 수 없습니다.', 'CATEGORY_DRAFTS_FORBIDDEN'],
  EDIT_FORBIDDEN: [
    403,
    '팀 워크스페이스의 카테고리 수정은 편집자 이상만 시작할 수 있습니다.',
    'CATEGORY_EDIT_FORBIDDEN',
  ],
  REVIEW_PENDING: [
    409,
    '검토 결과가 나오기 전에는 같은 카테고리의 새 수정함을 시작할 수 없습니다.',
    'CATEGORY_REVIEW_PENDING',
  ],
  DRAFT_NOT_EDITABLE: [
    409,
    '반영 완료되거나 검토 중인 카테고리 수정본은 다시 수정할 수 없습니다.',
    'CATEGORY_DRAFT_NOT_EDITABLE',
  ],
  NOT_REQUESTED: [
    409,
    '검토 요청 상태의 카테고리 수정본만 취소할 수 있습니다.',
    'CATEGORY_NOT_REQUESTED',
  ],
  REVIEW_FORBIDDEN: [
    403,
    '카테고리 검토 권한이 있는 멤버만 승인 또는 반려할 수 있습니다.',
    'CATEGORY_REVIEW_FORBIDDEN',
  ],
  DRAFT_MERGED: [
    409,
    '반영 완료된 카테고리 수정본은 이력으로 보관됩니다. 다시 수정하려면 공식 카테고리에서 새 수정 시작을 이용해 주세요.',
    'CATEGORY_DRAFT_MERGED',
  ],
  DRAFT_NOT_MERGED: [
    409,
    '승인된 카테고리 수정본만 변경안에서 숨길 수 있습니다.',
    'CATEGORY_DRAFT_NOT_MERGED',
  ],
})

/** The refusals about drafts of documents and about those of categories. */
export const draftFailure = { DOCUMENT: documentDraftFailure, CATEGORY: categoryDraftFailure }

/** For a draft that is no longer what the caller saw. */
export const draftConflict = {
  DOCUMENT: () => documentFailure('VERSION_CONFLICT'),
  CATEGORY: () => categoryFailure('CATEGORY_VERSION_CONFLICT'),
}
