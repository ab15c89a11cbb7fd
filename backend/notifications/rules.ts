import type { Id } from '../../contract/api/common.ts'
import type { Notification } from '../../contract/api/notifications.ts'
import type { Change } from '../base/change.ts'
import { list } from '../database/database.ts'

type News = Omit<Notification, 'id' | 'createdAt' | 'readAt'> & {
  /** What it is about, such as "published:12". Newer news take the place of older ones, unread again. */
  readonly subject: string
}

/** Puts a notification into the inboxes of these users and tells their windows. */
export function notify({ database, now, send }: Change, userIds: readonly Id[], news: News) {
  database.run`
    INSERT INTO notifications (user_id, subject, type, title, message, target_workspace_id,
      source_document_id, published_document_id, version_number, published_at, created_at)
    SELECT value, ${news.subject}, ${news.type}, ${news.title}, ${news.message},
      ${news.targetWorkspaceId}, ${news.sourceDocumentId}, ${news.publishedDocumentId},
      ${news.versionNumber}, ${news.publishedAt}, ${now}
    -- WHERE: else ON is read as part of a join.
    FROM json_each(${list(userIds)}) WHERE true
    ON CONFLICT (user_id, subject) DO UPDATE SET
      type = excluded.type, title = excluded.title, message = excluded.message,
      target_workspace_id = excluded.target_workspace_id,
      source_document_id = excluded.source_document_id,
      published_document_id = excluded.published_document_id,
      version_number = excluded.version_number, published_at = excluded.published_at,
      created_at = excluded.created_at, read_at = NULL`
  send.notifications(userIds)
}

/** Removes what was said about these subjects, read or not, and tells those who had it. */
export function withdrawNotifications({ database, send }: Change, subjects: readonly string[]) {
  const rows = database.all<{ user_id: Id }>`
    DELETE FROM notifications WHERE subject IN (SELECT value FROM json_each(${list(subjects)}))
    RETURNING user_id`
  send.notifications(rows.map((row) => row.user_id))
}
