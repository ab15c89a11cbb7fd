import type { AppLanguage } from '../../../contract/desktop.ts'
import { getCurrentAppLanguage } from './languageStore.ts'

/** Every component that shows text calls this first, so that it follows the language. */
export function useAppLanguage(): AppLanguage {
  return getCurrentAppLanguage()
}
