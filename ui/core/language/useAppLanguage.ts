import { useSyncExternalStore } from 'react'
import type { AppLanguage } from '../../../contract/desktop.ts'
import { getCurrentAppLanguage, subscribeAppLanguage } from './languageStore.ts'
import { translate } from './translate.ts'

/** Every component that shows text calls this first, so that it follows the language. */
export function useAppLanguage(): AppLanguage {
  return useSyncExternalStore(subscribeAppLanguage, getCurrentAppLanguage, writtenLanguage)
}

/** Pages that the build writes are taken over in the language they were written in. */
const writtenLanguage = (): AppLanguage => 'ko'

/** `translate`, for a component that follows the language and wants the function itself. */
export function useTranslator(): typeof translate {
  useAppLanguage()
  return translate
}
