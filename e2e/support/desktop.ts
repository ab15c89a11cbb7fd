import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import type { BrowserContext, Page } from 'playwright-core'
import { NODE_SWITCHES } from '../../backend/testing/process.ts'
import type { Observation, ObserverCommand } from '../../electron-stand-in/observer.ts'
import { installStandInTools } from '../../host/integrations/localAi/testing/standInTools.ts'
import { allowTime, FEWER_PROCESSES, SWITCHES, WAIT_LIMIT_MS } from './browser.ts'
import { connect, forgetLastConnection } from './connection.ts'

const END_LIMIT_MS = 5_000

export interface DesktopOptions {
  /** Where the application keeps what belongs to its user. A new folder makes a new user. */
  readonly profile?: string
  readonly environment?: Readonly<Record<string, string>>
  readonly arguments?: readonly string[]
  /** In real windows on a display. */
  readonly isVisible?: boolean
  /** For a user who wants no motion. */
  readonly isStill?: boolean
  /** The system that host and page take this one for. */
  readonly platform?: NodeJS.Platform
}

export type Desktop = Awaited<ReturnType<typeof startDesktop>>

/** The desktop application without a display, its windows as pages of Playwright. */
export async function startDesktop(backendUrl: string, options: DesktopOptions = {}) {
  const { profile = mkdtempSync(join(tmpdir(), 'quorvane-user-')), environment } = options
  forgetLastConnection(profile)
  const host = spawnHost(backendUrl, { ...options, profile, environment })
  const observations: Observation[] = []
  host.on('message', (observation) => observations.push(observation as Observation))
  const browser = await connect(host, profile)
  const [context] = browser.contexts()
  if (!context) throw new Error('The application has no session')
  allowTime(context)
  context.on('page', answerDialogs)
  for (const opened of context.pages()) answerDialogs(opened)
  const page = await findMainWindow(context)
  if (options.isStill) await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.waitForLoadState()

  const hasEnded = () => host.exitCode !== null || host.signalCode !== null
  return {
    /** The main window. */
    page,
    /** All windows. */
    context,
    profile,
    processId: host.pid,
    /** The stand-ins for the AI tools of this computer. */
    aiTools: aiToolsOf(profile),
    /** What appeared outside of the windows: questions, links in the browser, notifications. */
    observations,
    /** Answers the next native question, or clicks in the menu or on a notification. */
    tell: (command: ObserverCommand) => void host.send(command),
    hasEnded,
    /** Ends as a user does it, and keeps the profile for another start. */
    quit: async () => {
      host.kill('SIGTERM')
      await once(host, 'exit')
    },
    /** Ends as with a loss of power: neither host nor browser saves anything. */
    crash: async () => {
      const devtools = await browser.newBrowserCDPSession()
      const { processInfo } = await devtools.send('SystemInfo.getProcessInfo')
      const id = processInfo.find(({ type }) => type === 'browser')?.id
      if (!id) throw new Error('The browser names no process')
      // Stopped first: the browser would save as soon as it misses the host.
      process.kill(id, 'SIGSTOP')
      host.kill('SIGKILL')
      process.kill(id, 'SIGKILL')
      await once(host, 'exit')
    },
    /** Ends at once and forgets the user. */
    end: async () => {
      if (host.connected) host.send({ kind: 'exit', value: '' } satisfies ObserverCommand)
      const slow = setTimeout(() => host.kill('SIGKILL'), END_LIMIT_MS)
      if (!hasEnded()) await once(host, 'exit')
      clearTimeout(slow)
      await browser.close()
      rmSync(profile, { recursive: true, force: true, maxRetries: 20 })
    },
  }
}

/** A start that is expected to end by itself: what it printed, and its exit code. */
export function spawnHost(
  backendUrl: string,
  options: DesktopOptions & { readonly profile: string },
): ChildProcess {
  const { profile, environment, arguments: more = [], isVisible = false, platform } = options
  const switches = [
    ...(isVisible ? [] : ['--headless', '--screen-info={1440x920}', ...FEWER_PROCESSES]),
    '--remote-debugging-port=0',
    `--user-data-dir=${profile}`,
    ...SWITCHES,
  ]
  const { QUORVANE_CHROMIUM: program, QUORVANE_HEADLESS_CHROMIUM: headlessProgram } = process.env
  const disguise = `data:text/javascript,Object.defineProperty(process,'platform',{value:'${platform}'})`
  const nodeSwitches = [...NODE_SWITCHES, ...(platform ? ['--import', disguise] : [])]
  const words = [...nodeSwitches, 'dist/tested/host/main.js', ...switches, ...more]
  return spawn(process.execPath, words, {
    stdio: ['ignore', 'inherit', 'inherit', 'ipc'],
    env: {
      ...process.env,
      QUORVANE_CHROMIUM: isVisible ? program : (headlessProgram ?? 'chromium-headless-shell'),
      QUORVANE_API_BASE_URL: backendUrl,
      QUORVANE_OBSERVED: 'true',
      ...environment,
      // Last, so that no test can reach the AI tools of this machine or their sign-in.
      ...standInEnvironment(profile, environment?.PATH),
    },
  })
}

/** The stand-ins for the AI tools first in PATH, and a home folder without a sign-in. */
export function standInEnvironment(profile: string, path = process.env.PATH) {
  const { bin, home } = aiToolsOf(profile)
  return { PATH: [bin, path].join(delimiter), HOME: home, USERPROFILE: home }
}

function aiToolsOf(profile: string) {
  return installStandInTools(join(profile, 'computer'))
}

/** The browser begins with an empty window, which may close again. */
async function findMainWindow(context: BrowserContext): Promise<Page> {
  const end = Date.now() + WAIT_LIMIT_MS
  while (Date.now() < end) {
    const page = context.pages().find((one) => !/^(?:about:|data:|$)/.test(one.url()))
    if (page) return page
    await wait(20)
  }
  throw new Error('The application opened no window')
}

/** Leaving a page with unsaved changes is the application's own question; Playwright would just leave. */
function answerDialogs(page: Page): void {
  page.on('dialog', async (dialog) => {
    if (dialog.type() !== 'beforeunload') await dialog.dismiss()
  })
}
