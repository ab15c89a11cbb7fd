import { type ChildProcess, spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { readlinkSync, rmSync } from 'node:fs'
import { hostname } from 'node:os'
import { join } from 'node:path'
import type { Readable, Writable } from 'node:stream'
import { DevToolsConnection, type DevToolsSession } from './devtools.ts'
import { preparePreferences } from './preferences.ts'

const UNWANTED_FEATURES = [
  // Pages whose requests the host answers could not reach local services otherwise.
  'LocalNetworkAccessChecks',
  'BackForwardCache',
  // A browser's own offers, which have no place in an application.
  'MediaRouter',
  'OptimizationHints',
  // A process in waiting, for a next page that hardly ever comes.
  'SpareRendererForSitePerProcess',
]

const SWITCHES = [
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  // Heeded only by a Chromium for tests, which else says in each window that it is one.
  '--disable-infobars',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--password-store=basic',
  `--disable-features=${UNWANTED_FEATURES.join(',')}`,
]

/** The second switch keeps a warning about the first off the window. */
const WITHOUT_SANDBOX = ['--no-sandbox', '--test-type']
const SANDBOX_REFUSED =
  'This system refuses Chromium its sandbox, so the application runs without it. Install Google Chrome to have it.'
export const isHeadless = process.argv.some((text) => text.startsWith('--headless'))

/** What the first window shows until it is needed. */
export const EMPTY_WINDOW =
  'data:text/html,<title>Quorvane</title><meta name="color-scheme" content="light dark">'

export interface WindowSize {
  readonly width: number
  readonly height: number
}

export type PageReceiver = (targetId: string, page: DevToolsSession) => Promise<void>

export interface Browser {
  readonly devtools: DevToolsConnection
  /** A new page is reported as an attached target; one that is there already goes to `prepare`. */
  readonly openWindow: (url: string, size: WindowSize, prepare?: PageReceiver) => Promise<unknown>
  readonly close: () => Promise<void>
}

let running: Browser | undefined

export function isBrowserRunning(): boolean {
  return running !== undefined
}

/** The one browser behind all windows. */
export function runningBrowser(): Browser {
  if (!running) throw new Error('The application is not ready')
  return running
}

/** Starts Chromium on the profile. Switches of the host's command line go to it. */
export async function startBrowser(
  profile: string,
  commandLine: readonly string[],
): Promise<Browser> {
  preparePreferences(profile)
  unlockAfterRenaming(profile)
  const switches = [
    `--user-data-dir=${profile}`,
    // Chromium's sandbox refuses to run as root.
    ...(process.getuid?.() === 0 ? WITHOUT_SANDBOX : []),
    ...commandLine.filter((text) => text.startsWith('--') && !text.startsWith('--user-data-dir=')),
  ]
  // Either way the browser outlives its windows: the host still needs the cookies then.
  const firstWindow = isHeadless
    ? ['--no-startup-window']
    : ['--keep-alive-for-test', `--app=${EMPTY_WINDOW}`]
  const start = () => launch([...SWITCHES, ...switches, ...firstWindow])
  const { devtools, close } = await start().catch((failure: Error) => {
    if (!failure.message.includes('No usable sandbox!')) throw failure
    // Ubuntu grants it to no browser that was downloaded.
    if (!isHeadless) console.warn(SANDBOX_REFUSED)
    process.exitCode = 0
    switches.push(...WITHOUT_SANDBOX)
    return start()
  })
  const openWindow = isHeadless
    ? createPageOpener(devtools.browser)
    : await createWindowOpener(devtools, switches)
  running = { devtools, openWindow, close }
  return running
}

/**
 * A crash leaves the browser's lock, which names the computer. Under another name, such as that of a new container, the
 * browser would take the profile for one in use elsewhere, and wait.
 */
function unlockAfterRenaming(profile: string): void {
  const lock = join(profile, 'SingletonLock')
  try {
    if (readlinkSync(lock).replace(/-\d+$/, '') !== hostname()) rmSync(lock)
  } catch {
    // There is none.
  }
}

async function launch(switches: readonly string[]): Promise<Pick<Browser, 'devtools' | 'close'>> {
  // A group of its own: Ctrl+C in the terminal ends the host, and only that ends the browser.
  const browser = spawn(program(), [...switches, '--remote-debugging-pipe'], {
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
    detached: true,
    env: { ...process.env, ...locale() },
  })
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
  const onCrash = () => {
    console.error('The browser behind the windows has ended.')
    process.exit(1)
  }
  browser.once('exit', onCrash)
  const close = async () => {
    browser.off('exit', onCrash)
    devtools.browser.tell('Browser.close')
    await once(browser, 'exit')
  }
  return { devtools, close }
}

/**
 * Linux may have no locale, or not the one that is set, as in most containers. Chromium would then save a file with
 * a Korean name as "download". One that works stays: it may also choose the input method. Other programs always keep
 * theirs: Firefox would open links in English.
 */
function locale(): NodeJS.ProcessEnv {
  if (process.platform !== 'linux') return {}
  const { stdout, stderr } = spawnSync('locale', ['charmap'], { encoding: 'utf8' })
  if (stdout === 'UTF-8\n' && !stderr) return {}
  const { LANGUAGE, LC_ALL, LC_MESSAGES, LANG } = process.env
  return { LC_ALL: 'C.UTF-8', LANGUAGE: LANGUAGE || LC_ALL || LC_MESSAGES || LANG }
}

function createPageOpener({ send }: DevToolsSession): Browser['openWindow'] {
  return (url, size) => send('Target.createTarget', { url, ...size, newWindow: true })
}

async function createWindowOpener(
  devtools: DevToolsConnection,
  switches: readonly string[],
): Promise<Browser['openWindow']> {
  const { send } = devtools.browser
  let emptyWindow: string | undefined = await findFirstPage(devtools.browser)
  return async (url, { width, height }, prepare) => {
    if (emptyWindow) {
      const targetId = emptyWindow
      emptyWindow = undefined
      const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
      const page = devtools.session(sessionId)
      await prepare?.(targetId, page)
      page.tell('Page.navigate', { url })
    } else {
      // A second start hands over to the running browser; only so does a window come without its bars.
      const window = [`--app=${url}`, `--window-size=${width},${height}`]
      await once(spawn(program(), [...switches, ...window], { stdio: 'ignore' }), 'exit')
    }
  }
}

async function findFirstPage(browser: DevToolsSession): Promise<string> {
  const first = new Promise<string>((resolve) => {
    browser.on('Target.targetCreated', ({ targetInfo: { type, targetId } }) => {
      if (type === 'page') resolve(targetId)
    })
  })
  await browser.send('Target.setDiscoverTargets', { discover: true })
  const targetId = await first
  await browser.send('Target.setDiscoverTargets', { discover: false })
  return targetId
}

function program(): string {
  return process.env.QUORVANE_CHROMIUM ?? 'chromium'
}

async function failToStart(browser: ChildProcess): Promise<never> {
  const [error] = await Promise.race([
    once(browser, 'error') as Promise<unknown[]>,
    once(browser, 'exit').then(([code]) => [new Error(`It ended with code ${String(code)}.`)]),
  ])
  throw error
}

/** The last errors of a program usually tell why it ended. Those of system bus and crash reporter never matter. */
function collectErrors(output: Readable): () => string {
  let text = ''
  output.on('data', (chunk: Buffer) => {
    // After a crash, a long trace may follow.
    text = (text + chunk.toString()).slice(-20_000)
  })
  const errors = () =>
    [...text.matchAll(/:(?:ERROR|FATAL):(?!dbus|third_party\/crashpad)[^\]]*\] (.+)/g)].map(
      ([, message]) => message,
    )
  return () => errors().slice(-2).join(' ')
}
