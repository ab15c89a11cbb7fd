import childProcess from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { takeInstanceLock } from './instanceLock.ts'
import { ask, askNow } from './question.ts'

test('on Windows no console opens beside a question or at a second start', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-profile-'))
  const starts = [vi.spyOn(childProcess, 'spawn'), vi.spyOn(childProcess, 'spawnSync')]
  syncBuiltinESMExports()
  onTestFinished(() => {
    vi.restoreAllMocks()
    syncBuiltinESMExports()
    rmSync(profile, { recursive: true })
  })
  await ask({ message: 'Leave?' })
  askNow({ message: 'Leave?' })
  expect(takeInstanceLock(profile, () => {})).toBe(true)
  expect(takeInstanceLock(profile, () => {})).toBe(false)
  const options = starts.flatMap(({ mock }) => mock.calls.map((call) => call.at(-1)))
  expect(options).toEqual(Array(3).fill(expect.objectContaining({ windowsHide: true })))
})
