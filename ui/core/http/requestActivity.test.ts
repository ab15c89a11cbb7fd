import { expect, it, vi } from 'vitest'
import { getRequestActivity, subscribeRequestActivity, trackRequest } from './requestActivity.ts'

it('tells how many tasks run, since when, and what the first labelled one says', async () => {
  vi.useFakeTimers({ now: 1_000 })
  const idle = getRequestActivity()
  const seen: unknown[] = []
  const unsubscribe = subscribeRequestActivity(() => seen.push(getRequestActivity()))

  let endFirst = () => {}
  const first = trackRequest(() => new Promise<void>((resolve) => (endFirst = resolve)))
  vi.advanceTimersByTime(500)
  let failSecond = (_error: Error) => {}
  const second = trackRequest(
    (update) => {
      update({ detail: '세부' })
      return new Promise<void>((_resolve, reject) => (failSecond = reject))
    },
    { label: '분석' },
  )
  vi.useRealTimers()

  endFirst()
  await first
  failSecond(new Error('멈춤'))
  await expect(second).rejects.toThrow('멈춤')

  expect(seen).toEqual([
    { activeCount: 1, startedAt: 1_000 },
    { activeCount: 2, startedAt: 1_000, label: '분석' },
    { activeCount: 2, startedAt: 1_000, label: '분석', detail: '세부' },
    { activeCount: 1, startedAt: 1_500, label: '분석', detail: '세부' },
    idle,
  ])
  expect(getRequestActivity()).toBe(idle)

  unsubscribe()
  await trackRequest(async () => {})
  expect(seen).toHaveLength(5)
})
