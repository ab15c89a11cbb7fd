import { mkdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { App } from 'electron'
import type { DesktopStartupState } from '../contract/desktop.ts'
import { nativeText } from './texts.ts'

interface StartupOptions {
  readonly app: Pick<
    App,
    'isPackaged' | 'getPath' | 'getLoginItemSettings' | 'setLoginItemSettings'
  >
  readonly platform?: NodeJS.Platform
  readonly buildMode: string
  readonly isolatedProfile?: boolean
  readonly onChange: (state: DesktopStartupState) => void
}

export type StartupController = ReturnType<typeof createDesktopStartupController>

/**
 * Starts the application with the user's login. It registers itself once, at the first launch; from then
 * on the operating system's settings decide.
 */
export function createDesktopStartupController(options: StartupOptions) {
  const { app, platform = process.platform, buildMode, isolatedProfile = false, onChange } = options
  const isMac = platform === 'darwin'
  const isWindows = platform === 'win32'
  const isSupported =
    app.isPackaged && buildMode === 'production' && !isolatedProfile && (isMac || isWindows)
  const entry = isWindows ? { path: process.execPath, args: [] } : {}
  return { getState, setEnabled, initialize }

  function getState(): DesktopStartupState {
    if (!isSupported) return { supported: false, enabled: false, needsApproval: false }
    const { status, openAtLogin, executableWillLaunchAtLogin } = app.getLoginItemSettings(entry)
    return {
      supported: true,
      enabled:
        isMac && status
          ? status === 'enabled'
          : openAtLogin && executableWillLaunchAtLogin !== false,
      needsApproval: isMac && status === 'requires-approval',
    }
  }

  async function setEnabled(enabled: unknown): Promise<DesktopStartupState> {
    if (typeof enabled !== 'boolean') {
      throw new TypeError(nativeText('자동 실행 설정값이 올바르지 않습니다.'))
    }
    if (!isSupported) {
      throw new Error(
        nativeText('설치형 macOS 또는 Windows 앱에서 자동 실행을 설정할 수 있습니다.'),
      )
    }
    // Claimed first: whatever happens next, no later launch registers on its own.
    await claimFirstLaunch()
    app.setLoginItemSettings({ ...entry, openAtLogin: enabled, ...(isWindows && { enabled }) })
    const state = getState()
    onChange(state)
    if ((state.enabled || state.needsApproval) !== enabled) {
      throw new Error(
        nativeText(
          '자동 실행 설정을 적용하지 못했습니다. 시스템의 로그인 항목 또는 시작 앱 설정을 확인해 주세요.',
        ),
      )
    }
    return state
  }

  async function initialize(): Promise<DesktopStartupState> {
    if (!isSupported) return getState()
    const { status, openAtLogin, launchItems } = app.getLoginItemSettings(entry)
    const isRegistered =
      openAtLogin || status === 'requires-approval' || (launchItems?.length ?? 0) > 0
    const isFirstLaunch = await claimFirstLaunch()
    return isFirstLaunch && !isRegistered ? await setEnabled(true) : getState()
  }

  /** True for the one call that created the marker. */
  async function claimFirstLaunch(): Promise<boolean> {
    const folder = app.getPath('userData')
    await mkdir(folder, { recursive: true })
    try {
      const marker = join(folder, 'desktop-startup-initialized.json')
      await writeFile(marker, '{}\n', { flag: 'wx', mode: 0o600 })
      return true
    } catch (error) {
      if (error instanceof Error && 'code' in error && error.code === 'EEXIST') return false
      throw error
    }
  }
}
