import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { format } from './format.ts'
import type { FormatOrder } from './orders.ts'
import { useFormatted } from './useFormatted.ts'

const OPTIONS = { kind: 'json', allowJsonLike: false } as const
let workers: HeldWorker[] = []

/** Answers when the test says so. */
class HeldWorker {
  onmessage: ((event: { data: unknown }) => void) | null = null
  onerror: ((event: Event) => void) | null = null
  readonly orders: FormatOrder[] = []
  readonly terminate = vi.fn()
  constructor() {
    workers.push(this)
  }
  postMessage(order: FormatOrder) {
    this.orders.push(order)
  }
}

beforeEach(() => {
  workers = []
  vi.useFakeTimers()
  vi.stubGlobal('Worker', HeldWorker)
})
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const open = (text: string) =>
  renderHook((present) => useFormatted(present, OPTIONS), { initialProps: text })
const pause = () => act(() => vi.advanceTimersByTimeAsync(1000))
const answer = (worker?: HeldWorker) =>
  act(async () => worker?.onmessage?.({ data: worker.orders.map(format).at(-1) }))

it('ends an overtaken run, and acts only on the answer for the present text', async () => {
  const { result, rerender, unmount } = open('[1]')
  const acted: unknown[] = []
  const press = () => result.current.withResult(({ formatted }) => acted.push(formatted?.text))
  await pause()
  press()
  rerender('2')
  rerender('23')
  await pause()
  expect(workers.map(({ orders }) => orders.map(({ text }) => text))).toEqual([['[1]'], ['23']])
  expect(workers[0]?.terminate).toHaveBeenCalled()
  await answer(workers[0])
  expect(result.current.isChecking).toBe(true)
  await answer(workers[1])
  expect(acted).toEqual([])

  rerender('234')
  press()
  await pause()
  expect(result.current.result.formatted?.text).toBe('23')
  await answer(workers[1])
  expect(acted).toEqual(['234'])
  unmount()
  expect(workers[1]?.terminate).toHaveBeenCalled()
})

it('tells of a worker that failed, and takes a new one for the next text', async () => {
  const { result, rerender } = open('1')
  await pause()
  await act(async () => workers[0]?.onerror?.(new Event('error')))
  expect(result.current.result.error?.message).toBe('입력 내용을 확인하지 못했습니다.')
  rerender('12')
  await pause()
  await answer(workers[1])
  expect(result.current).toMatchObject({ isChecking: false, result: { error: null } })
})
