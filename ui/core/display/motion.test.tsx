import { afterEach, expect, it, vi } from 'vitest'
import { motionDurationMs } from './motion.ts'

afterEach(() => {
  vi.unstubAllGlobals()
  document.documentElement.removeAttribute('style')
})

it.each([
  ['.36s', false, 360],
  ['240ms', false, 240],
  ['', false, 320],
  ['.36s', true, 0],
])('"%s", reduced motion %s: %i ms', (value, reduced, duration) => {
  document.documentElement.style.setProperty('--ui-motion-test', value)
  vi.stubGlobal('matchMedia', () => ({ matches: reduced }))
  expect(motionDurationMs('--ui-motion-test', 320)).toBe(duration)
})
