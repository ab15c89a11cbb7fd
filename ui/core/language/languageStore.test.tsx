import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import type { AppLanguage } from '../../../contract/desktop.ts'
import { stubDesktop } from '../testing/stubDesktop.ts'

const KEY = 'quorvane-app-language-v1'
const DICTIONARY = '../../i18n/englishDictionary.ts'

afterEach(() => {
  cleanup()
  localStorage.clear()
  stubDesktop(null)
  vi.doUnmock(DICTIONARY)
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

/** What is on its way, such as the English texts, has arrived and is drawn. */
const settle = () => act(() => vi.dynamicImportSettled())

function changeInOtherWindow(newValue: AppLanguage) {
  window.dispatchEvent(new StorageEvent('storage', { key: KEY, newValue }))
}

function Shown({ useAppLanguage }: { readonly useAppLanguage: () => AppLanguage }) {
  return <p>{useAppLanguage()}</p>
}

async function loadStore() {
  vi.resetModules()
  const store = await import('./languageStore.ts')
  const { useAppLanguage } = await import('./useAppLanguage.ts')
  await store.initialLanguageReady
  return { ...store, useAppLanguage }
}

describe('the language at the start', () => {
  it.each([
    [null, null, 'ko'],
    ['en', 'ko', 'en'],
    ['EN', 'en', 'en'],
    ['english', 'de', 'ko'],
  ])('stored %j, host %j: %s', async (stored, initial, expected) => {
    if (stored) localStorage.setItem(KEY, stored)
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
    await settle()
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

  it('follows the host alone, and stays when the host cannot save', async () => {
    const host = stubHost('ko', 'ko')
    host.bridge.setAppLanguage.mockRejectedValue(new Error('disk full'))
    const { useAppLanguage, setAppLanguage, getAppLocale } = await loadStore()
    render(<Shown useAppLanguage={useAppLanguage} />)
    await expect(setAppLanguage('en')).rejects.toThrow('disk full')
    expect(getAppLocale()).toBe('ko-KR')

    await act(async () => {
      for (const tell of host.listeners) tell('en')
      changeInOtherWindow('ko')
      host.answer()
    })
    expect(screen.getByText('en')).toBeTruthy()
    expect([getAppLocale(), localStorage.getItem(KEY)]).toEqual(['en-US', 'en'])
  })

  it('follows the other tabs of a browser without writing back', async () => {
    const { useAppLanguage } = await loadStore()
    render(<Shown useAppLanguage={useAppLanguage} />)
    changeInOtherWindow('en')
    await settle()
    expect(screen.getByText('en')).toBeTruthy()
    expect(localStorage.getItem(KEY)).toBeNull()
  })

  it('is the one asked for last, also when English texts arrive after that', async () => {
    const { useAppLanguage, setAppLanguage } = await loadStore()
    render(<Shown useAppLanguage={useAppLanguage} />)
    changeInOtherWindow('en')
    await Promise.all([setAppLanguage('en'), setAppLanguage('ko')])
    await settle()
    expect(screen.getByText('ko')).toBeTruthy()
    expect(localStorage.getItem(KEY)).toBe('ko')
  })

  it('stays, here and in the host, when the English texts do not arrive', async () => {
    vi.doMock(DICTIONARY, () => Promise.reject(new Error('offline')))
    const host = stubHost('ko', 'ko')
    const { setAppLanguage, getCurrentAppLanguage } = await loadStore()
    await expect(setAppLanguage('en')).rejects.toThrow()
    expect([getCurrentAppLanguage(), localStorage.getItem(KEY)]).toEqual(['ko', null])
    expect(host.bridge.setAppLanguage).not.toHaveBeenCalled()
  })
})
