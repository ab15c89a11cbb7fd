import type { Notification } from '../../../contract/api/notifications.ts'

const REMEMBERED = 2000

/** Tells which notifications are news. One whose content changed is news again. */
export class NotificationRevisionTracker {
  readonly userId: number
  readonly #known = new Map<number, Notification>()
  #isInitialized = false

  constructor(userId: number) {
    this.userId = userId
  }

  /** The unread news of the list. The first list of all has none: it was there before. */
  receive(list: readonly Notification[]): readonly Notification[] {
    const news = list.filter((notification) => !notification.readAt && this.#isNews(notification))
    for (const notification of list) this.#known.set(notification.id, notification)
    this.#forgetOldest(list)
    const isFirst = !this.#isInitialized
    this.#isInitialized = true
    return isFirst ? [] : news
  }

  /** Records the list unless one was recorded before. */
  seed(list: readonly Notification[]): void {
    if (!this.#isInitialized) this.receive(list)
  }

  find(id: number): Notification | undefined {
    return this.#known.get(id)
  }

  #isNews(notification: Notification): boolean {
    const known = this.#known.get(notification.id)
    return !known || getNotificationRevision(known) !== getNotificationRevision(notification)
  }

  #forgetOldest(list: readonly Notification[]): void {
    const limit = Math.max(REMEMBERED, list.length)
    if (this.#known.size <= limit) return
    const listed = new Set(list.map(({ id }) => id))
    for (const id of this.#known.keys()) {
      if (this.#known.size <= limit) return
      if (!listed.has(id)) this.#known.delete(id)
    }
  }
}

export function getNotificationRevision({
  publishedDocumentId,
  versionNumber,
  publishedAt,
  title,
  message,
}: Notification): string {
  const parts = [publishedDocumentId, versionNumber, publishedAt, title, message]
  return JSON.stringify(parts.map((part) => part ?? null))
}
