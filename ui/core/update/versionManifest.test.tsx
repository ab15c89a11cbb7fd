import { expect, it } from 'vitest'
import { type DesktopDownloads, pickDesktopDownloadUrl } from './versionManifest.ts'

const NONE: DesktopDownloads = {
  windowsUrl: '',
  macUrl: '',
  macArm64Url: '',
  macX64Url: '',
  downloadUrl: '',
}

it.each<[string, string, Partial<DesktopDownloads>, string]>([
  ['win32', 'x64', { windowsUrl: '/w.exe', downloadUrl: '/any.msi' }, '/w.exe'],
  ['win32', 'x64', { downloadUrl: ' /any.EXE?v=1 ' }, '/any.EXE?v=1'],
  ['Windows', 'x64', { downloadUrl: '/Quorvane%2Edmg#x' }, ''],
  ['darwin', 'arm64', { macX64Url: '/x.dmg', macUrl: '/mac.dmg' }, '/mac.dmg'],
  ['darwin', 'x64', { macX64Url: '/x.dmg', macUrl: '/mac.dmg' }, '/x.dmg'],
  ['darwin', 'arm64', { downloadUrl: 'https://quorvane.example/any.exe' }, ''],
  ['darwin', 'arm64', { downloadUrl: '/100%.zip' }, '/100%.zip'],
])('%s on %s with %j: %j', (platform, arch, downloads, expected) => {
  expect(pickDesktopDownloadUrl({ ...NONE, ...downloads }, platform, arch)).toBe(expected)
})
