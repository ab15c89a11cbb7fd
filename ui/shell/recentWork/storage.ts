/*
 * Keeps a user's recent work in the browser's storage as one record per user, which maps a
 * workspace id to its list of items. Loading takes nothing stored on trust: entries of the wrong
 * shape fall out, and pruneRecentWork orders and cuts what is left. Saving replaces the list of
 * one workspace in that record.
 */
import { APP_MENU_IDS, type AppMenuId } from '../../../contract/menus.ts'
import { isPlainRecord } from '../../core/isPlainRecord.ts'
import { RECENT_WORK_KINDS, type RecentWorkKind } from '../../core/screens/recentWork.ts'
import { readStoredJson, writeStoredJson } from '../../core/storage.ts'
import { pruneRecentWork, type RecentWorkItem } from './items.ts'

/** As it lies in the browser's storage. */
export interface StoredItem extends RecentWorkItem {
  readonly workspaceId: number
}

export function loadRecentWork(userId: number, workspaceId: number): readonly RecentWorkItem[] {
  // A missing record, a missing workspace or a value that is no array all end as an empty list.
  const stored = readLists(userId)[workspaceId]
  if (!Array.isArray(stored)) return []
  return pruneRecentWork(
    stored
      .filter(isStoredItem)
      .filter((item) => item.workspaceId === workspaceId)
      .map(({ workspaceId: _, ...item }) => item),
  )
}

export function saveRecentWork(
  userId: number,
  workspaceId: number,
  items: readonly RecentWorkItem[],
): void {
  // The record is read again and spread first, because writing workspace 2 alone would erase the
  // list of workspace 1.
  writeStoredJson(storageKey(userId), {
    ...readLists(userId),
    [workspaceId]: items.map((item): StoredItem => ({ ...item, workspaceId })),
  })
}

function storageKey(userId: number): string {
  return `quorvane.recent-work.v1:${userId}`
}

function readLists(userId: number): Readonly<Record<string, unknown>> {
  const stored = readStoredJson(storageKey(userId))
  return isPlainRecord(stored) ? stored : {}
}

/**
 * Judges entries one by one, so a malformed one costs only itself. `restore` may be absent, but
 * its fields are not looked into.
 */
function isStoredItem(value: unknown): value is StoredItem {
  return (
    isPlainRecord(value) &&
    typeof value.id === 'string' &&
    typeof value.workspaceId === 'number' &&
    APP_MENU_IDS.includes(value.menu as AppMenuId) &&
    RECENT_WORK_KINDS.includes(value.kind as RecentWorkKind) &&
    typeof value.label === 'string' &&
    typeof value.targetKey === 'string' &&
    typeof value.pinned === 'boolean' &&
    typeof value.lastOpenedAt === 'number' &&
    (value.restore === undefined || isPlainRecord(value.restore))
  )
}
