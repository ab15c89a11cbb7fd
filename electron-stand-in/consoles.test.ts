import childProcess from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { takeInstanceLock } from './instanceLock.ts'

test('on Windows no console opens at a second start', () => {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-profile-'))
  const start = vi.spyOn(childProcess, 'spawnSync')
  syncBuiltinESMExports()
  onTestFinished(() => {
    vi.restoreAllMocks()
    syncBuiltinESMExports()
    rmSync(profile, { recursive: true })
  })
  expect(takeInstanceLock(profile, () => {})).toBe(true)
  expect(takeInstanceLock(profile, () => {})).toBe(false)
  expect(start.mock.calls.map((call) => call.at(-1))).toEqual([
    expect.objectContaining({ windowsHide: true }),
  ])
})
