import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { test } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

test('a notification of the system brings its reader to the page', async ({ desktop, user }) => {
  const { page, context, observations } = desktop
  const selected = page.evaluate(
    () => new Promise((select) => window.quorvaneDesktop?.onDesktopNotificationSelected(select)),
  )
  expect(await notify(page, user.id)).toBe(true)
  expect(await notify(page, user.id)).toBe(false)
  await waitFor(() =>
    expect(observations).toEqual([{ kind: 'notification', title: '문서 승인', body: '주문 조회' }]),
  )

  const opened = context.waitForEvent('page')
  await page.evaluate(() => window.quorvaneDesktop?.openDeveloperToolsWindow({ tab: 'json' }))
  const tools = await opened
  expect(await notify(tools, user.id)).toBe(false)
  await tools.close()

  desktop.tell({ kind: 'notification', value: '문서 승인' })
  expect(await selected).toEqual({ userId: user.id, notificationId: 3 })
})

function notify(page: Page, userId: number) {
  return page.evaluate(async (id) => {
    const texts = { revision: '1', title: '문서 승인', body: '주문 조회' }
    await window.quorvaneDesktop?.setNotificationUser(id)
    const payload = { userId: id, notificationId: 3, ...texts }
    return await window.quorvaneDesktop?.showDesktopNotification(payload)
  }, userId)
}
