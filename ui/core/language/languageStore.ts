import type { QuorvaneDesktop } from '../../../contract/bridge.ts'
import type { AppLanguage } from '../../../contract/desktop.ts'
import { desktopBridge } from '../desktop.ts'
import { readStoredText, writeStoredText } from '../storage.ts'
import { loadDictionary, loadedDictionary } from './dictionary.ts'

export const APP_LANGUAGE_STORAGE_KEY = 'quorvane-app-language-v1'

/** What the page shows: Korean until the texts of another language are there. */
let language: AppLanguage = 'ko'
/** What was asked for last. A language whose texts arrive after that is not shown any more. */
let wanted: AppLanguage = 'ko'
/** Counts changes and choices, so that a late answer of the host overrides neither. */
let languageChangeCount = 0
const subscribers = new Set<() => void>()
let stopListening: (() => void) | null = null

/** Ends when the page can be drawn in the language it starts with. Never fails. */
export const initialLanguageReady: Promise<void> = applyAppLanguage(readInitialAppLanguage())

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

/** Fails, and changes nothing, when the texts don't arrive or the desktop host cannot save the choice. */
export async function setAppLanguage(next: AppLanguage): Promise<void> {
  if (!isAppLanguage(next)) throw new TypeError('Unsupported app language')
  want(next)
  if (lacksTexts(next)) await loadDictionary()
  if (wanted === next) await desktopBridge()?.setAppLanguage(next)
  if (wanted !== next) return
  writeStoredText(APP_LANGUAGE_STORAGE_KEY, next)
  show(next)
}

/** For the page that is opened next; this one stays as it is. */
export function rememberAppLanguage(next: AppLanguage): void {
  writeStoredText(APP_LANGUAGE_STORAGE_KEY, next)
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

/** Takes over a language that was chosen earlier or elsewhere. */
async function applyAppLanguage(next: AppLanguage): Promise<void> {
  want(next)
  try {
    if (lacksTexts(next)) await loadDictionary()
  } catch {
    // The page keeps the language it has.
    return
  }
  if (wanted === next) show(next)
}

function want(next: AppLanguage): void {
  wanted = next
  languageChangeCount += 1
}

function lacksTexts(next: AppLanguage): boolean {
  return next === 'en' && !loadedDictionary()
}

function show(next: AppLanguage): void {
  if (next === language) return
  language = next
  for (const notify of [...subscribers]) notify()
}

/** A page never writes to the source it follows: two windows would pass their languages to and fro. */
function followOtherWindows(): () => void {
  const bridge = desktopBridge()
  return bridge ? followHost(bridge) : followStorage()
}

function followStorage(): () => void {
  const handleStorage = ({ key, newValue }: StorageEvent) => {
    if (key === APP_LANGUAGE_STORAGE_KEY && isAppLanguage(newValue)) void applyAppLanguage(newValue)
  }
  window.addEventListener('storage', handleStorage)
  return () => window.removeEventListener('storage', handleStorage)
}

/** The host tells every window of a change, also of one in its own menu. */
function followHost(bridge: QuorvaneDesktop): () => void {
  const takeOver = (saved: unknown) => {
    if (!isAppLanguage(saved)) return
    // The next start reads it, before the host can answer.
    writeStoredText(APP_LANGUAGE_STORAGE_KEY, saved)
    void applyAppLanguage(saved)
  }
  const stop = bridge.onAppLanguageChanged(takeOver)
  const countWhenAsked = languageChangeCount
  bridge.getAppLanguage().then(
    (saved) => {
      if (languageChangeCount === countWhenAsked) takeOver(saved)
    },
    // The page keeps the language it started with.
    () => {},
  )
  return stop
}
