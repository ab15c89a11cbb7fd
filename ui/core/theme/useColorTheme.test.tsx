import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { THEME_STORAGE_KEY, useColorTheme } from './useColorTheme.ts'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

it('is one theme for all callers and windows, also where nothing can be stored', () => {
  const root = renderHook(useColorTheme).result
  const button = renderHook(useColorTheme).result
  const seen = () => [
    root.current.theme,
    document.documentElement.dataset.theme,
    localStorage.getItem(THEME_STORAGE_KEY),
  ]

  act(button.current.toggleTheme)
  expect(seen()).toEqual(['dark', 'dark', 'dark'])

  localStorage.setItem(THEME_STORAGE_KEY, 'light')
  act(() => void window.dispatchEvent(new StorageEvent('storage', { key: THEME_STORAGE_KEY })))
  expect(seen()).toEqual(['light', 'light', 'light'])

  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new Error('full')
  })
  act(button.current.toggleTheme)
  expect(seen()).toEqual(['dark', 'dark', 'light'])
})
