import { failures } from '../base/errors.ts'

export const categoryFailure = failures({
  CATEGORY_CYCLE: [400, '하위 카테고리 아래로 이동할 수 없습니다.'],
  CATEGORY_TOO_DEEP: [400, '카테고리는 100단계까지만 만들 수 있습니다.'],
  CATEGORY_VERSION_CONFLICT: [409, '카테고리가 변경되었습니다. 새로고침한 뒤 다시 시도해 주세요.'],
  TEAM_CATEGORY_NEEDS_REVIEW: [
    403,
    '팀 워크스페이스의 공식 카테고리는 변경안에서 수정한 뒤 검토 요청으로 반영할 수 있습니다.',
  ],
})
