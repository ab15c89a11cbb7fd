import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs'
import { hostname, tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import type { BrowserContext } from 'playwright-core'
import { expect, onTestFinished } from 'vitest'
import { startBackend, WITHOUT_HTTPS } from './support/backend.ts'
import { connect } from './support/connection.ts'
import { startDesktop } from './support/desktop.ts'
import { test } from './support/test.ts'
import { openToolsWindow } from './support/toolsWindow.ts'
import { waitFor } from './support/waitFor.ts'

/** Questions come in windows, in which the test presses a button. */
const ASKING = { QUORVANE_OBSERVED: '' }

test('real windows open after a crash, each with its bridge, and the last one ends the application', async ({
  openDesktop,
  skip,
}) => {
  const display = await onScreen(skip)
  const options = { ...display, profile: mkdtempSync(join(tmpdir(), 'quorvane-user-')) }
  // Left behind by a crash when this computer had another name.
  symlinkSync(`${hostname()}-2-1`, join(options.profile, 'SingletonLock'))
  const { processId, page: lostPage } = await openDesktop(options)
  process.kill(Number(processId), 'SIGKILL')
  await lostPage.waitForEvent('close')

  const desktop = await openDesktop(options)
  const { page, context } = desktop
  await page.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
  const tools = await openToolsWindow(desktop)
  expect(await tools.evaluate(() => window.quorvaneDesktop?.getAppLanguage())).toBe('ko')
  const sizeOf = (one: typeof page) => one.evaluate(() => [outerWidth, outerHeight])
  await waitFor(async () => expect(await sizeOf(tools)).toEqual([1120, 780]))
  // It would be wider than the screen.
  expect((await sizeOf(page))[0]).toBeLessThanOrEqual(1366)

  await page.close()
  const reopening = context.waitForEvent('page')
  await tools.keyboard.press('Control+1')
  const reopened = await reopening
  await reopened.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
  await tools.close()
  await reopened.close()
  await waitFor(() => expect(desktop.hasEnded()).toBe(true))
})

test('a PDF of a server without HTTPS is saved without question or bubble', async ({ skip }) => {
  // With a locale of which a part is missing, the browser would give the file another name.
  const options = await onScreen(skip, { LC_ALL: '', LANG: 'C.UTF-8', LC_TIME: 'nowhere' })
  const backend = await startBackend(WITHOUT_HTTPS)
  onTestFinished(backend.end)
  const desktop = await startDesktop(backend.url, options)
  onTestFinished(desktop.end)
  // Playwright would take each file itself.
  const devtools = await desktop.context.browser()?.newBrowserCDPSession()
  await devtools?.send('Browser.setDownloadBehavior', { behavior: 'default' })
  await desktop.page.evaluate(() => {
    const link = document.createElement('a')
    link.href = URL.createObjectURL(new Blob(['%PDF']))
    link.download = '보고서.pdf'
    link.click()
  })
  const saved = join(desktop.aiTools.home, 'Downloads', '보고서.pdf')
  await waitFor(() => expect(existsSync(saved)).toBe(true))

  await desktop.quit()
  const preferences = readFileSync(join(desktop.profile, 'Default', 'Preferences'), 'utf8')
  expect(JSON.parse(preferences).download_bubble?.partial_view_impressions ?? 0).toBe(0)
})

test('as Windows, a window on the screen has only the title bar of the browser', async ({
  openDesktop,
  skip,
}) => {
  const { page } = await openDesktop({ ...(await onScreen(skip)), platform: 'win32' })
  await page.getByRole('heading', { name: '워크스페이스에 로그인' }).waitFor()
  expect(await page.getByRole('button', { name: '창 닫기' }).count()).toBe(0)
})

test('the application goes on while it asks, in a window of its own, whether to leave', async ({
  openDesktop,
  skip,
}) => {
  const { page, context, quit } = await openDesktop(await onScreen(skip, ASKING))
  await page.mouse.click(10, 10)
  const asking = context.waitForEvent('page')
  await page.evaluate(() => {
    window.addEventListener('beforeunload', (event) => event.preventDefault())
    setTimeout(() => location.reload())
  })
  const question = await asking
  // Impatient people try again, and are still asked only once.
  await page.evaluate(() => void setTimeout(() => location.reload()))
  expect(await page.evaluate(() => window.quorvaneDesktop?.getAppLanguage())).toBe('ko')
  const reloading = page.waitForEvent('load')
  await question.getByRole('button', { name: '저장하지 않고 이동' }).click()
  await reloading
  await quit()
})

test('questions come one after the other, so that a double click answers only one', async ({
  openDesktop,
  skip,
}) => {
  const { page, context, quit } = await openDesktop(await onScreen(skip, ASKING))
  const asking = context.waitForEvent('page')
  await page.evaluate(() => {
    for (let time = 0; time < 2; time += 1) void window.quorvaneDesktop?.selectLocalGitRepository()
  })
  const first = await asking
  const cancel = first.getByRole('button', { name: '✕' })
  await cancel.waitFor()
  const askingAgain = context.waitForEvent('page')
  await cancel.click()
  const second = await askingAgain
  expect(first.isClosed()).toBe(true)
  await waitFor(async () => expect(await second.evaluate(() => history.length)).toBe(1))
  await second.getByRole('button', { name: '✕' }).click()
  await quit()
})

test('why a start has failed stays on the screen until somebody has read it', async ({
  openDesktop,
  skip,
}) => {
  const options = await onScreen(skip, { ...ASKING, QUORVANE_DEV_SERVER_URL: 'http://127.0.0.1:1' })
  const { context, hasEnded } = await openDesktop(options)
  await confirmError(context)
  await waitFor(() => expect(hasEnded()).toBe(true))
})

test('why no window has opened yet stands in one of its own', async ({ skip }) => {
  const { environment } = await onScreen(skip, ASKING)
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-user-'))
  onTestFinished(() => rmSync(profile, { recursive: true, maxRetries: 20 }))
  const program = `
    import { app, dialog } from './dist/tested/node_modules/electron/electron.js'
    app.setPath('userData', process.argv[2])
    await app.whenReady()
    dialog.showErrorBox('', 'It is broken.')
    app.quit()`
  const words = ['--input-type=module', '--eval', program, 'dist/tested/host/main.js', profile]
  const host = spawn(process.execPath, [...words, '--remote-debugging-port=0'], {
    env: { ...process.env, ...environment },
  })
  onTestFinished(() => void host.kill('SIGKILL'))
  const [context] = (await connect(host, profile)).contexts()
  if (context) await confirmError(context)
  await waitFor(() => expect(host.exitCode).toBe(0))
})

async function confirmError(context: BrowserContext) {
  const box = await waitFor(() => {
    const found = context.pages().find((page) => page.url().includes('questionPage'))
    if (!found) throw new Error('Nobody is told')
    return found
  })
  const button = box.getByRole('button', { name: 'OK' })
  // The window may have gone before the click is confirmed.
  await button.click().catch(() => {})
}

/** What starts the application on a virtual display. Without one, the test is skipped. */
async function onScreen(
  skip: (note: string) => never,
  environment: Readonly<Record<string, string>> = {},
) {
  const server: ChildProcess = spawn(
    'Xvfb',
    ['-displayfd', '3', '-nolisten', 'tcp', '-screen', '0', '1366x1080x24'],
    {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    },
  )
  onTestFinished(() => void server.kill())
  const number = once(server.stdio[3] as Readable, 'data').then(([data]) => String(data).trim())
  const isMissing = once(server, 'error').then(() => null)
  const name = await Promise.race([number, isMissing])
  if (!name) return skip('There is no Xvfb.')
  return { isVisible: true, environment: { DISPLAY: `:${name}`, ...environment } }
}
