import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useRecentlyAddedKeys } from './useRecentlyAddedKeys.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** Each letter is a key; both functions answer with those that are highlighted. */
function showList(first: string) {
  const { result, rerender } = renderHook(
    ({ keys, active, scope }) => useRecentlyAddedKeys([...keys], 1000, active, scope),
    { initialProps: { keys: first, active: true, scope: 1 } },
  )
  return {
    change: (keys: string, { active = true, scope = 1 } = {}) => {
      rerender({ keys, active, scope })
      return [...result.current].join('')
    },
    wait: (ms: number) => {
      act(() => vi.advanceTimersByTime(ms))
      return [...result.current].join('')
    },
  }
}

it('highlights what a reload adds for a second, from its last arrival', () => {
  const { change, wait } = showList('a')
  expect(change('a')).toBe('')
  expect(change('abc')).toBe('bc')
  wait(600)
  change('ab')
  expect(change('abc')).toBe('bc')
  expect([wait(400), wait(600)]).toEqual(['c', ''])
})

it('compares the list after loading with the one before it', () => {
  const { change } = showList('a')
  expect(change('', { active: false })).toBe('')
  expect(change('ab', { active: false })).toBe('')
  expect(change('ab')).toBe('b')
})

it('takes the first list of another scope as it is', () => {
  const { change } = showList('a')
  change('ab')
  expect(change('ab', { scope: 2, active: false })).toBe('')
  expect(change('xy', { scope: 2 })).toBe('')
  expect(change('xyz', { scope: 2 })).toBe('z')
})
