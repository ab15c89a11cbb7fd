import { act, cleanup, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AnimatedCollapse } from './AnimatedCollapse.tsx'

const region = () => document.querySelector<HTMLElement>('.ui-collapse-grid')
const collapse = (open: boolean) => <AnimatedCollapse open={open}>text</AnimatedCollapse>
const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  vi.useFakeTimers()
  document.documentElement.style.setProperty('--ui-motion-disclosure', '.1s')
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  document.documentElement.removeAttribute('style')
})

it('paints the closed look before it opens, and empties itself after closing', async () => {
  const { rerender } = render(collapse(false))
  expect(region()).toBeNull()
  rerender(collapse(true))
  expect(region()?.dataset.open).toBe('false')
  await wait(50)
  expect(region()?.dataset.open).toBe('true')
  rerender(collapse(false))
  expect(region()?.hasAttribute('inert')).toBe(true)
  await wait(123)
  expect(region()).not.toBeNull()
  await wait(1)
  expect(region()).toBeNull()
})

it('ends in the last state asked for', async () => {
  const { rerender } = render(collapse(true))
  rerender(collapse(false))
  await wait(50)
  rerender(collapse(true))
  await wait(500)
  expect(region()?.dataset.open).toBe('true')
  rerender(collapse(false))
  rerender(collapse(true))
  rerender(collapse(false))
  await wait(500)
  expect(region()).toBeNull()
})

it('does not move for people who prefer reduced motion', () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  const { rerender } = render(collapse(false))
  rerender(collapse(true))
  expect(region()?.dataset.open).toBe('true')
  rerender(collapse(false))
  expect(region()).toBeNull()
})
