import { mkdtempSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { App, LoginItemSettings } from 'electron'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDesktopStartupController } from './launchAtLogin.ts'

const UNSUPPORTED = { supported: false, enabled: false, needsApproval: false }
let folder: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'quorvane-login-'))
})

afterEach(() => rmSync(folder, { recursive: true, force: true }))

test('the first launch registers the application, and a later switch-off is never undone', async () => {
  const { system, changes, controller } = install()
  await controller.initialize()
  expect(changes).toEqual([{ supported: true, enabled: true, needsApproval: false }])
  expect(statSync(join(folder, 'desktop-startup-initialized.json')).mode & 0o777).toBe(0o600)
  system.openAtLogin = false
  expect(await install({ system }).controller.initialize()).toMatchObject({ enabled: false })
})

test('a registration that the user made before is left alone', async () => {
  const { changes, controller } = install({
    system: { openAtLogin: false, launchItems: [{ name: 'Quorvane' }] },
  })
  await controller.initialize()
  expect(changes).toEqual([])
})

test('on macOS a registration may wait for approval', async () => {
  const system = { status: 'not-registered', afterRegistration: 'requires-approval' }
  const { controller } = install({ platform: 'darwin', system })
  const state = { supported: true, enabled: false, needsApproval: true }
  expect(await controller.setEnabled(true)).toEqual(state)
})

test('a change that the system refuses is reported after the real state was', async () => {
  const { changes, controller } = install({ system: { isLocked: true } })
  await expect(controller.setEnabled(true)).rejects.toThrow('자동 실행 설정을 적용하지 못했습니다.')
  expect(changes).toEqual([{ supported: true, enabled: false, needsApproval: false }])
})

test('nothing is registered when the first launch cannot be marked', async () => {
  rmSync(folder, { recursive: true })
  writeFileSync(folder, '')
  const { system, controller } = install()
  await expect(controller.setEnabled(true)).rejects.toThrow()
  expect(system.openAtLogin).toBe(false)
})

test('a build that is not installed has no such setting', async () => {
  for (const missing of [{ isPackaged: false }, { isolatedProfile: true }, { buildMode: 'test' }]) {
    const { controller } = install(missing)
    expect(await controller.initialize()).toEqual(UNSUPPORTED)
    await expect(controller.setEnabled(true)).rejects.toThrow('설치형 macOS 또는 Windows')
  }
  await expect(install().controller.setEnabled('true')).rejects.toThrow('올바르지 않습니다.')
})

interface System {
  openAtLogin?: boolean
  status?: string
  afterRegistration?: string
  launchItems?: object[]
  isLocked?: boolean
}

interface Installation {
  readonly system?: System
  readonly platform?: NodeJS.Platform
  readonly isPackaged?: boolean
  readonly isolatedProfile?: boolean
  readonly buildMode?: string
}

function install({ system = {}, isPackaged = true, ...options }: Installation = {}) {
  const changes: object[] = []
  system.openAtLogin ??= false
  const app: Partial<App> = {
    isPackaged,
    getPath: () => folder,
    getLoginItemSettings: () => system as LoginItemSettings,
    setLoginItemSettings: ({ openAtLogin }) => {
      if (system.isLocked) return
      system.openAtLogin = openAtLogin
      system.status = system.afterRegistration
    },
  }
  const controller = createDesktopStartupController({
    app: app as App,
    platform: 'win32',
    buildMode: 'production',
    onChange: (state) => changes.push(state),
    ...options,
  })
  return { system, changes, controller }
}
