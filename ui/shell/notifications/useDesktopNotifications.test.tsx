import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { CurrentUser } from '../../../contract/api/account.ts'
import type {
  DesktopNotificationPayload,
  DesktopNotificationSelection,
} from '../../../contract/desktop.ts'
import { aNotification, aUser } from '../../core/testing/records.ts'
import { heldAnswer } from '../../core/testing/stubBackend.ts'
import { stubDesktop } from '../../core/testing/stubDesktop.ts'
import { useDesktopNotifications } from './useDesktopNotifications.ts'

const showNatively = vi.fn<(payload: DesktopNotificationPayload) => Promise<boolean>>()
const setNotificationUser = vi.fn(async () => {})
let choose: (selection: DesktopNotificationSelection) => void

beforeEach(() => {
  showNatively.mockReset().mockResolvedValue(true)
  setNotificationUser.mockClear()
  stubDesktop({
    setNotificationUser,
    showDesktopNotification: showNatively,
    onDesktopNotificationSelected: (callback: typeof choose) => {
      choose = callback
      return () => {}
    },
  })
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  stubDesktop(null)
})

const onSelect = vi.fn()
const start = () => {
  onSelect.mockClear()
  const hook = renderHook(
    (props: { user: CurrentUser | null }) => useDesktopNotifications(props.user, onSelect),
    { initialProps: { user: aUser() as CurrentUser | null } },
  )
  hook.result.current.seed([aNotification(1)])
  return hook
}

it('announces three of five, and the third names the rest', async () => {
  const { result } = start()
  const news = [2, 3, 4, 5, 6].map((id) => aNotification(id, { message: '' }))
  await act(() => result.current.receive([...news, aNotification(1)]))
  const sent = showNatively.mock.calls.map(([payload]) => payload)
  expect(sent.map(({ notificationId }) => notificationId)).toEqual([2, 3, 4])
  expect(sent.map(({ body }) => body)).toEqual(['', '', ' 외 2건의 새 알림이 있습니다.'])
  expect(sent[0]?.title).toBe('새 문서 배포 · Orders 2')
  expect(result.current.toasts).toEqual([])
})

it('shows a banner for what the system refused, until it is dismissed or chosen', async () => {
  const { result } = start()
  showNatively.mockRejectedValueOnce(new Error('refused')).mockResolvedValueOnce(false)
  await act(() => result.current.receive([aNotification(2), aNotification(3)]))
  const [first, second] = result.current.toasts
  expect(result.current.toasts.map(({ notification }) => notification.id)).toEqual([2, 3])
  act(() => result.current.dismiss(first?.key ?? ''))
  act(() => second && result.current.selectToast(second))
  expect(result.current.toasts).toEqual([])
  expect(onSelect).toHaveBeenCalledExactlyOnceWith(aNotification(3))
})

it('drops the banner of a version that was replaced while the system was asked', async () => {
  const { result } = start()
  const refusal = heldAnswer<boolean>()
  showNatively.mockImplementationOnce(refusal.answer)
  const asking = result.current.receive([aNotification(2)])
  await act(() => result.current.receive([aNotification(2, { versionNumber: 2 })]))
  await act(async () => {
    refusal.give(false)
    await asking
  })
  expect(result.current.toasts).toEqual([])
})

it('leaves no banner in a hidden window', async () => {
  const { result } = start()
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  showNatively.mockResolvedValue(false)
  await act(() => result.current.receive([aNotification(2)]))
  expect(result.current.toasts).toEqual([])
})

it('opens what was chosen in the system, but nothing of another user', async () => {
  const { result, rerender } = start()
  act(() => choose({ userId: 2, notificationId: 1 }))
  expect(onSelect).not.toHaveBeenCalled()
  act(() => choose({ userId: 1, notificationId: 1 }))
  expect(onSelect).toHaveBeenCalledExactlyOnceWith(aNotification(1))

  showNatively.mockResolvedValue(false)
  await act(() => result.current.receive([aNotification(2)]))
  rerender({ user: null })
  expect(result.current.toasts).toEqual([])
  expect(setNotificationUser.mock.calls).toEqual([[1], [null]])
})
