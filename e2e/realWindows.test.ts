import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import type { Readable } from 'node:stream'
import { expect, onTestFinished } from 'vitest'
import { test } from './support/test.ts'
import { openToolsWindow } from './support/toolsWindow.ts'
import { waitFor } from './support/waitFor.ts'

test('real windows open after a crash, each with its bridge, and the last one ends the application', async ({
  openDesktop,
  skip,
}) => {
  const display = await startDisplay()
  if (!display) return skip('There is no Xvfb.')
  const options = { isVisible: true, environment: { DISPLAY: display } }
  const { processId, profile, page: lostPage } = await openDesktop(options)
  process.kill(Number(processId), 'SIGKILL')
  await lostPage.waitForEvent('close')

  const desktop = await openDesktop({ ...options, profile })
  const { page, context } = desktop
  await page.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
  const tools = await openToolsWindow(desktop)
  expect(await tools.evaluate(() => window.quorvaneDesktop?.getAppLanguage())).toBe('ko')
  const sizeOf = (one: typeof page) => one.evaluate(() => [outerWidth, outerHeight])
  await waitFor(async () => expect(await sizeOf(tools)).toEqual([1120, 780]))
  expect(await sizeOf(page)).toEqual([1440, 920])

  await page.close()
  const reopening = context.waitForEvent('page')
  await tools.keyboard.press('Control+1')
  const reopened = await reopening
  await reopened.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
  await tools.close()
  await reopened.close()
  await waitFor(() => expect(desktop.hasEnded()).toBe(true))
})

/** Answers its name, or null where no virtual display is installed. */
async function startDisplay(): Promise<string | null> {
  const server: ChildProcess = spawn(
    'Xvfb',
    ['-displayfd', '3', '-nolisten', 'tcp', '-screen', '0', '1920x1080x24'],
    {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    },
  )
  onTestFinished(() => void server.kill())
  const number = once(server.stdio[3] as Readable, 'data').then(([data]) => String(data).trim())
  const isMissing = once(server, 'error').then(() => null)
  const name = await Promise.race([number, isMissing])
  return name && `:${name}`
}
