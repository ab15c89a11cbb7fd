import { failures } from '../base/errors.ts'

/**
 * The page of a link recognises expired, deleted and protected links by words in these messages, so no
 * other message that a visitor can get may hold 만료, 삭제, 취소, 폐기, 비밀번호 or 필요.
 */
export const linkFailure = failures({
  EXPIRY_PASSED: [400, '공개 만료일시는 현재 이후로 선택해 주세요.', 'VALIDATION_FAILED'],
  LINK_NOT_FOUND: [404, '공개 링크를 찾을 수 없습니다.', 'NOT_FOUND'],
  DELETED: [410, '삭제된 공개 링크입니다.', 'GONE'],
  EXPIRED: [410, '만료된 공개 링크입니다.', 'GONE'],
  // The form that asks for a password shows only refusals with 401 and 403.
  DELETED_AT_PASSWORD: [403, '삭제된 공개 링크입니다.', 'FORBIDDEN'],
  EXPIRED_AT_PASSWORD: [403, '만료된 공개 링크입니다.', 'FORBIDDEN'],
  TOO_MANY_TRIES: [403, '시도 횟수를 초과했습니다. 잠시 후 다시 시도해 주세요.', 'FORBIDDEN'],
  PASSWORD_REQUIRED: [401, '비밀번호가 필요합니다.'],
  PASSWORD_WRONG: [401, '비밀번호가 맞지 않습니다.', 'PASSWORD_REQUIRED'],
  DOCUMENT_CLOSED: [410, '이 문서는 더 이상 공개되지 않습니다.', 'GONE'],
  CATEGORY_CLOSED: [410, '이 카테고리는 더 이상 공개되지 않습니다.', 'GONE'],
})
