import type { AppLanguage } from '../../../contract/desktop.ts'
import { desktopBridge } from '../desktop.ts'
import { readStoredText, writeStoredText } from '../storage.ts'

export const APP_LANGUAGE_STORAGE_KEY = 'quorvane-app-language-v1'

let language = readInitialAppLanguage()
/** Counts changes and choices, so that a late answer of the host overrides neither. */
let languageChangeCount = 0
const subscribers = new Set<() => void>()
let stopListening: (() => void) | null = null

export function getCurrentAppLanguage(): AppLanguage {
  return language
}

/** The locale of every number and date that is shown. */
export function getAppLocale(): 'ko-KR' | 'en-US' {
  return language === 'en' ? 'en-US' : 'ko-KR'
}

export function isAppLanguage(value: unknown): value is AppLanguage {
  return value === 'ko' || value === 'en'
}

/** Fails, and changes nothing, when the desktop host cannot save the choice. */
export async function setAppLanguage(next: AppLanguage): Promise<void> {
  if (!isAppLanguage(next)) throw new TypeError('Unsupported app language')
  languageChangeCount += 1
  await desktopBridge()?.setAppLanguage(next)
  applyAppLanguage(next)
}

/** The callback runs after every change; the returned function ends that. */
export function subscribeAppLanguage(onChange: () => void): () => void {
  subscribers.add(onChange)
  stopListening ??= followOtherWindows()
  return () => {
    subscribers.delete(onChange)
    if (subscribers.size > 0) return
    stopListening?.()
    stopListening = null
  }
}

function readInitialAppLanguage(): AppLanguage {
  const candidates = [readStoredText(APP_LANGUAGE_STORAGE_KEY), desktopBridge()?.initialLanguage]
  return candidates.find(isAppLanguage) ?? 'ko'
}

function applyAppLanguage(next: unknown): void {
  if (!isAppLanguage(next)) return
  writeStoredText(APP_LANGUAGE_STORAGE_KEY, next)
  if (next === language) return
  languageChangeCount += 1
  language = next
  for (const notify of [...subscribers]) notify()
}

/** The language may change in another window, or in the menu of the desktop host. */
function followOtherWindows(): () => void {
  const handleStorage = (event: StorageEvent) => {
    if (event.key === APP_LANGUAGE_STORAGE_KEY) applyAppLanguage(event.newValue)
  }
  window.addEventListener('storage', handleStorage)
  const bridge = desktopBridge()
  const stopHostEvents = bridge?.onAppLanguageChanged(applyAppLanguage)
  if (bridge) void followSavedLanguage(bridge.getAppLanguage())
  return () => {
    window.removeEventListener('storage', handleStorage)
    stopHostEvents?.()
  }
}

async function followSavedLanguage(answer: Promise<AppLanguage>): Promise<void> {
  const countWhenAsked = languageChangeCount
  try {
    const saved = await answer
    if (languageChangeCount === countWhenAsked) applyAppLanguage(saved)
  } catch {
    // The page keeps the language it started with.
  }
}
