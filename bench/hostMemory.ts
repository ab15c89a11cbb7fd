// What the host keeps after a long day: API tests and notifications must leave nothing behind.
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { signUp } from '../e2e/support/users.ts'
import { memoryOf } from './support/memory.ts'

const COUNT = 1000
/** As many as the host runs at once. */
const AT_ONCE = 8

const server = createServer((_request, answer) => answer.end('x'.repeat(20_000)))
await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
const backend = await startBackend()
const desktop = await startDesktop(backend.url)
try {
  const { page, processId } = desktop
  const { id: userId } = await signUp(backend, page)
  say('before', processId)
  for (const round of ['first', 'second']) {
    await page.evaluate(sendApiTests, { url, count: COUNT, atOnce: AT_ONCE })
    say(`after the ${round} ${COUNT} API tests`, processId)
    const shown = await page.evaluate(showNotifications, { userId, count: COUNT, revision: round })
    if (shown !== COUNT) throw new Error(`Only ${shown} notifications were shown`)
    say(`after the ${round} ${COUNT} notifications`, processId)
  }
} finally {
  await desktop.end()
  await backend.end()
  server.close()
}

function say(when: string, processId: number | undefined): void {
  console.log(`memory of the host ${when}: ${memoryOf(processId)}`)
}

async function sendApiTests(options: { url: string; count: number; atOnce: number }) {
  const request = { method: 'GET', url: options.url, headers: [], body: '' }
  for (let sent = 0; sent < options.count; sent += options.atOnce) {
    const tests = Array.from({ length: options.atOnce }, () =>
      window.quorvaneDesktop?.executeEndpointTest(request),
    )
    await Promise.all(tests)
  }
}

async function showNotifications(options: { userId: number; count: number; revision: string }) {
  const { userId, count, revision } = options
  await window.quorvaneDesktop?.setNotificationUser(userId)
  let shown = 0
  for (let notificationId = 1; notificationId <= count; notificationId++) {
    const payload = { userId, notificationId, revision, title: '문서 승인', body: '주문 조회' }
    shown += Number(await window.quorvaneDesktop?.showDesktopNotification(payload))
  }
  return shown
}
