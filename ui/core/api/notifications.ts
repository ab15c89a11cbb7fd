import type { Id } from '../../../contract/api/common.ts'
import type { NotificationFeed, ReadMarkResult } from '../../../contract/api/notifications.ts'
import { request } from '../http/request.ts'
import { write } from './write.ts'

export function listNotifications(): Promise<NotificationFeed> {
  return request('/api/notifications')
}

export function markNotificationsRead(notificationIds: readonly Id[]): Promise<ReadMarkResult> {
  return write('POST', '/api/notifications/read', { notificationIds })
}

export function markAllNotificationsRead(): Promise<ReadMarkResult> {
  return write('POST', '/api/notifications/read-all')
}
