import type { Id } from '../../contract/api/common.ts'
import type { Notification, NotificationFeed } from '../../contract/api/notifications.ts'
import type { Reader } from '../database/database.ts'

/** Unread ones only: the screens drop a notification as soon as it is read. */
export function readFeed(database: Reader, userId: Id): NotificationFeed {
  const notifications = database.all<Notification>`
    SELECT id, type, title, message, target_workspace_id AS targetWorkspaceId,
      source_document_id AS sourceDocumentId, published_document_id AS publishedDocumentId,
      version_number AS versionNumber, published_at AS publishedAt, created_at AS createdAt,
      read_at AS readAt
    FROM notifications WHERE user_id = ${userId} AND read_at IS NULL
    ORDER BY published_at DESC, id DESC LIMIT 100`
  return {
    unreadCount: notifications.length < 100 ? notifications.length : countUnread(database, userId),
    notifications,
  }
}

export function countUnread(database: Reader, userId: Id): number {
  return database.count`
    SELECT count(*) FROM notifications WHERE user_id = ${userId} AND read_at IS NULL`
}
