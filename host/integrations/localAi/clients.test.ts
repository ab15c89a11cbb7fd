import { mkdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { inspectLocalAiClients, openLocalAiClient } from './clients.ts'
import { type Computer, findLocalAiExecutable, toolEnvironment } from './locations.ts'
import { standInComputer } from './testing/standInComputer.ts'

const PATIENT_MS = 100_000

test('version and sign-in are what the tools say', async () => {
  const { computer, tools } = standInComputer()
  tools.plan('claude', { signIn: 'missing', version: '\n  nightly build  \n1.2.3' })
  expect(await inspectLocalAiClients(computer, PATIENT_MS)).toMatchObject([
    { id: 'codex', authStatus: 'ready', authenticated: true, version: '0.164.0', canLaunch: true },
    {
      authStatus: 'login-required',
      authenticated: false,
      version: 'nightly build',
      canLaunch: false,
    },
  ])
})

test('a check that hangs is unknown, and a folder is no tool', async () => {
  const { computer, tools } = standInComputer()
  tools.plan('codex', { signIn: 'hangs', version: '' })
  rmSync(join(tools.bin, 'claude'))
  mkdirSync(join(tools.bin, 'claude'))
  expect(await inspectLocalAiClients(computer, 200)).toMatchObject([
    { authStatus: 'unknown', authenticated: false, version: '설치됨' },
    { authStatus: 'not-installed', installed: false, version: null },
  ])
})

test('on Windows the desktop application is opened, and never taken for the command', async () => {
  const application = 'C:\\Local\\Programs\\Codex\\Codex.exe'
  const computer = imagined('win32', { LOCALAPPDATA: 'C:\\Local' }, [application])
  const [codex] = await inspectLocalAiClients(computer)
  expect(codex).toMatchObject({ installed: true, authStatus: 'cli-required', canLaunch: true })
  const openPath = vi.fn(async () => 'refused')
  await expect(openLocalAiClient('codex', openPath, computer)).rejects.toThrow('열지 못했습니다')
  expect(openPath).toHaveBeenCalledWith(application)
})

test('without an application only Codex can be opened, through its command', async () => {
  const { computer, tools } = standInComputer()
  const open = (provider: string) => openLocalAiClient(provider, async () => '', computer)
  await expect(open('claude')).rejects.toThrow('데스크톱 앱을 찾지 못했습니다')
  await expect(open('sh')).rejects.toThrow('지원하지 않는 AI 에이전트입니다.')
  await open('codex')
  await expect.poll(tools.tasks).toMatchObject([{ args: ['app'] }])
})

test.each([
  ['linux', { PATH: ':bin:.' }, ['codex', 'bin/codex'], null],
  ['linux', { PATH: '/a' }, ['/home/me/.local/bin/codex', '/a/codex'], '/a/codex'],
  ['darwin', { PATH: '/usr/bin' }, ['/opt/homebrew/bin/codex'], '/opt/homebrew/bin/codex'],
  ['win32', {}, ['npm\\codex.cmd'], null],
  ['win32', { Path: 'C:\\a;C:\\b' }, ['C:\\b\\codex.exe', 'C:\\a\\codex.cmd'], 'C:\\a\\codex.cmd'],
] as const)('the search on %s with %j', (platform, environment, files, found) => {
  expect(findLocalAiExecutable('codex', imagined(platform, environment, files))).toBe(found)
})

test('a tool finds its interpreter beside itself and in the usual folders, never in a project', () => {
  const { PATH } = toolEnvironment(
    '/opt/homebrew/bin/codex',
    imagined('darwin', { PATH: '.:/bin' }),
  )
  expect(PATH).toBe(
    '/opt/homebrew/bin:/bin:/home/me/.local/bin:/home/me/.npm-global/bin:/usr/local/bin:/usr/bin',
  )
})

function imagined(
  platform: Computer['platform'],
  environment: Computer['environment'],
  files: readonly string[] = [],
): Computer {
  const exists = (path: string) => files.some((file) => file.toLowerCase() === path.toLowerCase())
  return { platform, environment, userHome: '/home/me', exists, isExecutable: exists }
}
