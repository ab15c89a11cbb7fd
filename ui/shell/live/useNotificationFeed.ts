/*
 * Loads the notifications once per user id and lets live events replace them without a request.
 * Marking as read waits for the backend, then changes the list in place.
 */
import type { Id } from '../../../contract/api/common.ts'
import type { Notification, NotificationFeed } from '../../../contract/api/notifications.ts'
import {
  listNotifications,
  markAllNotificationsRead,
  markNotificationsRead,
} from '../../core/api/notifications.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'

const EMPTY: NotificationFeed = { notifications: [], unreadCount: 0 }

/** The user's in-app notifications. `onListed` gets what was asked for, which is no news. */
export function useNotificationFeed(
  userId: number | null,
  onListed: (notifications: readonly Notification[]) => void,
) {
  const feed = useLoaded(
    userId === null ? null : String(userId),
    async () => {
      const listed = await listNotifications()
      onListed(listed.notifications)
      return listed
    },
    EMPTY,
    { isEmptiedByAnyFailure: true },
  )
  const markRead = async (ids: readonly Id[]) => {
    // If this fails, the error reaches the caller and the list stays unchanged. The count is the
    // backend's, not the length of what remains.
    const { unreadCount } = await markNotificationsRead(ids)
    // Filters the list as it is after the answer, so notifications that came in meanwhile are
    // kept.
    feed.change(({ notifications }) => ({
      notifications: notifications.filter(({ id }) => !ids.includes(id)),
      unreadCount,
    }))
  }
  return {
    ...feed.value,
    isLoading: feed.isLoading,
    replace: feed.replace,
    reload: feed.reload,
    markRead: (id: Id) => markRead([id]),
    /** Whoever has the document before them needs no word of its new version. */
    markReceivedRead: async (publishedDocumentId: Id) => {
      const ids = feed.value.notifications
        .filter((one) => one.type === 'PUBLISHED_DOCUMENT_UPDATED')
        .filter((one) => one.publishedDocumentId === publishedDocumentId)
        .map(({ id }) => id)
      // With nothing to mark, no request is sent.
      if (ids.length > 0) await markRead(ids)
    },
    markAllRead: async () => {
      const { unreadCount } = await markAllNotificationsRead()
      feed.change(() => ({ notifications: [], unreadCount }))
    },
  }
}
