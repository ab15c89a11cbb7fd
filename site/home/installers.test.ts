/*
 * Checks which manifest addresses readRelease lets through, and whether a bad one costs its own
 * link or the whole release.
 */
import { expect, it } from 'vitest'
import { readRelease } from './installers.ts'

const ORIGIN = 'https://site.example'
const MAC = `${ORIGIN}/downloads/Quorvane-2.0.1-arm64.dmg`
const FILE = 'Quorvane-Setup-2.0.1-x64.exe'

/**
 * Only the Windows address and the version vary; the Mac link stays valid, showing what survives
 * beside a rejected one.
 */
const read = (url: unknown, latestVersion: unknown = '2.0.1') =>
  readRelease({ latestVersion, artifacts: { macArm64: { url: MAC }, windowsX64: { url } } }, ORIGIN)

it('takes installers of the own site in their normal form', () => {
  // Parsing lowercases the host and drops 443, the default https port, so the result equals the
  // plain address.
  expect(read(`https://SITE.example:443/downloads/${FILE}`)).toEqual({
    version: '2.0.1',
    installerLinks: { macArm64: MAC, windowsX64: `${ORIGIN}/downloads/${FILE}` },
  })
})

it.each([
  `https://other.example/downloads/${FILE}`,
  `http://site.example/downloads/${FILE}`,
  `https://user@site.example/downloads/${FILE}`,
  `${ORIGIN}/downloads/${FILE}?x=1`,
  `${ORIGIN}/downloads/${FILE}#x`,
  `${ORIGIN}/downloads/../uploads/${FILE}`,
  `${ORIGIN}/downloads/${FILE}.bat`,
  'javascript:alert(1)',
  7,
  undefined,
])('sends nobody to %s, and keeps the other cards', (url) => {
  // These addresses either parse but fail the checks, or are no strings at all; both cases skip
  // just that machine.
  expect(read(url)).toEqual({ version: '2.0.1', installerLinks: { macArm64: MAC } })
})

it.each([
  [MAC, 'v2.0.1'],
  [MAC, '2.0'],
  [MAC, 2],
  [`/downloads/${FILE}`, '2.0.1'],
])('drops a manifest with the address %s and the version %s', (url, version) => {
  // The relative address cannot be parsed without a base, which rejects the manifest as a whole,
  // as a malformed version does.
  expect(read(url, version)).toBeNull()
})
