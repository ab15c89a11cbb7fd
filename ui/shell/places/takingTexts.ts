import type { AppMenuId } from '../../../contract/menus.ts'
import { translate } from '../../core/language/translate.ts'
import { MAIN_MENU_ITEMS } from '../../core/menus/mainMenu.ts'
import type { RecentWorkKind, RecentWorkReport } from '../../core/screens/recentWork.ts'
import type { Taking } from './takingAway.ts'

const DELETED = {
  document: '문서 "{0}"가 삭제되어 닫았습니다.',
  category: '카테고리 "{0}"가 삭제되어 닫았습니다.',
  // Readers know it only by the path of its documents.
  sharedCategory: '카테고리 "{0}"의 이름이나 위치가 바뀌었거나 남은 문서가 없어 닫았습니다.',
  draft: '수정본 "{0}"이 삭제되어 닫았습니다.',
  received: '받은 문서 "{0}"가 삭제되었거나 더 이상 공유되지 않습니다.',
  review: '검토 요청 "{0}"이 취소·반려되었거나 삭제되어 열 수 없습니다.',
}

const CLOSED = {
  document: '권한이 변경되어 문서 "{0}"를 닫았습니다.',
  category: '권한이 변경되어 카테고리 "{0}"를 닫았습니다.',
  sharedCategory: '권한이 변경되어 카테고리 "{0}"를 닫았습니다.',
  draft:
    '권한이 변경되어 수정본 "{0}"을 닫았습니다.\n마지막으로 저장한 내용은 그대로 보관되어 있습니다.',
  received: '권한이 변경되어 받은 문서 "{0}"를 닫았습니다.',
  review: '권한이 변경되어 검토 요청 "{0}"을 닫았습니다.',
}

/** Says what has happened to the document that the user was looking at. */
export function targetLossAlert(target: RecentWorkReport, why: Taking['why']): string {
  const texts = why === 'deleted' ? DELETED : CLOSED
  return translate(texts[nounOf(target.kind)], { 0: target.label })
}

/** For a screen that showed nothing in particular. */
export function menuLossAlert(menu: AppMenuId): string {
  const name = MAIN_MENU_ITEMS.find(({ id }) => id === menu)?.label ?? menu
  return translate('권한이 변경되어 "{0}" 화면을 더 이상 열 수 없습니다.', { 0: name })
}

function nounOf(kind: RecentWorkKind): keyof typeof DELETED {
  switch (kind) {
    case 'category':
      return 'category'
    case 'published-category':
    case 'received-category':
      return 'sharedCategory'
    case 'document-draft':
    case 'category-draft':
      return 'draft'
    case 'received-document':
      return 'received'
    case 'review-draft':
      return 'review'
    case 'document':
    case 'published-document':
    case 'endpoint-request':
      return 'document'
  }
}

const COPY = '여기 남은 내용은 저장할 수 없습니다. 필요한 내용은 닫기 전에 복사해 두세요.'

/** Over text that stays: why, and how to keep it. */
export const NOTICES = {
  workspace: {
    title: '이 워크스페이스가 삭제되었거나 더 이상 멤버가 아닙니다.',
    text: '변경사항을 저장할 수 없습니다. 필요한 내용은 닫기 전에 복사해 두세요.',
  },
  deleted: { title: '열려 있는 항목이 삭제되었습니다.', text: COPY },
  refused: { title: '권한이 변경되어 이 항목에 더 이상 접근할 수 없습니다.', text: COPY },
  role: {
    title: '권한이 변경되어 이 수정본은 닫으면 다시 열 수 없습니다.',
    text: '작성 중인 내용은 지금 저장하면 수정본에 보관됩니다.',
  },
}
