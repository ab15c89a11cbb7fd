import type { DemoRefusal } from '../contract/demo.ts'

/** Each message needs its English text in `ui/i18n/`. */
export const REFUSALS = {
  NOT_OFFERED: [
    400,
    '데모에서 제공하지 않는 기능입니다. 실제 작업은 데스크톱 앱에서 이용해 주세요.',
  ],
  INVALID_INPUT: [400, '입력한 내용을 확인해 주세요.'],
  CATEGORY_CYCLE: [400, '하위 카테고리 아래로 이동할 수 없습니다.'],
  VERSION_CONFLICT: [400, '문서가 변경되었습니다. 새로고침한 뒤 다시 시도해 주세요.'],
  REVIEW_PENDING: [
    400,
    '검토 결과가 나오기 전에는 같은 카테고리의 새 수정함을 시작할 수 없습니다.',
  ],
  DRAFT_NOT_EDITABLE: [400, '검토 요청을 취소한 뒤 수정해 주세요.'],
  NO_CHANGES: [400, '변경사항이 있는 수정본만 검토 요청할 수 있습니다.'],
  MERGE_NOT_REQUESTED: [400, '검토 요청된 수정본만 승인할 수 있습니다.'],
  MERGE_CYCLE: [400, '하위 카테고리 안으로 이동할 수 없습니다.'],
  CATEGORY_GONE: [404, '카테고리를 찾을 수 없습니다.'],
  SOURCE_CATEGORY_GONE: [404, '카테고리를 찾지 못했습니다.'],
  DOCUMENT_GONE: [404, '문서를 찾을 수 없습니다.'],
  VERSION_GONE: [404, '요청한 버전을 찾을 수 없습니다. 버전 목록에서 다른 버전을 선택해 주세요.'],
  PUBLISHED_DOCUMENT_GONE: [404, '배포 문서를 찾을 수 없습니다.'],
  DRAFT_GONE: [404, '수정본을 찾지 못했습니다.'],
  CATEGORY_DRAFT_GONE: [404, '카테고리 수정본을 찾지 못했습니다.'],
  LINK_GONE: [404, '공개 링크를 찾을 수 없습니다.'],
} as const satisfies Record<string, readonly [DemoRefusal['status'], string]>

export function refuse(reason: keyof typeof REFUSALS): never {
  const [status, message] = REFUSALS[reason]
  throw Object.assign(new Error(message), { status }) satisfies DemoRefusal
}
