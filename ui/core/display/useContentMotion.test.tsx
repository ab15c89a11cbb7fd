import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useContentMotion } from './useContentMotion.ts'

beforeEach(() => {
  vi.useFakeTimers()
  document.documentElement.style.setProperty('--ui-motion-content', '.3s')
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  document.documentElement.removeAttribute('style')
})

const show = () => renderHook((key: string) => useContentMotion(key), { initialProps: 'a' })
const nextFrame = () => act(() => void vi.advanceTimersToNextFrame())
const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms))

it('moves a new element at once; another key begins again, held back for a frame', () => {
  const { result, rerender } = show()
  const seen = [result.current]
  for (const step of [
    nextFrame,
    () => wait(200),
    () => rerender('b'),
    nextFrame,
    () => wait(331),
    () => wait(1),
  ]) {
    step()
    seen.push(result.current)
  }
  const [waiting, moving] = ['ui-detail-enter-waiting', 'ui-detail-enter']
  expect(seen).toEqual([moving, moving, moving, waiting, moving, moving, undefined])
})

it('shows content at once to people who prefer reduced motion', () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const { result, rerender } = show()
  rerender('b')
  expect(result.current).toBeUndefined()
  nextFrame()
  expect(result.current).toBeUndefined()
})
