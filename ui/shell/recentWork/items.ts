import type { AppMenuId } from '../../../contract/menus.ts'
import type { WorkspaceResourcesDeleted } from '../../core/events/workspaceEvents.ts'
import type { RecentWorkReport, RecentWorkRestore } from '../../core/screens/recentWork.ts'

/** A target the user last worked on, shown as a tab in the recent-work bar. */
export interface RecentWorkItem extends RecentWorkReport {
  readonly id: string
  readonly workspaceId: number
  readonly pinned: boolean
  readonly lastOpenedAt: number
  /** The item's menu is not open to the user at present. */
  readonly unavailable?: boolean
}

const MAX_ITEMS = 5

export function recentWorkId(
  report: Pick<RecentWorkReport, 'menu' | 'kind' | 'targetKey'>,
): string {
  return `${report.menu}:${report.kind}:${report.targetKey}`
}

export function makeRecentWorkItem(
  workspaceId: number,
  report: RecentWorkReport,
  previous: RecentWorkItem | undefined,
  now = Date.now(),
): RecentWorkItem {
  return {
    ...report,
    id: recentWorkId(report),
    workspaceId,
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

export function isRecentWorkItemAffectedByDeletion(
  item: Pick<RecentWorkItem, 'menu' | 'restore'>,
  deletion: WorkspaceResourcesDeleted,
): boolean {
  return isDocsMenu(item.menu) && isRestoreAffectedByDeletion(item.restore, deletion)
}

export function isRestoreAffectedByDeletion(
  restore: RecentWorkRestore | null | undefined,
  { deletedCategoryIds, deletedDocumentIds }: WorkspaceResourcesDeleted,
): boolean {
  return (
    (restore?.categoryId != null && deletedCategoryIds.includes(restore.categoryId)) ||
    (restore?.documentId != null && deletedDocumentIds.includes(restore.documentId))
  )
}

/** The two menus that the documents page serves. */
export function isDocsMenu(menu: AppMenuId): menu is 'docs' | 'drafts' {
  return menu === 'docs' || menu === 'drafts'
}
