import type { BrowserWindowConstructorOptions, Session, Size } from 'electron'
import type { HostConfiguration } from '../configuration.ts'
import { getNativeLanguage, nativeText } from '../texts.ts'
import { launchArguments } from './launchSwitches.ts'

interface WindowEnvironment {
  readonly platform: NodeJS.Platform
  readonly arch: string
  readonly configuration: HostConfiguration
  readonly session: Session
  /** What each screen has left for windows, first the one on which new windows open. */
  readonly workAreas: readonly Size[]
  readonly prefersDark: boolean
  readonly preload: string
  readonly icon: string
}

export function windowOptions(
  environment: WindowEnvironment,
  { tools = false } = {},
): BrowserWindowConstructorOptions {
  const { platform, arch, configuration, session, workAreas, prefersDark, preload, icon } =
    environment
  const isMac = platform === 'darwin'
  const isWindows = platform === 'win32'
  const shape = tools
    ? { width: 1120, height: 780, minWidth: 720, minHeight: 640 }
    : { width: 1440, height: 920, minWidth: 960, minHeight: 640 }
  const [opening = shape] = workAreas
  return {
    width: Math.min(shape.width, opening.width),
    height: Math.min(shape.height, opening.height),
    // Windows would leave the rest beyond the edge of a smaller screen, even of a maximised window.
    minWidth: Math.min(shape.minWidth, ...workAreas.map((area) => area.width)),
    minHeight: Math.min(shape.minHeight, ...workAreas.map((area) => area.height)),
    show: false,
    backgroundColor: prefersDark ? '#131414' : '#ffffff',
    title: tools ? toolsWindowTitle() : 'Quorvane',
    icon,
    // On Windows the page draws its own title bar.
    frame: !isWindows,
    ...(isMac &&
      !tools && { titleBarStyle: 'hiddenInset', trafficLightPosition: { x: 16, y: 18 } }),
    autoHideMenuBar: !isMac,
    webPreferences: {
      session,
      preload,
      contextIsolation: true,
      sandbox: true,
      nodeIntegration: false,
      webSecurity: true,
      allowRunningInsecureContent: false,
      // The main window keeps receiving live events while it is hidden.
      backgroundThrottling: tools,
      additionalArguments: launchArguments({
        'api-base-url': configuration.apiBaseUrl,
        'app-base-url': configuration.appBaseUrl,
        'build-mode': configuration.buildMode,
        'version-manifest-url': configuration.versionManifestUrl,
        arch,
        language: getNativeLanguage(),
        'custom-window-controls': isWindows,
        'read-relay': configuration.relaysReads,
      }),
    },
  }
}

export function toolsWindowTitle(): string {
  return nativeText('Quorvane · 개발 도구')
}
