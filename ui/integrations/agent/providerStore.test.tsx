import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { readLocalAiProvider, saveLocalAiProvider, useLocalAiProvider } from './providerStore.ts'

afterEach(() => {
  cleanup()
  localStorage.clear()
})

test('each account and the demo have a choice of their own, and nobody has none', () => {
  localStorage.setItem('quorvane.local-ai-provider.v1', 'claude')
  const { result } = renderHook(() => useLocalAiProvider())
  act(() => saveLocalAiProvider('codex'))
  expect(result.current).toBeNull()

  signIn(7)
  act(() => saveLocalAiProvider('codex'))
  act(() => saveLocalAiProvider('claude', true))
  expect([result.current, readLocalAiProvider(true)]).toEqual(['codex', 'claude'])
  expect(localStorage.getItem('quorvane.local-ai-provider.v1')).toBeNull()
  signIn(8)
  expect(result.current).toBeNull()
  signIn(7)
  expect(result.current).toBe('codex')
  act(() => saveLocalAiProvider(null))
  expect(result.current).toBeNull()
})

test('a choice in another window arrives, and an unknown tool is none', () => {
  signIn(7)
  const { result } = renderHook(() => useLocalAiProvider())
  const key = 'quorvane.local-ai-provider.v2:7'
  for (const [stored, read] of [
    ['claude', 'claude'],
    ['other', null],
  ] as const) {
    localStorage.setItem(key, stored)
    act(() => void window.dispatchEvent(new StorageEvent('storage', { key })))
    expect(result.current).toBe(read)
  }
})

function signIn(id: number): void {
  const user = { id, username: 'a@team.example', displayName: 'A', demoMode: false }
  act(() => changeCurrentUser(user))
}
