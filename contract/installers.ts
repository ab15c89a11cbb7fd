export const VERSION_MANIFEST_PATH = '/downloads/latest-desktop.json'

/** Addresses that lead to the newest release, by the machine's key in the manifest. */
export const LATEST_INSTALLERS = {
  macArm64: '/downloads/Quorvane-latest-arm64.dmg',
  macX64: '/downloads/Quorvane-latest-x64.dmg',
  windowsX64: '/downloads/Quorvane-Setup-latest.exe',
} as const

/** Leads to wherever the site offers the downloads. */
export const DOWNLOAD_PAGE_PATH = '/downloads/desktop-latest.html'

/** The only paths to which a manifest may send a visitor. */
export const INSTALLER_PATH =
  /^\/downloads\/Quorvane-(?:Setup-)?\d+\.\d+\.\d+-(?:arm64|x64)\.(?:dmg|exe)$/
