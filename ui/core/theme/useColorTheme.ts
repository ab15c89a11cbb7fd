import { useCallback, useLayoutEffect, useState } from 'react'
import { readStoredText, writeStoredText } from '../storage.ts'

export type ColorTheme = 'light' | 'dark'

/** Also read by `ui/public/theme.js`, before the first paint. */
export const THEME_STORAGE_KEY = 'lumidrift-theme-v2'

export interface ColorThemeState {
  readonly theme: ColorTheme
  readonly isDarkMode: boolean
  readonly toggleTheme: () => void
}

export function useColorTheme(): ColorThemeState {
  const [theme, setTheme] = useState<ColorTheme>(() =>
    readStoredText(THEME_STORAGE_KEY) === 'dark' ? 'dark' : 'light',
  )

  useLayoutEffect(() => {
    document.documentElement.dataset.theme = theme
    document.documentElement.style.colorScheme = theme
    writeStoredText(THEME_STORAGE_KEY, theme)
  }, [theme])

  const toggleTheme = useCallback(
    () => setTheme((current) => (current === 'dark' ? 'light' : 'dark')),
    [],
  )
  return { theme, isDarkMode: theme === 'dark', toggleTheme }
}
