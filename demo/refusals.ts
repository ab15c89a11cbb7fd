import type { CallName, RefusalOf } from '../contract/calls.ts'
import type { DemoRefusal } from '../contract/demo.ts'

/** A third value is the code, when several messages share one. Each needs its English text in `ui/i18n/`. */
type RefusalText = readonly [status: DemoRefusal['status'], message: string, code?: string]

/** What screens tell apart, by the names of the contract. */
const TOLD_APART = {
  VERSION_CONFLICT: [400, '문서가 변경되었습니다. 새로고침한 뒤 다시 시도해 주세요.'],
} as const satisfies { readonly [Code in RefusalOf<CallName>]?: RefusalText }

export const REFUSALS = {
  ...TOLD_APART,
  NOT_OFFERED: [
    400,
    '데모에서 제공하지 않는 기능입니다. 실제 작업은 데스크톱 앱에서 이용해 주세요.',
  ],
  VALIDATION_FAILED: [400, '입력한 내용을 확인해 주세요.'],
  CATEGORY_CYCLE: [400, '하위 카테고리 아래로 이동할 수 없습니다.'],
  CATEGORY_REVIEW_PENDING: [
    400,
    '검토 결과가 나오기 전에는 같은 카테고리의 새 수정함을 시작할 수 없습니다.',
  ],
  CATEGORY_DRAFT_NOT_EDITABLE: [400, '검토 요청을 취소한 뒤 수정해 주세요.'],
  NO_CHANGES: [400, '변경사항이 있는 수정본만 검토 요청할 수 있습니다.'],
  MERGE_NOT_REQUESTED: [400, '검토 요청된 수정본만 승인할 수 있습니다.'],
  CATEGORY_NOT_FOUND: [404, '카테고리를 찾을 수 없습니다.'],
  SOURCE_NOT_FOUND: [404, '카테고리를 찾지 못했습니다.', 'CATEGORY_NOT_FOUND'],
  DOCUMENT_NOT_FOUND: [404, '문서를 찾을 수 없습니다.'],
  VERSION_NOT_FOUND: [
    404,
    '요청한 버전을 찾을 수 없습니다. 버전 목록에서 다른 버전을 선택해 주세요.',
  ],
  PUBLISHED_NOT_FOUND: [404, '배포 문서를 찾을 수 없습니다.', 'NOT_FOUND'],
  DRAFT_NOT_FOUND: [404, '수정본을 찾지 못했습니다.'],
  CATEGORY_DRAFT_NOT_FOUND: [404, '카테고리 수정본을 찾지 못했습니다.'],
  LINK_NOT_FOUND: [404, '공개 링크를 찾을 수 없습니다.', 'NOT_FOUND'],
} as const satisfies Readonly<Record<string, RefusalText>>

export function refuse(reason: keyof typeof REFUSALS): never {
  const [status, message, code = reason]: RefusalText = REFUSALS[reason]
  throw Object.assign(new Error(message), { status, code }) satisfies DemoRefusal
}
