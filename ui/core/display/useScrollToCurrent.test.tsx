import { cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useScrollToCurrent } from './useScrollToCurrent.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('goes to the row that was chosen, and back to it after a search', () => {
  const list = document.createElement('div')
  list.innerHTML = '<b aria-current="true"></b>'
  const scrollIntoView = vi.fn()
  Object.assign(list.firstChild ?? {}, { scrollIntoView })
  const { rerender } = renderHook(
    ([chosen, isSearching]) => useScrollToCurrent({ current: list }, chosen, isSearching),
    { initialProps: [null, false] as [chosen: string | null, isSearching: boolean] },
  )
  const scrollsAt = (chosen: string, isSearching: boolean) => {
    scrollIntoView.mockClear()
    rerender([chosen, isSearching])
    vi.advanceTimersByTime(100)
    return scrollIntoView.mock.calls.length > 0
  }
  expect(scrollsAt('first', false)).toBe(true)
  expect(scrollsAt('first', true)).toBe(false)
  expect(scrollsAt('second', true)).toBe(true)
  expect(scrollsAt('second', false)).toBe(true)
  expect(scrollsAt('second', false)).toBe(false)
})
