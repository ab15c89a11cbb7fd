import type { Id, Time } from '../../contract/api/common.ts'
import type {
  Notification,
  NotificationFeed,
  NotificationType,
} from '../../contract/api/notifications.ts'
import type { Reader } from '../database/database.ts'

interface NotificationRow {
  id: Id
  type: NotificationType
  title: string
  message: string
  target_workspace_id: Id | null
  source_document_id: Id
  published_document_id: Id | null
  version_number: number
  published_at: Time
  created_at: Time
}

/** Unread ones only: the screens drop a notification as soon as it is read. */
export function readFeed(database: Reader, userId: Id): NotificationFeed {
  const rows = database.all<NotificationRow>`
    SELECT id, type, title, message, target_workspace_id, source_document_id,
      published_document_id, version_number, published_at, created_at
    FROM notifications WHERE user_id = ${userId} AND read_at IS NULL
    ORDER BY published_at DESC, id DESC LIMIT 100`
  return {
    unreadCount: rows.length < 100 ? rows.length : countUnread(database, userId),
    notifications: rows.map(toNotification),
  }
}

export function countUnread(database: Reader, userId: Id): number {
  return database.count`
    SELECT count(*) FROM notifications WHERE user_id = ${userId} AND read_at IS NULL`
}

function toNotification(row: NotificationRow): Notification {
  return {
    id: row.id,
    type: row.type,
    title: row.title,
    message: row.message,
    targetWorkspaceId: row.target_workspace_id,
    sourceDocumentId: row.source_document_id,
    publishedDocumentId: row.published_document_id,
    versionNumber: row.version_number,
    publishedAt: row.published_at,
    createdAt: row.created_at,
    readAt: null,
  }
}
