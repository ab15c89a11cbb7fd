import { expect, test } from 'vitest'
import { isInstallerUrl, isOlder, validateArtifact } from './artifact.ts'

const ORIGIN = 'https://quorvane.example'
const RELEASE = { origin: ORIGIN, version: '1.2.10', platform: 'win32', arch: 'x64' } as const
const FILE = {
  url: `${ORIGIN}/downloads/Quorvane-Setup-1.2.10-x64.exe`,
  sha256: 'a'.repeat(64),
  size: 10,
}

test.each([
  ['1.2.9', '1.2.10', true],
  ['1.2.10', '1.2.9', false],
  ['1.2.9', '1.2.9', false],
  ['2.0.0', '1.9.9', false],
  ['0.9.9', '1.0.0', true],
])('%s is older than %s: %s', (current, latest, expected) => {
  expect(isOlder(current, latest)).toBe(expected)
})

test.each(['1.2', '1.02.3', '1.2.3-beta', ''])('%j is no version', (version) => {
  expect(() => isOlder('1.2.3', version)).toThrow('올바르지 않은 앱 버전입니다.')
})

const URL_REFUSED = '허용되지 않은 업데이트 주소입니다.'
const FILE_REFUSED = '업데이트 파일 검증 정보가 올바르지 않습니다.'

test.each([
  [{ url: undefined }, '다운로드 정보가 없습니다.'],
  [{ url: 'https://elsewhere.example/downloads/Quorvane-Setup-1.2.10-x64.exe' }, URL_REFUSED],
  [{ url: `${ORIGIN}/other/Quorvane-Setup-1.2.10-x64.exe` }, URL_REFUSED],
  [{ url: `${FILE.url}?a=1` }, URL_REFUSED],
  [{ url: FILE.url.replace('1.2.10', '1.2.9') }, URL_REFUSED],
  [{ url: FILE.url.replace('x64', 'arm64') }, URL_REFUSED],
  [{ sha256: 'A'.repeat(64) }, FILE_REFUSED],
  [{ size: 0 }, FILE_REFUSED],
  [{ size: 512 * 1024 * 1024 + 1 }, FILE_REFUSED],
])('the artifact with %j is refused', (change, message) => {
  expect(validateArtifact(FILE, RELEASE)).toMatchObject(FILE)
  expect(() => validateArtifact({ ...FILE, ...change }, RELEASE)).toThrow(message)
})

test('plain HTTP serves updates only from this computer', () => {
  const at = (origin: string) => () =>
    validateArtifact({ ...FILE, url: FILE.url.replace(ORIGIN, origin) }, { ...RELEASE, origin })
  expect(at('http://127.0.0.1:8080')).not.toThrow()
  expect(at('http://quorvane.example')).toThrow(URL_REFUSED)
})

test.each([
  ['/downloads/Quorvane.EXE', 'win32', true],
  ['/downloads/Quorvane.dmg', 'win32', false],
  ['/downloads/Quorvane.dmg', 'darwin', true],
  ['/other/Quorvane.exe', 'win32', false],
] as const)('a page may download %s on %s: %s', (path, platform, expected) => {
  expect(isInstallerUrl(ORIGIN + path, ORIGIN, platform)).toBe(expected)
  expect(isInstallerUrl(`http://quorvane.example${path}`, ORIGIN, platform)).toBe(false)
})
