import { failures } from '../base/errors.ts'

export const shareFailure = failures({
  NOTHING_SELECTED: [400, '공유할 문서를 선택해 주세요.', 'VALIDATION_FAILED'],
  OWN_WORKSPACE: [400, '현재 워크스페이스에는 공유할 수 없습니다.', 'VALIDATION_FAILED'],
  SHARE_FORBIDDEN: [403, '문서를 공유할 권한이 없습니다.', 'FORBIDDEN'],
  TARGET_NOT_FOUND: [404, '공유할 워크스페이스를 찾을 수 없습니다.', 'NOT_FOUND'],
  REQUEST_NOT_FOUND: [404, '공유 요청을 찾을 수 없습니다.', 'NOT_FOUND'],
  RECEIVED_NOT_FOUND: [404, '받은 문서를 찾을 수 없습니다.', 'NOT_FOUND'],
})
