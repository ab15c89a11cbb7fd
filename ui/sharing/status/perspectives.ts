import type { TabItem } from '../../core/components/Tabs.tsx'
import { getCurrentAppLanguage } from '../../core/language/languageStore.ts'
import { translate } from '../../core/language/translate.ts'
import {
  countDistinct,
  filterShareIndex,
  type ShareIndex,
  type ShareRelationFilter,
} from './shareIndex.ts'

export type SharePerspective = 'RECIPIENT' | 'DOCUMENT' | 'PUBLIC_URL'

/** The numbers on all tabs count everything, whatever is searched or filtered. */
export function perspectiveTabs(index: ShareIndex | null): TabItem<SharePerspective>[] {
  const distinct = (key: 'recipientKey' | 'documentKey') =>
    index && countDistinct(index.shares, key)
  return [
    tab('RECIPIENT', translate('받은 사람별'), distinct('recipientKey')),
    tab('DOCUMENT', translate('공유 문서별'), distinct('documentKey')),
    tab('PUBLIC_URL', translate('외부 공개 URL'), index?.links.length ?? null),
  ]
}

export function filterTabs(
  index: ShareIndex | null,
  view: SharePerspective,
): TabItem<ShareRelationFilter>[] {
  const list = view === 'PUBLIC_URL' ? 'links' : 'shares'
  const counted = (filter: ShareRelationFilter, label: string) =>
    tab(filter, label, index && filterShareIndex(index, filter)[list].length)
  return list === 'links'
    ? [
        counted('ALL', translate('전체 URL')),
        counted('EXPIRING', translate('만료 임박')),
        counted('CLOSED', translate('만료·삭제')),
      ]
    : [
        counted('ALL', translate('전체')),
        counted('PENDING', translate('수락 대기')),
        counted('CLOSED', translate('거절::state')),
      ]
}

export function describePerspective(view: SharePerspective, visible: ShareIndex) {
  switch (view) {
    case 'RECIPIENT':
      return {
        title: translate('받은 사람별 공유 문서'),
        text: translate('각 사람이나 워크스페이스가 공유받은 문서와 전달 버전을 확인합니다.'),
        count: translate('{0} 대상', { 0: countDistinct(visible.shares, 'recipientKey') }),
      }
    case 'DOCUMENT':
      return {
        title: translate('문서별 공유 대상'),
        text: translate('각 문서가 누구에게 어느 버전으로 전달됐는지 확인합니다.'),
        count: translate('{0} 문서::count', { 0: countDistinct(visible.shares, 'documentKey') }),
      }
    case 'PUBLIC_URL':
      return {
        title: translate('외부 공개 URL'),
        text: translate('외부에 공개된 주소와 해당 URL에 포함된 문서를 확인합니다.'),
        // "URL" is the Korean word, too, and has no plural there.
        count:
          getCurrentAppLanguage() === 'ko'
            ? `${visible.links.length} URL`
            : translate('링크 {0}개', { 0: visible.links.length }),
      }
  }
}

/** Nothing is counted while nothing is known: a 0 would say that nothing is shared. */
function tab<Id extends string>(id: Id, label: string, count: number | null): TabItem<Id> {
  return { id, label: count === null ? label : `${label} ${count}` }
}
