/*
 * Lays out the navigation for received documents: the search, the waiting requests, the status
 * lines and the tree. It keeps no state; everything arrives as props, and the one action built
 * here is the shared retry. Documents and requests are two separate reads, so one can fail while
 * the other stands, and the pane chooses its placeholder and error texts accordingly.
 */
import { Inbox } from 'lucide-react'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { errorText } from '../../core/errorText.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import { NavigationPane } from '../../core/layout/NavigationPane.tsx'
import { PaneFailure } from '../../core/layout/PaneFailure.tsx'
import type { Message } from '../../core/message.ts'
import type { PublishedTreeView } from '../../editors/published/publishedTreeView.ts'
import { ReceivedTree } from '../../editors/published/ReceivedTree.tsx'
import { TreeSearchField } from '../../editors/published/TreeSearchField.tsx'
import type { TreeSearch } from '../../editors/published/useTreeSearch.ts'
import { StatusLines } from '../StatusLines.tsx'
import { PendingShareRequests } from './PendingShareRequests.tsx'
import type { ReceivedList } from './useReceivedDocuments.ts'
import type { RequestsPanel } from './useRequestsPanel.ts'
import type { ShareRequests } from './useShareRequests.ts'

interface ReceivedNavigationProps {
  /**
   * Supplies only loading, failure and reload here. The entries that are drawn come from
   * `search.found`.
   */
  readonly list: ReceivedList
  /**
   * A `foundCount` of 0 can mean an empty list or a search without a match; `isSearching` tells
   * them apart.
   */
  readonly search: TreeSearch
  readonly view: PublishedTreeView
  readonly requests: ShareRequests
  readonly panel: RequestsPanel
  readonly exportMessages: readonly Message[]
}

export function ReceivedNavigation({
  list,
  search,
  view,
  requests,
  panel,
  exportMessages,
}: ReceivedNavigationProps) {
  const t = useTranslator()
  const title = t('받은 문서')
  // Gives no text or one, so both reads can be spread into the same Set. Two equal texts become
  // one line there, while two different ones remain two.
  const failureOf = (failure: unknown, otherwise: string) =>
    failure === null ? [] : [errorText(failure, otherwise)]
  // A lost connection fails both lists, and is said once.
  const readFailures = new Set([
    ...failureOf(
      list.failure,
      list.isLoaded
        ? t('최신 목록을 확인하지 못했습니다.')
        : t('{0}를 불러오지 못했습니다.', { 0: withinSentence(title) }),
    ),
    ...failureOf(
      requests.list.failure,
      t('{0} 요청 목록을 불러오지 못했습니다.', { 0: withinSentence(t('직접 공유::one')) }),
    ),
  ])
  // Both failures share one retry button, so it reads both lists again, including one that had not
  // failed.
  const reload = () => {
    list.reload()
    requests.list.reload()
  }

  // During the first load a skeleton stands in for the tree, and if that load fails
  // `isListMissing` is set instead. When a later reload fails with `isLoaded` still true, the tree
  // stays and only the error text is added.
  return (
    <NavigationPane
      title={title}
      icon={Inbox}
      searched={search.searched}
      search={
        <TreeSearchField
          search={search}
          label={t('문서명, 메서드, 경로, 워크스페이스 검색')}
          placeholder={t('받은 문서 검색')}
        />
      }
      filters={<PendingShareRequests requests={requests} panel={panel} />}
      status={
        <>
          {readFailures.size > 0 && (
            <PaneFailure texts={[...readFailures].map((text) => t(text))} onRetry={reload} />
          )}
          <StatusLines messages={[requests.message, ...exportMessages]} />
        </>
      }
      isListMissing={!list.isLoaded && list.failure !== null}
    >
      {!list.isLoaded && list.failure === null && (
        <Skeleton
          className="share-navigation-waiting"
          label={t('{0}를 불러오는 중입니다.', { 0: withinSentence(title) })}
        />
      )}
      {list.isLoaded && search.foundCount === 0 && <NoDocuments isSearching={search.isSearching} />}
      <ReceivedTree label={t('받은 문서 목록')} tree={search.found} view={view} />
    </NavigationPane>
  )
}

/**
 * Rendered only for a loaded list, so it does not flash up during the first load. Without a search
 * it explains how documents get here; with one, that advice would mislead, so it only says that
 * nothing matches.
 */
function NoDocuments({ isSearching }: { readonly isSearching: boolean }) {
  const t = useTranslator()
  if (isSearching) return <EmptyState title={t('조건에 맞는 받은 문서가 없습니다.')} />
  return (
    <EmptyState title={t('아직 수락된 직접 공유 문서가 없습니다.')}>
      {t(
        '위의 수락 대기 목록을 확인하거나, 외부 공유 관리에서 사용자 이메일이나 워크스페이스로 문서를 보내보세요.',
      )}
    </EmptyState>
  )
}
