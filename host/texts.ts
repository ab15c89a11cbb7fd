import type { AppLanguage } from '../contract/desktop.ts'
import english from './locales/en.json' with { type: 'json' }

const englishTexts: Readonly<Record<string, string>> = english

let currentLanguage: AppLanguage = 'ko'

/** The host's text in the current language, its `{name}` placeholders filled from `values`. */
export function nativeText(source: string, values: Readonly<Record<string, unknown>> = {}): string {
  const text = currentLanguage === 'en' ? (englishTexts[source] ?? source) : source
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : placeholder,
  )
}

export function getNativeLanguage(): AppLanguage {
  return currentLanguage
}

/** Only the language controller calls this: a language counts once it is saved. */
export function setNativeLanguage(language: AppLanguage): void {
  currentLanguage = language
}
