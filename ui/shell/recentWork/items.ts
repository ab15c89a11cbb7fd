import type { RecentWorkReport } from '../../core/screens/recentWork.ts'

/** A target the user last worked on, shown as a tab in the recent-work bar. */
export interface RecentWorkItem extends RecentWorkReport {
  readonly id: string
  readonly pinned: boolean
  readonly lastOpenedAt: number
}

const MAX_ITEMS = 5

export function recentWorkId(
  report: Pick<RecentWorkReport, 'menu' | 'kind' | 'targetKey'>,
): string {
  return `${report.menu}:${report.kind}:${report.targetKey}`
}

export function makeRecentWorkItem(
  report: RecentWorkReport,
  previous: RecentWorkItem | undefined,
  now = Date.now(),
): RecentWorkItem {
  return {
    ...report,
    id: recentWorkId(report),
    pinned: previous?.pinned ?? false,
    lastOpenedAt: now,
  }
}

/** Pinned items first, the latest first among equals, each once, five in all. */
export function pruneRecentWork(items: readonly RecentWorkItem[]): readonly RecentWorkItem[] {
  return eachOnce(items)
    .sort((a, b) => Number(b.pinned) - Number(a.pinned) || b.lastOpenedAt - a.lastOpenedAt)
    .slice(0, MAX_ITEMS)
}

export function eachOnce(items: readonly RecentWorkItem[]): RecentWorkItem[] {
  return items.filter((item, place) => items.findIndex(({ id }) => id === item.id) === place)
}

/** The list after a target was shown: its item is new or renewed and keeps its pin. */
export function withRecentWork(
  items: readonly RecentWorkItem[],
  item: RecentWorkItem,
): readonly RecentWorkItem[] {
  return pruneRecentWork([item, ...items.filter((other) => other.id !== item.id)])
}

/** What opens when the item is closed: its right neighbour, else the left one. */
export function neighbourOf(
  items: readonly RecentWorkItem[],
  id: string,
): RecentWorkItem | undefined {
  const place = items.findIndex((item) => item.id === id)
  return place < 0 ? undefined : (items[place + 1] ?? items[place - 1])
}
