import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { AppLanguage } from '../../../contract/desktop.ts'
import { stubDesktop } from '../testing/stubDesktop.ts'

afterEach(() => {
  cleanup()
  localStorage.clear()
  stubDesktop(null)
})

/** A host that saved `saved`; it answers when told to. */
function stubHost(initialLanguage: string, saved: AppLanguage) {
  let answer = () => {}
  const answered = new Promise<AppLanguage>((resolve) => {
    answer = () => resolve(saved)
  })
  const listeners = new Set<(language: AppLanguage) => void>()
  const bridge = {
    initialLanguage,
    getAppLanguage: vi.fn(() => answered),
    setAppLanguage: vi.fn(async (language: AppLanguage) => language),
    onAppLanguageChanged: (listener: (language: AppLanguage) => void) => {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
  stubDesktop(bridge)
  return { bridge, listeners, answer }
}

function Shown({ useAppLanguage }: { readonly useAppLanguage: () => AppLanguage }) {
  return <p>{useAppLanguage()}</p>
}

async function loadStore() {
  vi.resetModules()
  const store = await import('./languageStore.ts')
  const { useAppLanguage } = await import('./useAppLanguage.ts')
  return { ...store, useAppLanguage }
}

describe('the language at the start', () => {
  it.each([
    [null, null, 'ko'],
    ['en', 'ko', 'en'],
    ['EN', 'en', 'en'],
    ['english', 'de', 'ko'],
  ])('stored %j, host %j: %s', async (stored, initial, expected) => {
    if (stored) localStorage.setItem('quorvane-app-language-v1', stored)
    if (initial) stubHost(initial, 'ko')
    expect((await loadStore()).getCurrentAppLanguage()).toBe(expected)
  })
})

describe('the language while the page lives', () => {
  it('becomes what the host saved', async () => {
    const host = stubHost('ko', 'en')
    const { useAppLanguage } = await loadStore()
    render(<Shown useAppLanguage={useAppLanguage} />)
    await act(async () => host.answer())
    expect(screen.getByText('en')).toBeTruthy()
  })

  it('stays what the user chose before the host answered', async () => {
    const host = stubHost('ko', 'ko')
    const { useAppLanguage, setAppLanguage } = await loadStore()
    render(<Shown useAppLanguage={useAppLanguage} />)
    await act(() => setAppLanguage('en'))
    await act(async () => host.answer())
    expect(screen.getByText('en')).toBeTruthy()
    cleanup()
    expect(host.listeners.size).toBe(0)
  })

  it('follows other windows and stays when the host cannot save', async () => {
    const host = stubHost('ko', 'ko')
    host.bridge.setAppLanguage.mockRejectedValue(new Error('disk full'))
    const { useAppLanguage, setAppLanguage, getAppLocale } = await loadStore()
    render(<Shown useAppLanguage={useAppLanguage} />)
    await expect(setAppLanguage('en')).rejects.toThrow('disk full')
    expect(getAppLocale()).toBe('ko-KR')
    const key = 'quorvane-app-language-v1'
    act(() => void window.dispatchEvent(new StorageEvent('storage', { key, newValue: 'en' })))
    expect(screen.getByText('en')).toBeTruthy()
    expect(getAppLocale()).toBe('en-US')
  })
})
