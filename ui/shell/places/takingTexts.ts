import type { AppMenuId } from '../../../contract/menus.ts'
import { translate } from '../../core/language/translate.ts'
import { MAIN_MENU_ITEMS } from '../../core/menus/mainMenu.ts'
import type { RecentWorkKind, RecentWorkReport } from '../../core/screens/recentWork.ts'
import type { Taking } from './takingAway.ts'

const DELETED = {
  document: '문서 "{0}"가 삭제되어 닫았습니다.',
  category: '카테고리 "{0}"가 삭제되어 닫았습니다.',
  draft: '수정본 "{0}"이 삭제되어 닫았습니다.',
  received: '받은 문서 "{0}"가 삭제되었거나 더 이상 공유되지 않습니다.',
}

const CLOSED = {
  document: '권한이 변경되어 문서 "{0}"를 닫았습니다.',
  category: '권한이 변경되어 카테고리 "{0}"를 닫았습니다.',
  draft:
    '권한이 변경되어 수정본 "{0}"을 닫았습니다.\n마지막으로 저장한 내용은 그대로 보관되어 있습니다.',
  received: '권한이 변경되어 받은 문서 "{0}"를 닫았습니다.',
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
    case 'published-category':
      return 'category'
    case 'document-draft':
    case 'category-draft':
    case 'review-draft':
      return 'draft'
    case 'received-category':
    case 'received-document':
      return 'received'
    case 'document':
    case 'published-document':
    case 'endpoint-request':
      return 'document'
  }
}
