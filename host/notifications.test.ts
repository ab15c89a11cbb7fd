import { EventEmitter } from 'node:events'
import type { Notification } from 'electron'
import { expect, test } from 'vitest'
import { createDesktopNotificationController } from './notifications.ts'

const PAYLOAD = { userId: 1, notificationId: 5, revision: 'a', title: '승인', body: '문서' }

test('each revision is shown once to the user it belongs to', async () => {
  const { controller, shown } = open()
  expect(await controller.show(PAYLOAD)).toBe(false)
  controller.setUser(1)
  expect(await controller.show(PAYLOAD)).toBe(true)
  expect(await controller.show(PAYLOAD)).toBe(false)
  expect(await controller.show({ ...PAYLOAD, revision: 'b' })).toBe(true)
  expect(await controller.show({ ...PAYLOAD, userId: 2 })).toBe(false)
  expect(shown).toHaveLength(2)
})

test('a click selects the notification, but no longer after another user signed in', async () => {
  const { controller, shown, selected } = open()
  controller.setUser(1)
  await controller.show(PAYLOAD)
  await controller.show({ ...PAYLOAD, notificationId: 6 })
  shown[0]?.emit('click')
  shown[0]?.emit('click')
  controller.setUser(2)
  shown[1]?.emit('click')
  expect(selected).toEqual([{ userId: 1, notificationId: 5 }])
  expect(shown.map(({ isClosed }) => isClosed)).toEqual([false, true])
})

test.each(['failed', 'throws', 'nothing'] as const)(
  'after a delivery that ends with "%s" the same revision may be offered again',
  async (outcome) => {
    const { controller, deliver } = open(outcome)
    controller.setUser(1)
    expect(await controller.show(PAYLOAD)).toBe(false)
    deliver('show')
    expect(await controller.show(PAYLOAD)).toBe(true)
  },
)

test('signing out settles a delivery that is still waiting', async () => {
  const { controller, shown } = open('nothing', 10_000)
  controller.setUser(1)
  const waiting = controller.show(PAYLOAD)
  controller.clear()
  expect(await waiting).toBe(false)
  expect(shown[0]?.isClosed).toBe(true)
})

test('texts are cleaned and cut between characters', async () => {
  const { controller, shown } = open()
  controller.setUser(1)
  await controller.show({ ...PAYLOAD, title: ' 새\n\t버전\u0000 ', body: '🎉'.repeat(300) })
  expect(shown[0]?.options).toMatchObject({ title: '새 버전', body: '🎉'.repeat(240) })
})

test('only the last 1,000 keys and 100 notifications are kept', async () => {
  const { controller, shown } = open()
  controller.setUser(1)
  for (let notificationId = 1; notificationId <= 1001; notificationId++) {
    await controller.show({ ...PAYLOAD, notificationId })
  }
  expect(shown.filter(({ isClosed }) => !isClosed)).toHaveLength(100)
  expect(await controller.show({ ...PAYLOAD, notificationId: 2 })).toBe(false)
  expect(await controller.show({ ...PAYLOAD, notificationId: 1 })).toBe(true)
})

test.each([
  [{ userId: '1' }, '알림 정보가 올바르지 않습니다.'],
  [{ revision: 'a'.repeat(8193) }, '알림 정보가 올바르지 않습니다.'],
  [{ body: undefined }, '알림 내용이 올바르지 않습니다.'],
  [{ title: ' \u0007 ' }, '알림 제목을 입력해 주세요.'],
])('%j is refused', async (change, message) => {
  await expect(open().controller.show({ ...PAYLOAD, ...change })).rejects.toThrow(message)
})

type Outcome = 'show' | 'failed' | 'throws' | 'nothing'

function open(firstOutcome: Outcome = 'show', deliveryTimeoutMs = 20) {
  const shown: FakeNotification[] = []
  const selected: unknown[] = []
  let outcome = firstOutcome
  class FakeNotification extends EventEmitter {
    static isSupported = () => true
    isClosed = false
    readonly options: object
    constructor(options: object) {
      super()
      this.options = options
    }
    show() {
      if (outcome === 'throws') throw new Error('no notification service')
      shown.push(this)
      if (outcome !== 'nothing') this.emit(outcome)
    }
    close() {
      this.isClosed = true
      this.emit('close')
    }
  }
  const controller = createDesktopNotificationController({
    Notification: FakeNotification as unknown as typeof Notification,
    icon: 'icon.png',
    onSelect: (selection) => selected.push(selection),
    deliveryTimeoutMs,
  })
  const deliver = (next: Outcome) => {
    outcome = next
  }
  return { controller, shown, selected, deliver }
}
