import { useEffect, useEffectEvent, useState } from 'react'
import type { Notification } from '../../../contract/api/notifications.ts'
import { showAlert } from '../../core/dialogs/decisionQueue.ts'
import { translate } from '../../core/language/translate.ts'
import { type Destinations, notificationKind } from './kinds.ts'

interface NotificationSelectionOptions extends Destinations {
  readonly activeWorkspaceId: number | null
  /** Asks about unsaved work before the workspace changes. */
  readonly mayLeave: () => Promise<boolean>
  /** False when the user is not in that workspace. */
  readonly selectWorkspace: (workspaceId: number) => Promise<boolean>
  readonly markRead: (id: number) => Promise<unknown>
}

/** Leads from a notification to what it is about. It counts as read once the user is there. */
export function useNotificationSelection(options: NotificationSelectionOptions) {
  // The places of the workspace before are gone by the time this is handled.
  const [selected, setSelected] = useState<Notification | null>(null)
  const follow = useEffectEvent(async (notification: Notification) => {
    const { markRead } = options
    const isThere = await notificationKind(notification.type).open(notification, options)
    if (!isThere || notification.readAt) return
    markRead(notification.id).catch(() => {
      // It stays in the inbox.
    })
  })
  useEffect(() => {
    if (!selected) return
    setSelected(null)
    void follow(selected)
  }, [selected])

  return async (notification: Notification): Promise<void> => {
    const { targetWorkspaceId } = notification
    if (targetWorkspaceId !== null && targetWorkspaceId !== options.activeWorkspaceId) {
      if (!(await options.mayLeave())) return
      if (!(await options.selectWorkspace(targetWorkspaceId))) {
        await showAlert(translate('워크스페이스를 불러오지 못했습니다.'))
        return
      }
    }
    setSelected(notification)
  }
}
