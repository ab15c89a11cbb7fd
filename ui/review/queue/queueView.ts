import type { RecentWorkRestore } from '../../core/screens/recentWork.ts'
import {
  entryKey,
  entryName,
  filterEntries,
  type ReviewName,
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
  /**
   * Asked for by name, or read while it left its list. Nothing else opens in its place until the reviewer chooses
   * something.
   */
  readonly pinned: ReviewName | null
}

export interface ListedEntries {
  readonly entries: readonly ReviewQueueEntry[]
  readonly isLoaded: boolean
  /** Why the last load failed; empty while the next one runs. */
  readonly failure: string
}

export type QueueLists = Readonly<Record<ReviewTab, ListedEntries>>

export const FIRST_VIEW: QueueView = {
  tab: 'pending',
  typeFilter: 'all',
  search: '',
  selectedKey: null,
  narrowPanel: 'queue',
  pinned: null,
}

export function visibleEntries(
  { tab, typeFilter, search }: QueueView,
  lists: QueueLists,
): readonly ReviewQueueEntry[] {
  return filterEntries(lists[tab].entries, typeFilter, tab === 'pending' ? search : '')
}

/** The view as the lists allow it; the same object when nothing has to move. */
export function settleView(
  view: QueueView,
  lists: QueueLists,
  unlisted: ReviewQueueEntry | null,
): QueueView {
  if (view.pinned) return openPinned(view, view.pinned, lists, unlisted)
  const { entries, isLoaded } = lists[view.tab]
  if (view.selectedKey && isLoaded && !entries.some(({ key }) => key === view.selectedKey)) {
    return { ...view, pinned: entryName(view.selectedKey) }
  }
  const visible = visibleEntries(view, lists)
  const selectedKey = (visible.find(({ key }) => key === view.selectedKey) ?? visible[0])?.key
  return (selectedKey ?? null) === view.selectedKey
    ? view
    : { ...view, selectedKey: selectedKey ?? null }
}

/** The reviewer's own step. It ends a wait, unless they go on with the very request. */
export function choose(view: QueueView, choice: Partial<QueueView>): QueueView {
  const { pinned, tab } = view
  if (pinned && choice.selectedKey === entryKey(pinned.kind, pinned.id)) {
    return { ...view, ...choice }
  }
  const isInList = !pinned && (choice.tab ?? tab) === tab
  return { ...view, pinned: null, selectedKey: isInList ? view.selectedKey : null, ...choice }
}

export function pin(view: QueueView, pinned: ReviewName | null): QueueView {
  return pinned ? { ...view, pinned, selectedKey: null } : view
}

export function nameToRestore({ reviewKind, reviewItemId }: RecentWorkRestore): ReviewName | null {
  return reviewKind && reviewItemId ? { kind: reviewKind, id: reviewItemId } : null
}

/** What is pinned, once the waiting requests are known and it is in no list. */
export function unlistedName({ pinned, tab }: QueueView, lists: QueueLists): ReviewName | null {
  return pinned && (lists.pending.isLoaded || lists.pending.failure) && !tabWith(pinned, tab, lists)
    ? pinned
    : null
}

function openPinned(
  view: QueueView,
  pinned: ReviewName,
  lists: QueueLists,
  unlisted: ReviewQueueEntry | null,
): QueueView {
  const selectedKey = entryKey(pinned.kind, pinned.id)
  const opened = { ...FIRST_VIEW, selectedKey, narrowPanel: 'detail' } as const
  const tab = tabWith(pinned, view.tab, lists)
  const isBack = tab === view.tab && view.selectedKey === selectedKey
  if (isBack && visibleEntries(view, lists).some(({ key }) => key === selectedKey)) {
    return { ...view, pinned: null }
  }
  if (tab) return { ...opened, tab }
  if (!unlisted || view.selectedKey === selectedKey) return view
  const isWaiting = unlisted.draft.status === 'REVIEW_REQUESTED'
  return { ...opened, pinned, tab: isWaiting ? 'pending' : 'processed' }
}

function tabWith({ kind, id }: ReviewName, shown: ReviewTab, lists: QueueLists) {
  const tabs: readonly ReviewTab[] = ['pending', shown]
  return tabs.find((tab) => lists[tab].entries.some(({ key }) => key === entryKey(kind, id)))
}
