/*
 * Checks a payload from outside, shows it through the Electron class handed in, and answers
 * whether the banner appeared while the same user was still set. setUser has to come first, since
 * show answers false as long as no user is set. A call to show runs through validatePayload and
 * then deliver, which waits for an event of the notification or the time limit. The sets of
 * delivered keys, live notifications and waiting promises are shared, and clear empties all three
 * when the user changes.
 */
import type { Notification } from 'electron'
import type { DesktopNotificationSelection } from '../contract/desktop.ts'
import { nativeText } from './texts.ts'

const MAX_TITLE = 96
const MAX_BODY = 240
const MAX_REVISION = 8192
const MAX_DELIVERED = 1000
const MAX_LIVE = 100

interface NotificationOptions {
  readonly Notification: Pick<typeof Notification, 'isSupported'> & {
    new (options: { title: string; body: string; icon: string; silent: boolean }): Notification
  }
  readonly icon: string
  readonly onSelect: (selection: DesktopNotificationSelection) => void
  readonly deliveryTimeoutMs?: number
}

export type NotificationController = ReturnType<typeof createDesktopNotificationController>

/** Shows the signed-in user's notifications in the operating system, each revision once. */
export function createDesktopNotificationController(options: NotificationOptions) {
  const { Notification, icon, onSelect, deliveryTimeoutMs = 10_000 } = options
  let user: number | null = null
  const delivered = new Set<string>()
  /** Held so that a click reaches the host after the banner has gone. */
  const live = new Set<Notification>()
  const waiting = new Set<(isShown: boolean) => void>()
  return { setUser, show, clear }

  function setUser(id: unknown): true {
    if (id !== null && !isPositiveInteger(id)) {
      throw new TypeError(nativeText('사용자 정보가 올바르지 않습니다.'))
    }
    // clear also sets the user to null, so it has to run before the assignment. Setting the same
    // id again keeps the delivered keys, and nothing is shown twice.
    if (id !== user) clear()
    user = id
    return true
  }

  function clear(): void {
    user = null
    // Each settle removes itself from the set, hence the copy.
    for (const settle of [...waiting]) settle(false)
    for (const notification of live) notification.close()
    live.clear()
    delivered.clear()
  }

  async function show(payload: unknown): Promise<boolean> {
    const { userId, notificationId, revision, title, body } = validatePayload(payload)
    // Both ids are plain digits, so a colon inside the revision can't make two keys alike: 7, 12
    // and "a:b" give "7:12:a:b".
    const key = `${userId}:${notificationId}:${revision}`
    if (userId !== user || !Notification.isSupported() || delivered.has(key)) return false

    const notification = new Notification({ title, body, icon, silent: false })
    live.add(notification)
    // Marked before the wait, so a second call with the same revision meanwhile answers false.
    delivered.add(key)
    notification.once('click', () => {
      // Asked again at the click, because the user may have changed since the banner was shown.
      if (userId === user) onSelect({ userId, notificationId })
      live.delete(notification)
    })
    // The 1001st key pushes out the first, whose revision could then be shown again.
    if (delivered.size > MAX_DELIVERED) delivered.delete(oldest(delivered))
    if (live.size > MAX_LIVE) {
      const pushedOut = oldest(live)
      live.delete(pushedOut)
      pushedOut.close()
    }
    const isDelivered = await deliver(notification, () => {
      live.delete(notification)
      delivered.delete(key)
    })
    return isDelivered && userId === user
  }

  /** `onFailure` runs before the result is known, so that the same revision may be offered again at once. */
  function deliver(notification: Notification, onFailure: () => void): Promise<boolean> {
    return new Promise((resolve) => {
      const settle = (isShown: boolean) => {
        clearTimeout(timer)
        waiting.delete(settle)
        resolve(isShown)
      }
      // Does nothing once the result is settled, so a failure after the banner was shown keeps the
      // key.
      const fail = () => {
        if (!waiting.has(settle)) return
        onFailure()
        settle(false)
      }
      const timer = setTimeout(() => {
        // Has to come before close: a close event settles without onFailure, and the key would
        // stay marked as delivered.
        fail()
        notification.close()
      }, deliveryTimeoutMs)
      waiting.add(settle)
      notification.once('show', () => settle(true))
      notification.once('failed', fail)
      notification.once('close', () => settle(false))
      try {
        notification.show()
      } catch {
        fail()
      }
    })
  }
}

function validatePayload(payload: unknown) {
  const { userId, notificationId, revision, title, body } = (payload ?? {}) as Record<
    string,
    unknown
  >
  if (
    !isPositiveInteger(userId) ||
    !isPositiveInteger(notificationId) ||
    typeof revision !== 'string' ||
    revision === '' ||
    revision.length > MAX_REVISION
  ) {
    throw new TypeError(nativeText('알림 정보가 올바르지 않습니다.'))
  }
  const texts = { title: displayText(title, MAX_TITLE), body: displayText(body, MAX_BODY) }
  if (texts.title === '') throw new TypeError(nativeText('알림 제목을 입력해 주세요.'))
  return { userId, notificationId, revision, ...texts }
}

/** On one line, cut between characters and never inside one. */
function displayText(value: unknown, limit: number): string {
  // Blanks are joined before the cut, so "a\n\t b" becomes "a b". The limit counts code points: 96
  // emoji of two units each still fit a title.
  if (typeof value !== 'string') throw new TypeError(nativeText('알림 내용이 올바르지 않습니다.'))
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is replaced
  const line = value.replace(/[\s\u0000-\u001f\u007f]+/g, ' ').trim()
  return Array.from(line).slice(0, limit).join('')
}

function isPositiveInteger(value: unknown): value is number {
  return Number.isSafeInteger(value) && (value as number) > 0
}

function oldest<Item>(items: ReadonlySet<Item>): Item {
  // A set iterates in the order of insertion. The set must not be empty, which both callers ensure
  // by comparing its size with a limit first.
  const [first] = items
  return first as Item
}
