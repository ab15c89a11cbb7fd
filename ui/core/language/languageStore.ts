import type { AppLanguage } from '../../../contract/desktop.ts'

export function getCurrentAppLanguage(): AppLanguage {
  return 'ko'
}

/** The locale of every number and date that is shown. */
export function getAppLocale(): 'ko-KR' | 'en-US' {
  return getCurrentAppLanguage() === 'en' ? 'en-US' : 'ko-KR'
}
