import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type { Notification } from '../../../contract/api/notifications.ts'
import type { DesktopNotificationPayload } from '../../../contract/desktop.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { translate } from '../../core/language/translate.ts'
import { notificationKind } from './kinds.ts'
import { getNotificationRevision, NotificationRevisionTracker } from './revisionTracker.ts'

const ANNOUNCED_AT_ONCE = 3
const MAX_TOASTS = 3
const NO_TOASTS: readonly NotificationToastItem[] = []

/** A notification that the operating system did not show. */
export interface NotificationToastItem {
  readonly key: string
  readonly userId: number
  readonly notification: Notification
  /** Further news that is not announced one by one. */
  readonly extraCount: number
}

/** Announces news through the operating system, or in a banner where that fails. */
export function useDesktopNotifications(
  user: CurrentUser | null,
  onSelect: (notification: Notification) => void,
) {
  const userId = user && !user.demoMode && desktopBridge()?.isDesktop ? user.id : null
  const tracker = useRef<NotificationRevisionTracker | null>(null)
  const [toasts, setToasts] = useState(NO_TOASTS)
  const select = useEffectEvent(onSelect)

  useEffect(() => {
    const bridge = desktopBridge()
    tracker.current = userId === null ? null : new NotificationRevisionTracker(userId)
    setToasts(NO_TOASTS)
    bridge?.setNotificationUser(userId).catch(() => undefined)
    if (userId === null) return
    return bridge?.onDesktopNotificationSelected((selection) => {
      const selected = tracker.current?.find(selection.notificationId)
      if (selection.userId === userId && selected) select(selected)
    })
  }, [userId])

  const seed = useCallback((list: readonly Notification[]) => tracker.current?.seed(list), [])
  const receive = useCallback(async (list: readonly Notification[]) => {
    const current = tracker.current
    if (!current) return
    const news = current.receive(list)
    const announced = news.slice(0, ANNOUNCED_AT_ONCE).map((notification, index) => {
      const isLast = index === ANNOUNCED_AT_ONCE - 1
      return toToast(current.userId, notification, isLast ? news.length - ANNOUNCED_AT_ONCE : 0)
    })
    const delivered = await Promise.all(announced.map(showNatively))
    if (tracker.current !== current || document.visibilityState === 'hidden') return
    // A newer version that arrived meanwhile announces itself.
    const missed = announced.filter(
      ({ notification }, index) => !delivered[index] && isLatest(current, notification),
    )
    if (missed.length > 0) setToasts((shown) => withToasts(shown, missed))
  }, [])

  const dismiss = useCallback(
    (key: string) => setToasts((shown) => shown.filter((toast) => toast.key !== key)),
    [],
  )
  return {
    /** Takes note of what was there already. */
    seed,
    /** Announces what is new in the list. */
    receive,
    toasts,
    dismiss,
    selectToast: (toast: NotificationToastItem) => {
      const latest = tracker.current?.find(toast.notification.id)
      if (!latest) return
      dismiss(toast.key)
      onSelect(latest)
    },
  }
}

function toToast(
  userId: number,
  notification: Notification,
  extraCount: number,
): NotificationToastItem {
  const key = `${userId}:${notification.id}:${getNotificationRevision(notification)}`
  return { key, userId, notification, extraCount }
}

async function showNatively(toast: NotificationToastItem): Promise<boolean> {
  try {
    return (await desktopBridge()?.showDesktopNotification(toPayload(toast))) === true
  } catch {
    return false
  }
}

function toPayload({
  userId,
  notification,
  extraCount,
}: NotificationToastItem): DesktopNotificationPayload {
  const more = translate(' 외 {0}건의 새 알림이 있습니다.', { 0: extraCount })
  return {
    userId,
    notificationId: notification.id,
    revision: getNotificationRevision(notification),
    title: `${translate(notificationKind(notification.type).systemLabel)} · ${notification.title}`,
    body: translate(notification.message) + (extraCount > 0 ? more : ''),
  }
}

function isLatest(tracker: NotificationRevisionTracker, notification: Notification): boolean {
  const latest = tracker.find(notification.id) ?? notification
  return getNotificationRevision(latest) === getNotificationRevision(notification)
}

/** The newest first; a notification has one banner. */
function withToasts(
  shown: readonly NotificationToastItem[],
  added: readonly NotificationToastItem[],
): readonly NotificationToastItem[] {
  const addedIds = added.map(({ notification }) => notification.id)
  const kept = shown.filter(({ notification }) => !addedIds.includes(notification.id))
  return [...added, ...kept].slice(0, MAX_TOASTS)
}
