import { RefreshCw } from 'lucide-react'
import { type ReactNode, useMemo } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { Pager } from '../../core/components/Pager.tsx'
import { RetryButton } from '../../core/components/RetryButton.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { FilterChips, SegmentedControl } from '../../core/components/SegmentedControl.tsx'
import { useRecentlyAddedKeys } from '../../core/display/useRecentlyAddedKeys.ts'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { NavigationPane } from '../../core/layout/NavigationPane.tsx'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import type { ReviewQueueEntry, ReviewTypeFilter } from '../entries.ts'
import type { ProcessedReviews } from '../history/useProcessedReviews.ts'
import { ReviewLoadingSkeleton } from '../ReviewLoadingSkeleton.tsx'
import type { QueueView } from './queueView.ts'
import { ReviewQueueItem } from './ReviewQueueItem.tsx'
import type { ReviewList } from './reviewList.ts'
import './ReviewQueue.css'

interface ReviewQueueProps {
  readonly view: QueueView
  readonly lists: { readonly pending: ReviewList; readonly processed: ProcessedReviews }
  readonly visible: readonly ReviewQueueEntry[]
  /** Stands in place of the search on the history tab. */
  readonly historyFilter: ReactNode
  /** While a decision runs. */
  readonly disabled: boolean
  readonly onChoose: (choice: Partial<QueueView>) => void
  readonly onRefresh: () => void
}

const HITS = ['.review-queue-item']

const TYPE_FILTERS: readonly { readonly value: ReviewTypeFilter; readonly name: string }[] = [
  { value: 'all', name: '전체' },
  { value: 'documents', name: '문서' },
  { value: 'categories', name: '카테고리::many' },
]

export function ReviewQueue(props: ReviewQueueProps) {
  const t = useTranslator()
  const { navigate } = useScreenContext()
  const { tab, typeFilter, search } = props.view
  const { page, pageCount, counts, isLoading, turnTo } = props.lists.processed
  return (
    <NavigationPane
      bare
      title={t('검토 목록')}
      aria-label={t('검토 요청 목록')}
      className="review-queue"
      searched={search}
      hits={HITS}
    >
      <QueueTools {...props} />
      <QueueItems {...props} />
      {tab === 'processed' && counts[typeFilter] > 0 && (
        <Pager
          narrow
          page={page + 1}
          pageCount={pageCount}
          busy={isLoading}
          onChange={(next) => turnTo(next - 1)}
        />
      )}
      <footer className="app-pane-actions">
        <Button kind="ghost" onClick={() => navigate('docs')}>
          {t('문서함 열기')}
        </Button>
      </footer>
    </NavigationPane>
  )
}

function QueueTools(props: ReviewQueueProps) {
  const { view, lists, visible, historyFilter, disabled, onChoose, onRefresh } = props
  const t = useTranslator()
  const list = lists[view.tab]
  const isPending = view.tab === 'pending'
  const listState = isPending ? '승인·반려 대기' : '처리 완료'
  return (
    <div className="review-queue-tools">
      <div className="review-queue-tabs">
        <SegmentedControl
          className="review-queue-state"
          label={t('검토 상태')}
          options={[
            {
              value: 'pending',
              label: `${t('검토 대기')} ${countText(lists.pending, 'all')}`,
              disabled,
            },
            { value: 'processed', label: t('처리 이력'), disabled },
          ]}
          value={view.tab}
          onChange={(tab) => onChoose({ tab, narrowPanel: 'queue' })}
        />
        <IconButton
          icon={RefreshCw}
          label={t(list.isLoading ? '불러오는 중' : '새로고침')}
          title={t('새로고침')}
          size="xs"
          className="review-queue-refresh"
          busy={list.isLoading}
          disabled={disabled}
          onClick={onRefresh}
        />
      </div>
      {isPending ? (
        <SearchField
          label={t('검토 요청 검색')}
          placeholder={t('제목, 작성자 검색')}
          value={view.search}
          disabled={disabled}
          onChange={(search) => onChoose({ search })}
        />
      ) : (
        historyFilter
      )}
      <FilterChips
        label={t('요청 유형')}
        options={TYPE_FILTERS.map(({ value, name }) => ({
          value,
          label: `${t(name)} ${countText(list, value)}`,
          disabled,
        }))}
        value={view.typeFilter}
        onChange={(typeFilter) => onChoose({ typeFilter })}
      />
      <p role="status" className="review-queue-caption">
        <span>
          {isKnown(list) &&
            (isSearching(view)
              ? t('검색 결과 {0}건', { 0: visible.length })
              : t('{0}건 · 최신순', { 0: list.counts[view.typeFilter] }))}
        </span>
        <span>{t(list.isLoading ? '목록 업데이트 중…' : listState)}</span>
      </p>
      {list.failure && (
        <div role="alert" className="review-queue-failure">
          <p>{t(list.failure)}</p>
          {list.entries.length > 0 && <p>{t('마지막으로 불러온 목록을 표시합니다.')}</p>}
          <RetryButton label={t('다시 불러오기')} onRetry={onRefresh} />
        </div>
      )}
    </div>
  )
}

function QueueItems({ view, lists, visible, disabled, onChoose }: ReviewQueueProps) {
  const t = useTranslator()
  const { entries, isLoaded, isLoading, failure } = lists[view.tab]
  const keys = useMemo(() => entries.map(({ key }) => key), [entries])
  const recentlyAdded = useRecentlyAddedKeys(keys, 1000, isLoaded && !isLoading)
  const roving = useRovingFocus({
    items: '.review-queue-item',
    chosen: '[aria-pressed="true"]',
    textOf: (item) => item.querySelector('strong')?.textContent ?? '',
  })
  const isAwaited = isLoading && !isLoaded
  const empty = emptyTexts(view)
  return (
    <div className="review-queue-items" aria-busy={isLoading} {...roving}>
      {isAwaited && <ReviewLoadingSkeleton className="review-queue-waiting" />}
      {!isAwaited && visible.length === 0 && (
        <EmptyState title={t(failure ? '목록을 불러오지 못했습니다' : empty.title)}>
          {t(empty.text)}
        </EmptyState>
      )}
      {visible.map((entry) => (
        <ReviewQueueItem
          key={entry.key}
          entry={entry}
          active={entry.key === view.selectedKey}
          disabled={disabled}
          recentlyAdded={recentlyAdded.has(entry.key)}
          onClick={() => onChoose({ selectedKey: entry.key, narrowPanel: 'detail' })}
        />
      ))}
    </div>
  )
}

function countText(list: ReviewList, filter: ReviewTypeFilter): string {
  if (isKnown(list)) return String(list.counts[filter])
  return list.isLoading ? '…' : '-'
}

/** What was counted before a page was turned still holds. */
function isKnown({ isLoaded, counts }: ReviewList): boolean {
  return isLoaded || counts.all > 0
}

function isSearching({ tab, search }: QueueView): boolean {
  return tab === 'pending' && search.trim() !== ''
}

function emptyTexts(view: QueueView) {
  if (isSearching(view)) {
    return { title: '검색 결과가 없습니다', text: '다른 제목이나 작성자로 검색해 보세요.' }
  }
  return view.tab === 'pending'
    ? { title: '검토할 요청이 없습니다', text: '요청이 도착하면 이곳에 표시됩니다.' }
    : { title: '조건에 맞는 처리 이력이 없습니다', text: '기간이나 검색 조건을 조정해 보세요.' }
}
