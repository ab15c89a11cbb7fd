import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { enableAutoHideScrollbars } from './autoHideScrollbars.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('marks what scrolls until 0.8 s after its last movement', () => {
  const pane = document.body.appendChild(document.createElement('div'))
  const disable = enableAutoHideScrollbars()
  pane.dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(700)
  pane.dispatchEvent(new Event('scroll'))
  vi.advanceTimersByTime(700)
  expect(pane.dataset.desktopScrolling).toBe('true')
  vi.advanceTimersByTime(100)
  expect(pane.dataset).not.toHaveProperty('desktopScrolling')

  pane.dispatchEvent(new Event('scroll'))
  disable()
  expect(pane.dataset).not.toHaveProperty('desktopScrolling')
  pane.dispatchEvent(new Event('scroll'))
  expect(pane.dataset).not.toHaveProperty('desktopScrolling')
})
