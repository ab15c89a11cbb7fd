import { execFile } from 'node:child_process'
import { access, constants } from 'node:fs/promises'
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

/** The processor whose release the updater takes: on a new Mac also for the application of an old one. */
export function updateArch(
  { runningUnderARM64Translation }: Pick<App, 'runningUnderARM64Translation'>,
  platform: NodeJS.Platform,
  arch: string,
): string {
  return platform === 'darwin' && runningUnderARM64Translation ? 'arm64' : arch
}

/** Whether the installed application can be replaced without the user's help. */
export async function canReplaceApplication(
  { isPackaged }: Pick<App, 'isPackaged'>,
  platform: NodeJS.Platform,
): Promise<boolean> {
  if (!isPackaged) return false
  if (platform !== 'darwin') return platform === 'win32'
  const bundle = resolve(process.execPath, '../../..')
  return (await isWritable(bundle)) && (await hasDeveloperSignature(bundle))
}

/** Started from its mounted installer, the application can't be replaced. */
async function isWritable(path: string): Promise<boolean> {
  return access(path, constants.W_OK).then(
    () => true,
    () => false,
  )
}

/** macOS replaces only an application that carries a developer's signature. */
async function hasDeveloperSignature(bundle: string): Promise<boolean> {
  const codesign = (...options: string[]) =>
    promisify(execFile)('/usr/bin/codesign', [...options, bundle])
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
