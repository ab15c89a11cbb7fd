/*
 * Runs openProfile on a real temporary directory, with and without the switch, and on a path where
 * no folder can be made.
 */
import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { openProfile } from './profile.ts'

test('a folder named at the start exists before Electron is told about it', () => {
  const parent = mkdtempSync(join(tmpdir(), 'quorvane-profile-'))
  const folder = join(parent, 'second/user')
  const paths: string[] = []
  const app = {
    getPath: () => parent,
    setPath: (_name: string, path: string) => {
      // Checked inside the call, because the folder has to exist at that very moment.
      expect(existsSync(path)).toBe(true)
      paths.push(path)
    },
  }
  expect(openProfile(app, ['host', `--user-data-dir=${folder}`])).toEqual({
    folder,
    isIsolated: true,
  })
  expect(openProfile(app, ['host'])).toEqual({ folder: parent, isIsolated: false })
  // The second call, without the switch, has set no path.
  expect(paths).toEqual([folder])
  // /dev/null is a device, so no folder can be created under it.
  expect(() => openProfile(app, ['--user-data-dir=/dev/null/user'])).toThrow(
    '데이터 폴더에 저장할 수 없습니다: /dev/null/user',
  )
  rmSync(parent, { recursive: true })
})
