/** Reads the published version manifest, for a host that has no update controller. */

export interface DesktopDownloads {
  readonly windowsUrl: string
  readonly macUrl: string
  readonly macArm64Url: string
  readonly macX64Url: string
  /** For any platform. */
  readonly downloadUrl: string
}

/** The installer for the platform and processor, or an empty text. */
export function pickDesktopDownloadUrl(
  downloads: DesktopDownloads,
  platform: string,
  arch: string,
): string {
  const generic = downloads.downloadUrl.trim()
  if (isWindowsPlatform(platform)) {
    return downloads.windowsUrl || (isMacPackageUrl(generic) ? '' : generic)
  }
  const forProcessor = arch === 'x64' ? downloads.macX64Url : downloads.macArm64Url
  return forProcessor || downloads.macUrl || (isWindowsInstallerUrl(generic) ? '' : generic)
}

function isWindowsPlatform(platform: string): boolean {
  return platform.trim().toLowerCase().startsWith('win')
}

function isWindowsInstallerUrl(url: string): boolean {
  return /\.(?:exe|msi)$/.test(fileNameOf(url))
}

function isMacPackageUrl(url: string): boolean {
  return /\.(?:dmg|pkg|zip)$/.test(fileNameOf(url))
}

export function normalizeVersionText(version: string | null | undefined): string {
  return version?.trim().replace(/^v/i, '') ?? ''
}

export function readTrimmedStringField(
  record: Readonly<Record<string, unknown>>,
  key: string,
): string {
  const value = record[key]
  return typeof value === 'string' ? value.trim() : ''
}

function fileNameOf(url: string): string {
  const address = url.trim()
  const path = URL.canParse(address, window.location.href)
    ? new URL(address, window.location.href).pathname
    : (address.split(/[?#]/, 1)[0] ?? '')
  try {
    return decodeURIComponent(path).toLowerCase()
  } catch {
    return path.toLowerCase()
  }
}
