import { failures } from '../base/errors.ts'

export const documentFailure = failures({
  VERSION_NOT_FOUND: [
    404,
    '요청한 버전을 찾을 수 없습니다. 버전 목록에서 다른 버전을 선택해 주세요.',
  ],
  VERSION_CONFLICT: [409, '문서가 변경되었습니다. 새로고침한 뒤 다시 시도해 주세요.'],
  DELETION_CHANGED: [409, '삭제할 내용이 변경되었습니다. 다시 확인해 주세요.'],
  VERSION_IS_LATEST: [409, '현재 최신 버전은 이미 적용 중입니다.'],
  TEAM_DOCUMENT_NEEDS_REVIEW: [
    403,
    '팀 워크스페이스의 공식 문서는 변경안에서 수정한 뒤 검토 요청으로 반영할 수 있습니다.',
  ],
  PUBLISH_FORBIDDEN: [403, '문서를 배포할 권한이 없습니다.'],
  TEMPLATE_NAME_REQUIRED: [400, '템플릿명을 입력해 주세요.'],
  TEMPLATE_EMPTY: [400, '저장할 헤더가 없습니다.'],
})
