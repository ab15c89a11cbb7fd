import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { KeyedBatchScheduler } from './batchScheduler.ts'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('runs the latest callback of each key once, 80 ms after the first event of a burst', () => {
  const runs: string[] = []
  const scheduler = new KeyedBatchScheduler()
  for (let event = 0; event < 50; event += 1) {
    scheduler.schedule('review', () => runs.push(`review ${event}`))
    vi.advanceTimersByTime(1)
  }
  scheduler.schedule('shares', () => runs.push('shares'))
  vi.advanceTimersByTime(29)
  expect(runs).toEqual([])
  vi.advanceTimersByTime(1)
  expect(runs).toEqual(['review 49', 'shares'])
})

it('runs nothing after it was disposed', () => {
  const run = vi.fn()
  const scheduler = new KeyedBatchScheduler()
  scheduler.schedule('review', run)
  scheduler.dispose()
  vi.runAllTimers()
  expect(run).not.toHaveBeenCalled()
})
