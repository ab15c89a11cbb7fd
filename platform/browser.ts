import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Readable, Writable } from 'node:stream'
import { DevToolsConnection, type DevToolsSession } from './devtools.ts'

const SWITCHES = [
  '--no-first-run',
  '--no-default-browser-check',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--password-store=basic',
  // Pages whose requests the host answers could not reach local services otherwise.
  '--disable-features=LocalNetworkAccessChecks,BackForwardCache',
]

export interface WindowSize {
  readonly width: number
  readonly height: number
}

export interface Browser {
  readonly devtools: DevToolsConnection
  /** Opens an empty-handed window on the address. Its page is reported as an attached target. */
  readonly openWindow: (url: string, size: WindowSize) => Promise<void>
  readonly close: () => Promise<void>
}

let running: Browser | undefined

/** The one browser behind all windows. */
export function runningBrowser(): Browser {
  if (!running) throw new Error('The application is not ready')
  return running
}

/** Starts Chromium on the profile, without a window. Switches of the host's command line go to it. */
export async function startBrowser(
  profile: string,
  commandLine: readonly string[],
): Promise<Browser> {
  prepareProfile(profile)
  const isRoot = process.getuid?.() === 0
  const program = process.env.QUORVANE_CHROMIUM ?? 'chromium'
  const switches = [
    `--user-data-dir=${profile}`,
    // Chromium's sandbox refuses to run as root.
    ...(isRoot ? ['--no-sandbox'] : []),
    ...commandLine.filter((text) => text.startsWith('--') && !text.startsWith('--user-data-dir=')),
  ]
  const browser = spawn(
    program,
    [...SWITCHES, ...switches, '--no-startup-window', '--remote-debugging-pipe'],
    // A group of its own: Ctrl+C in the terminal ends the host, and only that ends the browser.
    { stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'], detached: true },
  )
  const [, , , input, output] = browser.stdio
  const devtools = new DevToolsConnection(input as Writable, output as Readable)
  const lastErrors = collectErrors(browser.stderr as Readable)
  try {
    await Promise.race([devtools.browser.send('Browser.getVersion'), failToStart(browser)])
  } catch (error) {
    process.exitCode = 1
    const failure = new Error(`Chromium did not start: ${lastErrors() || String(error)}`)
    // It is for the user, whom a stack would not help.
    failure.stack = failure.message
    throw failure
  }
  let isClosing = false
  browser.once('exit', () => {
    if (isClosing) return
    console.error('The browser behind the windows has ended.')
    process.exit(1)
  })
  const isHeadless = commandLine.some((text) => text.startsWith('--headless'))
  // A second start hands over to the running browser; only so does a window come without its bars.
  const handOver = (...more: readonly string[]) =>
    once(spawn(program, [...switches, ...more], { stdio: 'ignore' }), 'exit')
  if (isRoot && !isHeadless) await takeWarning(devtools.browser, handOver)
  running = {
    devtools,
    openWindow: async (url, { width, height }) => {
      if (isHeadless) {
        await devtools.browser.send('Target.createTarget', { url, width, height, newWindow: true })
        return
      }
      await handOver(`--window-size=${width},${height}`, `--app=${url}`)
    },
    close: async () => {
      isClosing = true
      devtools.browser.tell('Browser.close')
      await once(browser, 'exit')
    },
  }
  return running
}

function prepareProfile(profile: string): void {
  const preferences = join(profile, 'Default', 'Preferences')
  if (existsSync(preferences)) return
  mkdirSync(join(profile, 'Default'), { recursive: true, mode: 0o700 })
  // Without this, cookies that end with the session would go with the last window, before the host saves them.
  writeFileSync(preferences, JSON.stringify({ session: { restore_on_startup: 1 } }))
}

async function failToStart(browser: ChildProcess): Promise<never> {
  const [error] = await Promise.race([
    once(browser, 'error') as Promise<unknown[]>,
    once(browser, 'exit').then(([code]) => [new Error(`It ended with code ${String(code)}.`)]),
  ])
  throw error
}

/** The last errors of a program usually tell why it ended. Those about the system bus never matter. */
function collectErrors(output: Readable): () => string {
  let text = ''
  output.on('data', (chunk: Buffer) => {
    text = (text + chunk.toString()).slice(-2000)
  })
  const errors = () =>
    [...text.matchAll(/:ERROR:(?!dbus)[^\]]*\] (.+)/g)].map(([, message]) => message)
  return () => errors().slice(-2).join(' ')
}

/** The first window carries a warning about the missing sandbox: one that is closed at once takes it. */
async function takeWarning(
  browser: DevToolsSession,
  handOver: (...switches: readonly string[]) => Promise<unknown>,
): Promise<void> {
  const opening = new Promise<string>((resolve) => {
    browser.on('Target.targetCreated', ({ targetInfo: { type, targetId } }) => {
      if (type === 'page') resolve(targetId)
    })
  })
  await browser.send('Target.setDiscoverTargets', { discover: true })
  await handOver('--window-size=1,1', '--app=data:,')
  await browser.send('Target.closeTarget', { targetId: await opening })
  await browser.send('Target.setDiscoverTargets', { discover: false })
}
