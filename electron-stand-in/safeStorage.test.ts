import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { createSafeStorage } from './safeStorage.ts'

test('texts open again at the next start, also after a power cut has emptied the key', () => {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-profile-'))
  onTestFinished(() => rmSync(profile, { recursive: true }))
  writeFileSync(join(profile, 'storage-key'), '')
  const sealed = createSafeStorage(() => profile).encryptString('홍길동')
  expect(createSafeStorage(() => profile).decryptString(sealed)).toBe('홍길동')
})
