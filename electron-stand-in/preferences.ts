import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const PREFERENCES = {
  // It knows fields by ids that others have on another day: the name of a workspace for an address.
  autofill: { profile_enabled: false, credit_card_enabled: false },
  // Without this, cookies that end with the session would go with the last window, before the host saves them.
  session: { restore_on_startup: 1 },
  // The browser's offer to save the password would cover the header.
  credentials_enable_service: false,
  // So would its offer to translate a page whose language is not that of the system.
  translate: { enabled: false },
  // From a server without HTTPS, a PDF would wait until it is kept in a bubble that these windows don't have.
  profile: {
    content_settings: { exceptions: { mixed_script: { 'http://*,*': { setting: 1 } } } },
    // Two reports that end in a row would raise a question, and one "Block" would stop all later files unseen.
    default_content_setting_values: { automatic_downloads: 1 },
  },
  // Without a bar to hang from, the bubble about a saved file would lie across the navigation, cut off.
  download_bubble: { partial_view_enabled: false },
}

/** Sets what no switch of the browser can, and keeps all else that the profile holds. */
export function preparePreferences(profile: string): void {
  const file = join(profile, 'Default', 'Preferences')
  mkdirSync(join(profile, 'Default'), { recursive: true, mode: 0o700 })
  writeFileSync(file, JSON.stringify(merge(readPreferences(file), PREFERENCES)))
}

function readPreferences(file: string): object {
  try {
    return JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    // A new profile, or a file that the browser would throw away, too.
    return {}
  }
}

/** What is set holds, member by member. */
function merge(kept: unknown, set: object): object {
  const merged: Record<string, unknown> = { ...(isObject(kept) && kept) }
  for (const [name, value] of Object.entries(set)) {
    merged[name] = isObject(value) ? merge(merged[name], value) : value
  }
  return merged
}

function isObject(value: unknown): value is object {
  return typeof value === 'object' && value !== null
}
