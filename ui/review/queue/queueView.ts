import type { RecentWorkRestore } from '../../core/screens/recentWork.ts'
import {
  entryKey,
  filterEntries,
  type ReviewQueueEntry,
  type ReviewTypeFilter,
} from '../entries.ts'

export type ReviewTab = 'pending' | 'processed'

/** Where the reviewer stands in the lists. */
export interface QueueView {
  readonly tab: ReviewTab
  readonly typeFilter: ReviewTypeFilter
  readonly search: string
  readonly selectedKey: string | null
  /** Which of the two panels shows where there is room for only one. */
  readonly narrowPanel: 'queue' | 'detail'
  /** A request that opens as soon as it is listed, unless the reviewer chooses something first. */
  readonly awaitedKey: string | null
}

export interface ListedEntries {
  readonly entries: readonly ReviewQueueEntry[]
  readonly isLoaded: boolean
}

export type QueueLists = Readonly<Record<ReviewTab, ListedEntries>>

export const FIRST_VIEW: QueueView = {
  tab: 'pending',
  typeFilter: 'all',
  search: '',
  selectedKey: null,
  narrowPanel: 'queue',
  awaitedKey: null,
}

export function visibleEntries(
  { tab, typeFilter, search }: QueueView,
  lists: QueueLists,
): readonly ReviewQueueEntry[] {
  return filterEntries(lists[tab].entries, typeFilter, tab === 'pending' ? search : '')
}

/** The view as the lists allow it; the same object when nothing has to move. */
export function settleView(view: QueueView, lists: QueueLists): QueueView {
  const opened = openAwaited(view, lists)
  const visible = visibleEntries(opened, lists)
  const selectedKey = (visible.find(({ key }) => key === opened.selectedKey) ?? visible[0])?.key
  return (selectedKey ?? null) === opened.selectedKey
    ? opened
    : { ...opened, selectedKey: selectedKey ?? null }
}

/** The reviewer's own step. It ends a wait, except the step to the history: a decided request is there. */
export function choose(view: QueueView, choice: Partial<QueueView>): QueueView {
  return { ...view, awaitedKey: choice.tab === 'processed' ? view.awaitedKey : null, ...choice }
}

export function keyToRestore(restore: RecentWorkRestore | null): string | null {
  const { reviewKind, reviewItemId } = restore ?? {}
  return reviewKind && reviewItemId ? entryKey(reviewKind, reviewItemId) : null
}

function openAwaited(view: QueueView, lists: QueueLists): QueueView {
  const { awaitedKey } = view
  if (awaitedKey === null) return view
  const searched: readonly ReviewTab[] = ['pending', view.tab]
  const tab = searched.find((one) => lists[one].entries.some(({ key }) => key === awaitedKey))
  if (tab) return { ...FIRST_VIEW, tab, selectedKey: awaitedKey, narrowPanel: 'detail' }
  const isNowhere = view.tab === 'processed' && searched.every((one) => lists[one].isLoaded)
  return isNowhere ? { ...view, awaitedKey: null } : view
}
