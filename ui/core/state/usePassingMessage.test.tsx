import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type PassingMessage, usePassingMessage } from './usePassingMessage.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it.each<[string, PassingMessage, string, string]>([
  ['the same message keeps its time', { text: 'a', tone: 'success' }, '', ''],
  ['another one gets its own', { text: 'b', tone: 'success' }, 'b', ''],
  ['an error stays', { text: 'b', tone: 'error' }, 'b', 'b'],
])('after a first message, %s', (_, second, soon, later) => {
  const { result } = renderHook(() => usePassingMessage())
  const textAfter = (ms: number) => {
    act(() => vi.advanceTimersByTime(ms))
    return result.current[0].text
  }
  act(() => result.current[1]({ text: 'a', tone: 'success' }))
  expect(textAfter(2000)).toBe('a')
  act(() => result.current[1](second))
  expect([textAfter(400), textAfter(2000)]).toEqual([soon, later])
})
