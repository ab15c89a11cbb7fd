import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { preparePreferences } from './preferences.ts'

test.each([
  ['a new profile', null, {}],
  [
    'a used one',
    '{"credentials_enable_service":true,"profile":{"name":"Anna","content_settings":{"version":1}}}',
    { profile: { name: 'Anna', content_settings: { version: 1 } } },
  ],
  ['a damaged one', '{"zoom":', {}],
])('the browser remembers nothing that is typed in %s', (_, stored, kept) => {
  const profile = mkdtempSync(join(tmpdir(), 'quorvane-profile-'))
  onTestFinished(() => rmSync(profile, { recursive: true }))
  const file = join(profile, 'Default', 'Preferences')
  if (stored) {
    mkdirSync(join(profile, 'Default'))
    writeFileSync(file, stored)
  }
  preparePreferences(profile)
  expect(JSON.parse(readFileSync(file, 'utf8'))).toMatchObject({
    ...kept,
    credentials_enable_service: false,
    autofill: { profile_enabled: false },
  })
})
