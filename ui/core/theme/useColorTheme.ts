import { useLayoutEffect, useSyncExternalStore } from 'react'
import { readStoredText, writeStoredText } from '../storage.ts'

export type ColorTheme = 'light' | 'dark'

/** Also read by `ui/public/theme.js`, before the first paint. */
export const THEME_STORAGE_KEY = 'lumidrift-theme-v2'

export interface ColorThemeState {
  readonly theme: ColorTheme
  readonly isDarkMode: boolean
  readonly toggleTheme: () => void
}

const listeners = new Set<() => void>()
/** The choice, where the storage would not take it. */
let unstored: ColorTheme | null = null

/** One theme for all callers and all windows. */
export function useColorTheme(): ColorThemeState {
  const theme = useSyncExternalStore(subscribe, currentTheme, (): ColorTheme => 'light')
  useLayoutEffect(() => {
    document.documentElement.dataset.theme = theme
    document.documentElement.style.colorScheme = theme
  }, [theme])
  return { theme, isDarkMode: theme === 'dark', toggleTheme }
}

function currentTheme(): ColorTheme {
  return unstored ?? (readStoredText(THEME_STORAGE_KEY) === 'dark' ? 'dark' : 'light')
}

function toggleTheme(): void {
  const next = currentTheme() === 'dark' ? 'light' : 'dark'
  unstored = writeStoredText(THEME_STORAGE_KEY, next) ? null : next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  window.addEventListener('storage', listener)
  return () => {
    listeners.delete(listener)
    window.removeEventListener('storage', listener)
  }
}
