import type { Id } from '../../../contract/api/common.ts'
import { call } from '../http/call.ts'

export function listNotifications() {
  return call('GET /api/notifications', {})
}

export function markNotificationsRead(notificationIds: readonly Id[]) {
  return call('POST /api/notifications/read', { body: { notificationIds } })
}

export function markAllNotificationsRead() {
  return call('POST /api/notifications/read-all', {})
}
