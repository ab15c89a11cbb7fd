import { createHash } from 'node:crypto'
import { createReadStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'
import { nativeText } from '../texts.ts'
import { parseWebUrl } from '../urls.ts'

const MAX_SIZE = 512 * 1024 * 1024
const VERSION = /^(0|[1-9]\d*)\.(0|[1-9]\d*)\.(0|[1-9]\d*)$/
const DOWNLOADS = '/downloads/'

/** A release file as the manifest describes it, checked. */
export interface ReleaseArtifact {
  readonly url: string
  readonly fileName: string
  readonly sha256: string
  readonly size: number
}

interface Release {
  /** Of the manifest; files come from nowhere else. */
  readonly origin: string
  readonly version: string
  readonly platform: NodeJS.Platform
  readonly arch: string
}

export function isOlder(current: string, latest: string): boolean {
  const [left, right] = [parseVersion(current), parseVersion(latest)]
  const difference = left
    .map((part, index) => part - (right[index] ?? 0))
    .find((part) => part !== 0)
  return difference !== undefined && difference < 0
}

function parseVersion(version: string): readonly number[] {
  const parts = VERSION.exec(version)
  if (!parts) throw new Error(nativeText('올바르지 않은 앱 버전입니다.'))
  return parts.slice(1).map(Number)
}

/** `update` asks for the archive that replaces an application on macOS, in place of its installer. */
export function validateArtifact(
  value: unknown,
  { origin, version, platform, arch }: Release,
  { update = false } = {},
): ReleaseArtifact {
  const { url, sha256, size } = (value ?? {}) as Record<string, unknown>
  if (typeof url !== 'string') throw new Error(nativeText('다운로드 정보가 없습니다.'))
  const address = new URL(url)
  const fileName =
    platform === 'win32'
      ? `Quorvane-Setup-${version}-${arch}.exe`
      : `Quorvane-${version}-${arch}.${update ? 'zip' : 'dmg'}`
  const isLocal = ['localhost', '127.0.0.1'].includes(address.hostname)
  const isAllowed =
    address.origin === origin &&
    (address.protocol === 'https:' || (address.protocol === 'http:' && isLocal)) &&
    isPlain(address) &&
    address.pathname === DOWNLOADS + fileName
  if (!isAllowed) throw new Error(nativeText('허용되지 않은 업데이트 주소입니다.'))
  if (
    typeof sha256 !== 'string' ||
    !/^[0-9a-f]{64}$/.test(sha256) ||
    typeof size !== 'number' ||
    !Number.isInteger(size) ||
    size < 1 ||
    size > MAX_SIZE
  ) {
    throw new Error(nativeText('업데이트 파일 검증 정보가 올바르지 않습니다.'))
  }
  return { url: address.href, fileName, sha256, size }
}

/** Whether a feed may list this file: only releases in the manifest's own download folder. */
export function isReleaseFile(address: URL, origin: string): boolean {
  const isRelease = address.pathname.startsWith(`${DOWNLOADS}Quorvane-`)
  return address.origin === origin && isRelease && isPlain(address)
}

function isPlain({ username, password, search, hash }: URL): boolean {
  return username + password + search + hash === ''
}

export async function verifyFile(file: string, artifact: ReleaseArtifact): Promise<void> {
  const { size } = await stat(file)
  if (size !== artifact.size) throw sizeMismatch()
  const hash = createHash('sha256')
  await pipeline(createReadStream(file), hash)
  if (hash.digest('hex') !== artifact.sha256) {
    throw new Error(nativeText('업데이트 파일 무결성 검증에 실패했습니다. 다시 시도해 주세요.'))
  }
}

export function sizeMismatch(): Error {
  return new Error(nativeText('업데이트 파일 크기가 일치하지 않습니다.'))
}

/** Whether a page may have this address downloaded as an installer. */
export function isInstallerUrl(
  value: unknown,
  origin: string,
  platform: NodeJS.Platform,
): value is string {
  const url = parseWebUrl(value, { allowHttp: origin.startsWith('http:') })
  const endings = platform === 'win32' ? /\.(exe|msi)$/i : /\.(dmg|pkg|zip)$/i
  return url?.origin === origin && url.pathname.startsWith(DOWNLOADS) && endings.test(url.pathname)
}
