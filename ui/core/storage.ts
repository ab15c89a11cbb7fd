/** Web storage that may be switched off or full: a failed read is no value, a failed write answers false. */

type StorageArea = 'local' | 'session'

export function readStoredText(key: string, area: StorageArea = 'local'): string | null {
  try {
    return open(area).getItem(key)
  } catch {
    return null
  }
}

/** Stores the text; null removes the key. */
export function writeStoredText(
  key: string,
  text: string | null,
  area: StorageArea = 'local',
): boolean {
  try {
    if (text === null) open(area).removeItem(key)
    else open(area).setItem(key, text)
    return true
  } catch {
    return false
  }
}

/** How many characters the local storage holds. */
export function storedLength(): number {
  try {
    const entries = Object.entries(open('local'))
    return entries.reduce((sum, [key, text]) => sum + key.length + text.length, 0)
  } catch {
    return 0
  }
}

/** The parsed value, or undefined for a missing key and for a text that is no JSON. */
export function readStoredJson(key: string, area: StorageArea = 'local'): unknown {
  const text = readStoredText(key, area)
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

export function writeStoredJson(key: string, value: unknown, area: StorageArea = 'local'): boolean {
  return writeStoredText(key, JSON.stringify(value), area)
}

function open(area: StorageArea): Storage {
  return area === 'local' ? window.localStorage : window.sessionStorage
}
