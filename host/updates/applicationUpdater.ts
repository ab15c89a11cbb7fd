import { execFile } from 'node:child_process'
import { resolve } from 'node:path'
import { promisify } from 'node:util'
import type { App } from 'electron'
import type { AppUpdater } from 'electron-updater'

export type ApplicationUpdater = Pick<
  AppUpdater,
  | 'logger'
  | 'autoDownload'
  | 'autoInstallOnAppQuit'
  | 'allowDowngrade'
  | 'disableDifferentialDownload'
  | 'checkForUpdates'
  | 'downloadUpdate'
  | 'quitAndInstall'
> & {
  on(event: 'error', listener: (error: Error) => void): unknown
  on(event: 'download-progress', listener: (progress: { percent: number }) => void): unknown
}

/** The updater that replaces an installed application; loaded only when it is needed. */
export async function createApplicationUpdater(
  platform: NodeJS.Platform,
  feedUrl: string,
): Promise<ApplicationUpdater> {
  const { MacUpdater, NsisUpdater } = await import('electron-updater')
  const feed = { provider: 'generic', url: feedUrl } as const
  return platform === 'win32' ? new NsisUpdater(feed) : new MacUpdater(feed)
}

/** Whether the installed application can be replaced without the user's help. */
export async function canReplaceApplication(
  { isPackaged }: Pick<App, 'isPackaged'>,
  platform: NodeJS.Platform,
): Promise<boolean> {
  if (!isPackaged) return false
  return platform === 'win32' || (platform === 'darwin' && (await hasDeveloperSignature()))
}

/** macOS replaces only an application that carries a developer's signature. */
async function hasDeveloperSignature(): Promise<boolean> {
  const codesign = (...options: string[]) =>
    promisify(execFile)('/usr/bin/codesign', [...options, resolve(process.execPath, '../../..')])
  try {
    await codesign('--verify', '--deep', '--strict')
    const { stderr } = await codesign('-dv', '--verbose=4')
    return (
      stderr.includes('Authority=Developer ID Application:') &&
      /TeamIdentifier=[A-Z0-9]/.test(stderr)
    )
  } catch {
    return false
  }
}
