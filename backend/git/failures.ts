import { failures } from '../base/errors.ts'

/** A failed job has only its message: the page tells by the words in it which input to blame. */
export const gitFailure = failures({
  GIT_FORBIDDEN: [403, 'Git 연동 권한이 없습니다.', 'FORBIDDEN'],
  CONNECTION_NOT_FOUND: [404, 'Git 연결을 찾을 수 없습니다.'],
  REPOSITORY_NOT_FOUND: [404, 'Git 저장소를 찾을 수 없습니다.'],
  ALREADY_CONNECTED: [409, '이미 연결된 브랜치입니다.'],
  CATEGORY_TAKEN: [409, '다른 브랜치가 연결된 카테고리입니다.'],
  CATEGORY_DELETED: [409, '연결된 카테고리가 삭제되었습니다. 문서 카테고리를 다시 연결해 주세요.'],
  NO_CATEGORY_YET: [409, '아직 생성된 카테고리가 없습니다.'],
  NOT_AUTOMATED: [409, 'Git 저장소를 다시 인증해 주세요.'],
  NOTHING_TO_ANALYSE: [409, '분석을 기다리는 커밋이 없습니다.'],
  NEWER_COMMIT: [409, '새 커밋이 있습니다. 최신 커밋을 다시 분석해 주세요.'],
  OPEN_DRAFT: [409, '수정 중인 문서가 있어 반영하지 않았습니다: {0}'],
  GIT_REPOSITORY_UNAVAILABLE: [422, 'Git 저장소 URL 형식 또는 접근 권한을 확인해 주세요.'],
  GIT_BRANCH_UNAVAILABLE: [
    422,
    '선택한 브랜치를 찾지 못했습니다. 저장소, 브랜치 또는 OpenAPI 파일 설정을 확인해 주세요.',
  ],
  GIT_OPENAPI_FILE_UNAVAILABLE: [
    422,
    'OpenAPI 파일 내용을 읽지 못했습니다. 저장소의 파일 경로를 확인해 주세요.',
  ],
  GIT_OPENAPI_INVALID: [422, 'OpenAPI 문법을 확인해 주세요.'],
  UNREADABLE_LINE: [422, 'OpenAPI 문법을 확인해 주세요. ({0}행)', 'GIT_OPENAPI_INVALID'],
  REPEATED_KEY: [
    422,
    'OpenAPI 문법을 확인해 주세요. 같은 키가 두 번째로 나옵니다. ({0}행)',
    'GIT_OPENAPI_INVALID',
  ],
  OUTER_REFERENCE: [422, '파일 내부 $ref만 지원합니다.', 'GIT_OPENAPI_INVALID'],
  NO_OPERATIONS: [
    422,
    'OpenAPI 파일 내용에 API가 하나도 없어 반영하지 않았습니다.',
    'GIT_OPENAPI_INVALID',
  ],
  FILE_TOO_LARGE: [422, 'OpenAPI 파일 내용이 너무 커서 반영할 수 없습니다.', 'GIT_OPENAPI_INVALID'],
  GIT_SOURCE_FOLDER_UNAVAILABLE: [422, '분석할 소스 폴더에서 코드를 찾지 못했습니다.'],
  GIT_API_PATH_INVALID: [422, '문서화할 API 경로가 올바르지 않습니다.'],
})
