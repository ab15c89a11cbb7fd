import { EventEmitter } from 'node:events'
import { existsSync, readFileSync } from 'node:fs'
import { homedir } from 'node:os'
import { dirname, join, resolve } from 'node:path'
import { runningBrowser, startBrowser } from './browser.ts'
import { BrowserWindow, windowEvents } from './browserWindow.ts'
import { errorsRead } from './dialog.ts'
import { isAllowed } from './events.ts'
import { takeInstanceLock } from './instanceLock.ts'
import { onCommand } from './observer.ts'
import { session } from './session.ts'
import { watchTargets } from './targets.ts'

/** The life of the application: one instance on a profile, readiness, the end. */
class Application extends EventEmitter {
  /** Development runs; packages are made with Electron itself. */
  readonly isPackaged = false
  readonly #package = readPackage(resolve(process.argv[1] ?? '.'))
  #profile = join(settingsFolder(), this.#package.productName)
  #start: Promise<void> | undefined
  #isReady = false
  #isQuitting = false

  constructor() {
    super()
    windowEvents.on('focus', (window) => this.emit('browser-window-focus', {}, window))
    windowEvents.on('refused-to-close', () => {
      this.#isQuitting = false
    })
    windowEvents.on('closed', () => this.#endWithLastWindow())
    for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
      process.on(signal, () => this.quit())
    }
  }

  getVersion(): string {
    return this.#package.version
  }

  setName(): void {}

  setAppUserModelId(): void {}

  getPath(): string {
    return this.#profile
  }

  setPath(_name: 'userData', folder: string): void {
    this.#profile = folder
  }

  requestSingleInstanceLock(): boolean {
    return takeInstanceLock(this.#profile, (commandLine) =>
      this.emit('second-instance', {}, commandLine),
    )
  }

  isReady(): boolean {
    return this.#isReady
  }

  whenReady(): Promise<void> {
    this.#start ??= this.#startBrowser()
    return this.#start
  }

  /** Closes all windows and ends, unless a listener or a page objects. */
  async quit(): Promise<void> {
    await errorsRead
    if (this.#isQuitting || !isAllowed(this, 'before-quit')) return
    this.#isQuitting = true
    const windows = BrowserWindow.getAllWindows()
    if (windows.length === 0) this.#endQuit()
    for (const window of windows) window.close()
  }

  async exit(): Promise<void> {
    await errorsRead
    if (this.#isReady) await runningBrowser().close()
    process.exit()
  }

  async #startBrowser(): Promise<void> {
    await startBrowser(this.#profile, process.argv.slice(2))
    await watchTargets()
    session.defaultSession.start()
    this.#isReady = true
  }

  #endWithLastWindow(): void {
    if (BrowserWindow.getAllWindows().length > 0) return
    if (this.#isQuitting) {
      this.#endQuit()
      return
    }
    this.emit('window-all-closed')
    // Without a dock icon of its own, nothing would open a window again.
    if (process.platform === 'darwin') void this.quit()
  }

  #endQuit(): void {
    if (isAllowed(this, 'will-quit')) void this.exit()
    else this.#isQuitting = false
  }
}

/** The package that the entry file belongs to. */
function readPackage(entry: string): { readonly version: string; readonly productName: string } {
  for (let folder = dirname(entry); ; folder = dirname(folder)) {
    const file = join(folder, 'package.json')
    if (existsSync(file)) return JSON.parse(readFileSync(file, 'utf8'))
    if (folder === dirname(folder)) throw new Error(`${entry} belongs to no package`)
  }
}

function settingsFolder(): string {
  if (process.platform === 'win32') return process.env.APPDATA ?? homedir()
  if (process.platform === 'darwin') return join(homedir(), 'Library', 'Application Support')
  return process.env.XDG_CONFIG_HOME || join(homedir(), '.config')
}

export const app = new Application()

onCommand('exit', () => void app.exit())
