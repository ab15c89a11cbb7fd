import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import type { Notification, NotificationFeed } from '../../../contract/api/notifications.ts'
import {
  listNotifications,
  markAllNotificationsRead,
  markNotificationsRead,
} from '../../core/api/notifications.ts'

const EMPTY: NotificationFeed = { notifications: [], unreadCount: 0 }

/** The user's in-app notifications. `onFirstList` gets what was there at sign-in, which is no news. */
export function useNotificationFeed(
  userId: number | null,
  onFirstList: (notifications: readonly Notification[]) => void,
) {
  const [feed, setFeed] = useState(EMPTY)
  const [isLoading, setIsLoading] = useState(false)
  const seed = useEffectEvent(onFirstList)

  useEffect(() => {
    setFeed(EMPTY)
    if (userId === null) return
    let isCurrent = true
    listNotifications()
      .then((first) => {
        if (!isCurrent) return
        seed(first.notifications)
        setFeed(first)
      })
      .catch(() => undefined)
    return () => {
      isCurrent = false
    }
  }, [userId])

  const reload = useCallback(async () => {
    if (userId === null) return
    setIsLoading(true)
    setFeed(await listNotifications().catch(() => EMPTY))
    setIsLoading(false)
  }, [userId])

  const markRead = useCallback(async (id: number) => {
    const { unreadCount } = await markNotificationsRead([id])
    setFeed(({ notifications }) => ({
      notifications: notifications.filter((notification) => notification.id !== id),
      unreadCount,
    }))
  }, [])

  const markAllRead = useCallback(async () => {
    const { unreadCount } = await markAllNotificationsRead()
    setFeed({ notifications: [], unreadCount })
  }, [])

  return { ...feed, isLoading, replace: setFeed, reload, markRead, markAllRead }
}
