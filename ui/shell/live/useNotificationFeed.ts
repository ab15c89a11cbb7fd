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
  return {
    ...feed.value,
    isLoading: feed.isLoading,
    replace: feed.replace,
    reload: feed.reload,
    markRead: async (id: number) => {
      const { unreadCount } = await markNotificationsRead([id])
      feed.change(({ notifications }) => ({
        notifications: notifications.filter((notification) => notification.id !== id),
        unreadCount,
      }))
    },
    markAllRead: async () => {
      const { unreadCount } = await markAllNotificationsRead()
      feed.change(() => ({ notifications: [], unreadCount }))
    },
  }
}
