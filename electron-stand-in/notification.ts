import { EventEmitter } from 'node:events'
import type { NotificationConstructorOptions } from 'electron'
import { isObserved, onCommand, report } from './observer.ts'
import type { NotificationEvent } from './page/messages.ts'
import { anyPage } from './targets.ts'

let lastId = 0
/** By a test. */
let isRefused = false
const shown = new Map<number, Notification>()

/** A message of the operating system, outside of the windows. */
export class Notification extends EventEmitter {
  readonly title: string
  readonly #body: string
  readonly #id: number

  constructor({ title = '', body = '' }: NotificationConstructorOptions) {
    super()
    lastId += 1
    this.#id = lastId
    this.title = title
    this.#body = body
  }

  static isSupported(): boolean {
    return true
  }

  show(): void {
    shown.set(this.#id, this)
    const { title } = this
    const body = this.#body
    const page = anyPage()
    if (isObserved) {
      if (!isRefused) report({ kind: 'notification', title, body })
      queueMicrotask(() => receiveNotificationEvent(this.#id, isRefused ? 'failed' : 'show'))
    } else if (page) {
      page.tellPreload({ kind: 'notify', id: this.#id, title, body })
    } else {
      receiveNotificationEvent(this.#id, 'failed')
    }
  }

  close(): void {
    if (isObserved) receiveNotificationEvent(this.#id, 'close')
    else anyPage()?.tellPreload({ kind: 'withdraw', id: this.#id })
  }
}

export function receiveNotificationEvent(id: number, event: NotificationEvent): void {
  const notification = shown.get(id)
  if (event === 'close' || event === 'failed') shown.delete(id)
  notification?.emit(event)
}

onCommand('notification', (title) => {
  const wanted = [...shown].findLast(([, notification]) => notification.title === title)
  if (wanted) receiveNotificationEvent(wanted[0], 'click')
})

onCommand('refuse-notifications', () => {
  isRefused = true
})
