import type { HostMessage, NotificationEvent, PageMessage } from './messages.ts'

const shown = new Map<number, Notification>()

/** The browser reaches the notifications of the operating system only through a page. */
export function showNotification(
  { id, title, body }: HostMessage & { kind: 'notify' },
  tell: (message: PageMessage) => void,
): void {
  const report = (event: NotificationEvent) => tell({ kind: 'notification', id, event })
  const notification = new Notification(title, { body })
  shown.set(id, notification)
  notification.onshow = () => report('show')
  notification.onclick = () => report('click')
  notification.onerror = () => report('failed')
  notification.onclose = () => {
    shown.delete(id)
    report('close')
  }
}

export function withdrawNotification(id: number): void {
  shown.get(id)?.close()
}
