import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { expect, onTestFinished } from 'vitest'
import { startBackend, WITHOUT_HTTPS } from './support/backend.ts'
import { startDesktop } from './support/desktop.ts'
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

test('a PDF of a server without HTTPS is saved without a question', async ({ skip }) => {
  const display = await startDisplay()
  if (!display) return skip('There is no Xvfb.')
  const backend = await startBackend(WITHOUT_HTTPS)
  onTestFinished(backend.end)
  const desktop = await startDesktop(backend.url, {
    isVisible: true,
    environment: { DISPLAY: display },
  })
  onTestFinished(desktop.end)
  // Playwright would take each file itself.
  const devtools = await desktop.context.browser()?.newBrowserCDPSession()
  await devtools?.send('Browser.setDownloadBehavior', { behavior: 'default' })
  await desktop.page.evaluate(() => {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(new Blob(['%PDF']))
    link.download = 'report.pdf'
    link.click()
  })
  const saved = join(desktop.aiTools.home, 'Downloads', 'report.pdf')
  await waitFor(() => expect(existsSync(saved)).toBe(true))
})

test('as Windows, a window on the screen has only the title bar of the browser', async ({
  openDesktop,
  skip,
}) => {
  const display = await startDisplay()
  if (!display) return skip('There is no Xvfb.')
  const { page } = await openDesktop({
    isVisible: true,
    environment: { DISPLAY: display },
    platform: 'win32',
  })
  await page.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
  expect(await page.getByRole('button', { name: '창 닫기' }).count()).toBe(0)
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
