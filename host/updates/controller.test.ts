import { execFileSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { EventEmitter } from 'node:events'
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs'
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { DesktopUpdateState } from '../../contract/desktop.ts'
import project from '../../package.json' with { type: 'json' }
import type { ApplicationUpdater } from './applicationUpdater.ts'
import { createUpdateController } from './controller.ts'

const INSTALLER = Buffer.from('installer '.repeat(20_000))
const FILE_NAME = 'Quorvane-Setup-1.2.10-x64.exe'
const LISTED = [FILE_NAME]

let server: Server
let origin: string
let cacheDir: string
/** What the download location answers, by path. */
let files: Record<string, Buffer | string>

beforeEach(async () => {
  cacheDir = mkdtempSync(join(tmpdir(), 'quorvane-updates-'))
  files = {}
  server = createServer((request, answer) => {
    const file = files[request.url ?? '']
    answer.writeHead(file === undefined ? 404 : 200).end(file)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  origin = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
})

afterEach(() => {
  vi.restoreAllMocks()
  server.closeAllConnections()
  server.close()
  rmSync(cacheDir, { recursive: true })
})

test('a newer installer is downloaded, verified, opened, and only then the application quits', async () => {
  publish()
  mkdirSync(join(cacheDir, 'release-old'))
  const { updates, states, calls } = open()
  const [state, same] = await Promise.all([updates.check(), updates.check()])
  expect(state).toEqual(same)
  expect(state).toMatchObject({
    status: 'ready',
    latestVersion: '1.2.10',
    mode: 'installer',
    percent: 100,
  })
  expect(
    states.map(({ status }) => status).filter((status, i, all) => status !== all[i - 1]),
  ).toEqual(['checking', 'downloading', 'ready'])
  expect(existsSync(join(cacheDir, 'release-old'))).toBe(false)
  await updates.install()
  expect(calls).toEqual(['open installer', 'before install: installer'])
  expect(updates.getState().status).toBe('installing')
})

test.each([
  ['truncated', INSTALLER.subarray(1), '업데이트 파일 크기가 일치하지 않습니다.'],
  ['longer', Buffer.concat([INSTALLER, INSTALLER]), '업데이트 파일 크기가 일치하지 않습니다.'],
  [
    'tampered',
    Buffer.from(INSTALLER).fill('x', 0, 1),
    '업데이트 파일 무결성 검증에 실패했습니다. 다시 시도해 주세요.',
  ],
  ['missing', undefined, '업데이트 다운로드에 실패했습니다.'],
])('a %s installer is never kept', async (_name, delivered, message) => {
  publish()
  if (delivered) files[`/downloads/${FILE_NAME}`] = delivered
  else delete files[`/downloads/${FILE_NAME}`]
  const { updates } = open()
  expect(await updates.check()).toMatchObject({ status: 'error', message })
  expect(readdirSync(cacheDir, { recursive: true })).toHaveLength(1)
  await expect(updates.install()).rejects.toThrow('검증된 업데이트가 아직 준비되지 않았습니다.')
})

test('an installer that changed on the disk is not opened, and the application goes on', async () => {
  publish()
  const { updates, calls } = open()
  await updates.check()
  const [file = ''] = readdirSync(cacheDir, { recursive: true, encoding: 'utf8' }).filter((name) =>
    name.endsWith('.exe'),
  )
  writeFileSync(join(cacheDir, file), Buffer.alloc(INSTALLER.length))
  await expect(updates.install()).rejects.toThrow('무결성 검증에 실패했습니다.')
  expect(calls).toEqual(['install failed'])
  expect(updates.getState().status).toBe('error')
  expect((await updates.check()).status).toBe('ready')
})

test('an automatic installation that left the old version in place is followed by the installer', async () => {
  publish({ autoUpdate: { win32: true } })
  const host = { feed: { version: '1.2.10', listed: LISTED } }
  const { updates } = open(host)
  await updates.check()
  await updates.install()
  await updates.resume()
  expect((await open(host).updates.check()).mode).toBe('automatic')
  await updates.install()
  const next = open(host).updates
  expect((await next.check()).mode).toBe('installer')
  await next.install()
  await next.resume()
  expect((await open(host).updates.check()).mode).toBe('installer')
})

test('after the user stayed for unsaved changes the update can be installed again', async () => {
  publish()
  const { updates } = open()
  await updates.check()
  await updates.install()
  await updates.resume()
  expect(updates.getState().status).toBe('ready')
  await updates.install()
})

test.each([
  ['the running version', { latestVersion: '1.2.9' }, {}, 'current', '최신 버전입니다.'],
  ['no version', { latestVersion: 1 }, {}, 'error', '앱 버전 정보가 올바르지 않습니다.'],
  ['another processor', {}, { arch: 'arm64' }, 'error', '다운로드 정보가 없습니다.'],
  ['too much', { notes: 'a'.repeat(65536) }, {}, 'error', '앱 버전 정보가 너무 큽니다.'],
])('a manifest with %s', async (_name, manifest, host, status, message) => {
  publish(manifest)
  expect(await open(host).updates.check()).toMatchObject({ status, message })
})

test('a manifest server that cannot be reached is named with its reason', async () => {
  const { updates } = open({ manifestUrl: 'http://127.0.0.1:9/manifest.json' })
  expect((await updates.check()).message).not.toBe('fetch failed')
})

test('an installation that fails after it was handed over is reported', async () => {
  publish({ autoUpdate: { win32: true } })
  const { updates, calls, updater } = open({ feed: { version: '1.2.10', listed: LISTED } })
  await updates.check()
  updater.emit('error', new Error('of a download, which its caller reports'))
  expect(updates.getState().status).toBe('ready')
  await updates.install()
  updater.emit('error', new Error('The signature is not valid'))
  expect(calls.at(-1)).toBe('install failed')
  expect(updates.getState()).toMatchObject({
    status: 'error',
    message: 'The signature is not valid',
  })
})

test.each([
  ['the release', { version: '1.2.10', listed: LISTED }, 'ready', '새 버전이 준비되었습니다.'],
  ['another version', { version: '1.2.8', listed: LISTED }, 'error', '일치하지 않습니다.'],
  ['other files', { version: '1.2.10', listed: ['b.exe'] }, 'error', '일치하지 않습니다.'],
  [
    'a file from elsewhere',
    { version: '1.2.10', listed: [...LISTED, 'https://elsewhere.example/a'] },
    'error',
    '허용되지 않은 업데이트 목록입니다.',
  ],
  ['nothing', { version: '', listed: [] }, 'error', '업데이트를 내려받지 못했습니다.'],
])("Electron's updater finds %s", async (_name, feed, status, message) => {
  vi.spyOn(console, 'error').mockReturnValue()
  publish({ autoUpdate: { win32: true } })
  const { updates, calls } = open({ feed })
  const state = await updates.check()
  expect(state).toMatchObject({ status, mode: 'automatic' })
  expect(state.message).toContain(message)
  if (status === 'error') {
    expect(calls).toEqual([])
    // The installer needs no updater.
    expect(await updates.check()).toMatchObject({ status: 'ready', mode: 'installer' })
    return
  }
  await updates.install()
  expect(calls).toEqual(['download', 'before install: automatic', 'quit and install'])
})

test.each([
  ['win32', 'x64', 'Quorvane-Setup-VERSION-x64.exe'],
  ['darwin', 'arm64', 'Quorvane-VERSION-arm64.dmg'],
  ['darwin', 'x64', 'Quorvane-VERSION-x64.dmg'],
] as const)('%s on %s accepts the manifest of a packaged release', async (platform, arch, name) => {
  const { version } = project
  const folder = join(cacheDir, 'release')
  mkdirSync(folder)
  for (const end of ['Setup-VERSION-x64.exe', 'VERSION-arm64.dmg', 'VERSION-x64.dmg']) {
    for (const file of [end, end.replace('dmg', 'zip')]) {
      const path = `Quorvane-${file.replace('VERSION', version)}`
      writeFileSync(join(folder, path), file)
      files[`/downloads/${path}`] = file
    }
  }
  execFileSync(process.execPath, ['release/manifest.mjs', folder], {
    env: { ...process.env, APP_BASE_URL: origin },
  })
  files['/downloads/latest-desktop.json'] = readFileSync(join(folder, 'latest-desktop.json'))
  const { updates } = open({ platform, arch, currentVersion: '0.0.1' })
  const downloadUrl = `${origin}/downloads/${name.replace('VERSION', version)}`
  expect(await updates.check()).toMatchObject({ status: 'ready', downloadUrl })
})

function publish(changes: object = {}): void {
  files[`/downloads/${FILE_NAME}`] = INSTALLER
  const artifact = {
    url: `${origin}/downloads/${FILE_NAME}`,
    sha256: createHash('sha256').update(INSTALLER).digest('hex'),
    size: INSTALLER.length,
  }
  files['/downloads/latest-desktop.json'] = JSON.stringify({
    latestVersion: '1.2.10',
    artifacts: { windowsX64: artifact },
    ...changes,
  })
}

interface Host {
  readonly currentVersion?: string
  readonly platform?: NodeJS.Platform
  readonly arch?: string
  readonly manifestUrl?: string
  readonly feed?: { readonly version: string; readonly listed: readonly string[] }
}

function open({ feed, manifestUrl, ...host }: Host = {}) {
  const calls: string[] = []
  const states: DesktopUpdateState[] = []
  const downloaded = join(cacheDir, 'downloaded.exe')
  const updater = Object.assign(new EventEmitter(), {
    checkForUpdates: async () => {
      if (!feed?.version) throw new Error('404 Not Found\nHeaders: {}\n    at createHttpError')
      return { updateInfo: { version: feed.version, files: feed.listed.map((url) => ({ url })) } }
    },
    downloadUpdate: async () => {
      calls.push('download')
      writeFileSync(downloaded, INSTALLER)
      return [downloaded]
    },
    quitAndInstall: () => calls.push('quit and install'),
  })
  const updates = createUpdateController({
    currentVersion: '1.2.9',
    platform: 'win32',
    arch: 'x64',
    ...host,
    manifestUrl: manifestUrl ?? `${origin}/downloads/latest-desktop.json`,
    cacheDir,
    fetcher: fetch,
    createUpdater: async () => updater as unknown as ApplicationUpdater,
    canAutoUpdate: async () => feed !== undefined,
    beforeInstall: async (mode) => void calls.push(`before install: ${mode}`),
    onInstallFailed: () => calls.push('install failed'),
    openInstaller: async (file) => {
      expect(readFileSync(file).equals(INSTALLER)).toBe(true)
      calls.push('open installer')
    },
    onChange: (state) => states.push(state),
  })
  return { updates, calls, states, updater }
}
