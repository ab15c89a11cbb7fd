/*
 * Renders the navigation pane of the published page: search, filter, messages and the tree.
 * `isLoaded` and `failure` together decide what fills it: the tree once a list is there, a
 * skeleton while the first load runs, and just the failure if that load fails. A reload that fails
 * later leaves the tree in place and adds the failure with a retry above it. The choice, search
 * and filter live in `page`; `TreeArea` adds only what concerns display, such as new rows and
 * scrolling.
 */
import { PackageCheck } from 'lucide-react'
import { useMemo, useRef } from 'react'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { FilterChips } from '../../core/components/SegmentedControl.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { useRecentlyAddedKeys } from '../../core/display/useRecentlyAddedKeys.ts'
import { useScrollToCurrent } from '../../core/display/useScrollToCurrent.ts'
import { errorText } from '../../core/errorText.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import { NavigationPane } from '../../core/layout/NavigationPane.tsx'
import { PaneFailure } from '../../core/layout/PaneFailure.tsx'
import type { Message } from '../../core/message.ts'
import { PublishedTree } from '../../editors/published/PublishedTree.tsx'
import { documentHighlightKey } from '../../editors/published/publishedTreeView.ts'
import { TreeSearchField } from '../../editors/published/TreeSearchField.tsx'
import { StatusLines } from '../StatusLines.tsx'
import type { PublishedPage } from './usePublishedPage.ts'

interface PublishedNavigationProps {
  readonly page: PublishedPage
  /** What the actions of the page report. */
  readonly messages: readonly Message[]
}

export function PublishedNavigation({ page, messages }: PublishedNavigationProps) {
  const t = useTranslator()
  const { documents, isLoaded, failure, reload } = page.list
  const name = t('배포 문서')
  // Counted over the whole list, so the chips keep their numbers under any filter: with 2
  // documents and no update they read 2 and 0, even while the update filter shows an empty tree.
  const updateCount = documents.filter(({ hasUnseenUpdate }) => hasUnseenUpdate).length
  // After a load, a failure means only that the list may be out of date; before it, there is no
  // list at all.
  const failureText = isLoaded
    ? t('최신 목록을 확인하지 못했습니다.')
    : t('{0}를 불러오지 못했습니다.', { 0: withinSentence(name) })
  // Until the list is there, a count of 0 would claim that nothing is published, so the label
  // stands alone.
  const countOf = (label: string, count: number) => (isLoaded ? `${label} ${count}` : label)
  return (
    <NavigationPane
      title={name}
      icon={PackageCheck}
      searched={page.search.searched}
      search={
        <TreeSearchField
          search={page.search}
          label={t('문서명, 메서드, 경로 검색')}
          placeholder={t('문서명, 메서드, 경로 검색::hint')}
        />
      }
      filters={
        <FilterChips
          label={t('문서 필터')}
          value={page.filter}
          onChange={page.setFilter}
          options={[
            { value: 'all', label: countOf(t('전체'), documents.length) },
            { value: 'updated', label: countOf(t('업데이트::state'), updateCount) },
          ]}
        />
      }
      status={
        <>
          <StatusLines messages={messages} />
          {failure !== null && (
            <PaneFailure texts={[t(errorText(failure, failureText))]} onRetry={reload} />
          )}
        </>
      }
      isListMissing={!isLoaded && failure !== null}
    >
      {isLoaded && <TreeArea page={page} />}
      {!isLoaded && failure === null && (
        <Skeleton
          className="share-navigation-waiting"
          label={t('{0}를 불러오는 중입니다.', { 0: withinSentence(name) })}
        />
      )}
    </NavigationPane>
  )
}

function TreeArea({ page: { list, search, filter, view } }: { readonly page: PublishedPage }) {
  const t = useTranslator()
  const name = t('배포 문서')
  const { documents } = list
  // Kept between renders, so that the hook below gets a new array when the documents change and
  // not on each render.
  const keys = useMemo(() => documents.map(({ id }) => documentHighlightKey(id)), [documents])
  const recentlyAddedKeys = useRecentlyAddedKeys(keys)
  // Attached only where the tree is rendered; in the empty states below, its `current` is null.
  const frame = useRef<HTMLDivElement>(null)
  useScrollToCurrent(frame, view.selectedDocumentId?.toString() ?? null)

  if (search.foundCount > 0) {
    return (
      <div ref={frame}>
        <PublishedTree label={name} tree={search.found} view={{ ...view, recentlyAddedKeys }} />
      </div>
    )
  }
  // The order of these checks finds the reason for an empty tree. A search without a match comes
  // first, even under the update filter; then the filter itself; what remains is a workspace that
  // has published nothing.
  if (search.isSearching) return <EmptyState title={t('검색 결과가 없습니다.')} />
  if (filter === 'updated')
    return <EmptyState title={t('업데이트된 {0}가 없습니다.', { 0: withinSentence(name) })} />
  return (
    <EmptyState title={t('아직 외부에 제공 중인 문서가 없습니다.')}>
      {t('API 문서에서 버전 팝업을 열고 외부 제공 버전을 지정해보세요.')}
    </EmptyState>
  )
}
