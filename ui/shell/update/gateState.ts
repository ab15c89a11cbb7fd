import type { DesktopUpdateState, DesktopVersionCheck } from '../../../contract/desktop.ts'
import { isPlainRecord } from '../../core/isPlainRecord.ts'
import { translate } from '../../core/language/translate.ts'
import type { UpdateGateState } from '../../core/update/updateGate.ts'
import {
  normalizeVersionText,
  pickDesktopDownloadUrl,
  readTrimmedStringField,
} from '../../core/update/versionManifest.ts'

export const ALLOWED: UpdateGateState = { status: 'allowed' }

export function checkingGate(message?: string): UpdateGateState {
  return {
    status: 'checking',
    message: message ?? translate('최신 앱 버전을 확인하고 있습니다.'),
  }
}

/** What the host's update state means for the window. */
export function gateOfUpdate(update: DesktopUpdateState): UpdateGateState {
  const { status, currentVersion, latestVersion = '' } = update
  if (status === 'checking') return checkingGate(update.message)
  // An outage says nothing about a version that was found current before.
  const isCurrent =
    status === 'current' || (status === 'error' && !isVersionOlder(currentVersion, latestVersion))
  if (isCurrent) return { status: 'allowed', currentVersion, latestVersion }
  return {
    status: 'blocked',
    message: update.message ?? '',
    currentVersion,
    latestVersion,
    downloadUrl: update.downloadUrl ?? '',
    update,
  }
}

/** The verdict for a host that only hands over the published manifest. */
export function gateOfManifest(
  { currentVersion, manifest }: DesktopVersionCheck,
  platform: string,
  arch: string,
): UpdateGateState {
  if (!isPlainRecord(manifest)) return ALLOWED
  const read = (key: string) => readTrimmedStringField(manifest, key)
  const running = normalizeVersionText(currentVersion)
  const latest = normalizeVersionText(read('latestVersion'))
  if (!isVersionOlder(running, latest)) {
    return { status: 'allowed', currentVersion: running, latestVersion: latest }
  }
  const downloads = {
    windowsUrl: read('windowsUrl'),
    macUrl: read('macUrl'),
    macArm64Url: read('macArm64Url'),
    macX64Url: read('macX64Url'),
    downloadUrl: read('downloadUrl'),
  }
  return {
    status: 'blocked',
    message:
      read('message') ||
      translate('새 버전이 배포되었습니다. 최신 앱을 설치한 뒤 다시 실행해 주세요.'),
    currentVersion: running,
    latestVersion: latest,
    downloadUrl: pickDesktopDownloadUrl(downloads, platform, arch),
  }
}

/** False when one of the two is no version: nobody is shut out on a guess. */
export function isVersionOlder(running: string, latest: string): boolean {
  const [a, b] = [numbersOf(running), numbersOf(latest)]
  if (!a || !b) return false
  const place = a.findIndex((number, index) => number !== b[index])
  return place >= 0 && (a[place] ?? 0) < (b[place] ?? 0)
}

function numbersOf(version: string): readonly number[] | null {
  return /^\d+\.\d+\.\d+$/.test(version) ? version.split('.').map(Number) : null
}
