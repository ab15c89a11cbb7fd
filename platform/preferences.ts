import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const PREFERENCES = {
  // Without this, cookies that end with the session would go with the last window, before the host saves them.
  session: { restore_on_startup: 1 },
  // The browser's offer to save the password would cover the header.
  credentials_enable_service: false,
}

/** Sets what no switch of the browser can, and keeps all else that the profile holds. */
export function preparePreferences(profile: string): void {
  const file = join(profile, 'Default', 'Preferences')
  mkdirSync(join(profile, 'Default'), { recursive: true, mode: 0o700 })
  writeFileSync(file, JSON.stringify({ ...readPreferences(file), ...PREFERENCES }))
}

function readPreferences(file: string): object {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    // A new profile, or a file that the browser would throw away, too.
    return {}
  }
}
