import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Id } from '../../../contract/api/common.ts'
import { createApiError, isApiReadCancelled } from './apiError.ts'
import { prepareCall } from './preparedCall.ts'
import { ApiReadCache } from './readCache.ts'

const categoriesOf = (workspaceId: Id) =>
  prepareCall('GET /api/workspaces/:workspaceId/categories', { workspaceId })
const CATEGORIES = categoriesOf(3)
const RECEIVED = prepareCall('GET /api/received-shared-documents', {})
const NOTIFICATIONS = prepareCall('GET /api/notifications', {})
const CANCELLED = { name: 'AbortError', message: '조회가 취소되었습니다.' }

let now: number
let cache: ApiReadCache

beforeEach(() => {
  now = 0
  cache = new ApiReadCache({ now: () => now, maxEntries: 3, maxBytes: 400 })
  cache.changeOwner(true)
})

afterEach(() => vi.useRealTimers())

/** A backend whose answers are numbered. */
function numbered() {
  let count = 0
  return vi.fn(async (_signal: AbortSignal) => ({ number: ++count }))
}

/** A backend that answers when told to. */
function waiting() {
  const calls: {
    readonly signal: AbortSignal
    readonly answer: (value: unknown) => void
    readonly fail: (error: unknown) => void
  }[] = []
  const fetchAnswer = (signal: AbortSignal) =>
    new Promise<unknown>((answer, fail) => calls.push({ signal, answer, fail }))
  return { calls, fetchAnswer }
}

describe('a kept answer', () => {
  it.each([
    { age: 9_999, requests: 1, shown: 1 },
    { age: 10_000, requests: 2, shown: 2 },
    { age: 1_999, refreshing: true, requests: 1, shown: 1 },
    { age: 2_000, refreshing: true, requests: 2, shown: 1, later: 2 },
    { age: 29_999, refreshing: true, requests: 2, shown: 1, later: 2 },
    { age: 30_000, refreshing: true, requests: 2, shown: 2 },
    { age: 1, fresh: true, requests: 2, shown: 2 },
  ])('of $age ms, refreshing: $refreshing, fresh: $fresh', async (row) => {
    const backend = numbered()
    await cache.read(CATEGORIES, backend)
    now = row.age
    const onRevalidated = row.refreshing ? vi.fn() : undefined
    const onHit = vi.fn()
    const answer = await cache.read(CATEGORIES, backend, { fresh: row.fresh, onRevalidated }, onHit)
    expect(answer).toEqual({ number: row.shown })
    expect(backend).toHaveBeenCalledTimes(row.requests)
    expect(onHit).toHaveBeenCalledTimes(row.shown === 1 ? 1 : 0)
    await expect
      .poll(() => onRevalidated?.mock.calls ?? [])
      .toEqual(row.later ? [[{ number: row.later }]] : [])
    // Whatever came last is what the next reader gets.
    expect(await cache.read(CATEGORIES, backend)).toEqual({ number: row.requests })
  })

  it.each([
    ['as it came', '{"names":["a"]}'],
    ['of the demo', null],
  ])('%s belongs to each reader alone', async (_, text) => {
    const backend = vi.fn(async (_signal: AbortSignal, onText: (text: string) => void) => {
      if (text) onText(text)
      return { names: ['a'] }
    })
    const [first, second] = await Promise.all([
      cache.read(CATEGORIES, backend),
      cache.read(CATEGORIES, backend),
    ])
    first.names.push('b')
    const third = await cache.read(CATEGORIES, backend)
    third.names.push('c')
    expect([second, await cache.read(CATEGORIES, backend)]).toEqual([
      { names: ['a'] },
      { names: ['a'] },
    ])
    expect(backend).toHaveBeenCalledOnce()
  })

  it('goes with the change of its workspace, and with any when it has none', async () => {
    const calls = [CATEGORIES, categoriesOf(8), RECEIVED]
    const backend = numbered()
    for (const call of calls) await cache.read(call, backend)
    cache.invalidate(3)
    for (const call of calls) await cache.read(call, backend)
    expect(backend).toHaveBeenCalledTimes(5)
  })

  it('makes room: the least recently used goes first, a very large one is never kept', async () => {
    const backend = vi.fn(async () => 'x')
    const read = (workspaceId: Id) => cache.read(categoriesOf(workspaceId), backend)
    for (const id of [1, 2, 3, 1, 4]) await read(id)
    backend.mockClear()
    await read(1)
    expect(backend).not.toHaveBeenCalled()
    await read(2)
    expect(backend).toHaveBeenCalledOnce()

    const large = vi.fn(async () => 'x'.repeat(100))
    for (let reads = 0; reads < 2; reads++) await cache.read(categoriesOf(9), large)
    expect(large).toHaveBeenCalledTimes(2)
  })

  it('is never one of a call that is not listed', async () => {
    const backend = numbered()
    await cache.read(NOTIFICATIONS, backend)
    expect(await cache.read(NOTIFICATIONS, backend)).toEqual({ number: 2 })
  })
})

describe('a change', () => {
  it('keeps out what was asked for before it and while it is under way', async () => {
    const { calls, fetchAnswer } = waiting()
    const read = async (answer: string) => {
      const count = calls.length
      const reading = cache.read(CATEGORIES, fetchAnswer)
      expect(calls).toHaveLength(count + 1)
      calls[count]?.answer(answer)
      return reading
    }
    const early = cache.read(CATEGORIES, fetchAnswer)
    cache.beginMutation()
    await read('during')
    await read('still during')
    cache.endMutation()
    calls[0]?.answer('outdated')
    expect(await early).toBe('outdated')
    await read('after')
    expect(await cache.read(CATEGORIES, fetchAnswer)).toBe('after')
  })

  it('of the user ends every read, and nothing is kept for nobody', async () => {
    const { calls, fetchAnswer } = waiting()
    const reads = [cache.read(CATEGORIES, fetchAnswer), cache.read(NOTIFICATIONS, fetchAnswer)]
    cache.changeOwner(false)
    for (const read of reads) await expect(read).rejects.toMatchObject(CANCELLED)
    expect(calls.every(({ signal }) => signal.aborted)).toBe(true)

    const backend = numbered()
    await cache.read(CATEGORIES, backend)
    expect(await cache.read(CATEGORIES, backend)).toEqual({ number: 2 })
  })
})

describe('a shared request', () => {
  it('runs until nobody waits for it', async () => {
    const { calls, fetchAnswer } = waiting()
    const [one, two] = [new AbortController(), new AbortController()]
    const first = cache.read(CATEGORIES, fetchAnswer, { signal: one.signal })
    const second = cache.read(CATEGORIES, fetchAnswer, { signal: two.signal })
    one.abort()
    await expect(first).rejects.toMatchObject(CANCELLED)
    expect(calls[0]?.signal.aborted).toBe(false)
    two.abort()
    await expect(second).rejects.toMatchObject(CANCELLED)
    expect(calls[0]?.signal.aborted).toBe(true)

    const next = cache.read(CATEGORIES, fetchAnswer)
    expect(calls).toHaveLength(2)
    calls[1]?.answer('new')
    expect(await next).toBe('new')
    await expect(cache.read(CATEGORIES, fetchAnswer, { signal: one.signal })).rejects.toMatchObject(
      CANCELLED,
    )
  })

  it('fails for all after 30 seconds', async () => {
    vi.useFakeTimers()
    const { calls, fetchAnswer } = waiting()
    const reads = [cache.read(CATEGORIES, fetchAnswer), cache.read(CATEGORIES, fetchAnswer)]
    const results = Promise.allSettled(reads)
    await vi.advanceTimersByTimeAsync(29_999)
    expect(calls.map(({ signal }) => signal.aborted)).toEqual([false])
    await vi.advanceTimersByTimeAsync(1)
    const reason = {
      name: 'TimeoutError',
      message: '조회 시간이 초과되었습니다. 다시 시도해 주세요.',
    }
    expect(await results).toMatchObject([{ reason }, { reason }])
    expect(calls[0]?.signal.aborted).toBe(true)
  })
})

describe('a refresh in the background', () => {
  const refused = createApiError('권한이 없습니다.', 403, CATEGORIES.path)
  const broken = createApiError('멈춤', 500, CATEGORIES.path)

  it.each([
    { name: 'a failure', error: broken, reported: true },
    { name: 'a failure after a change', error: broken, change: true, reported: false },
    { name: 'a refusal, which empties the cache', error: refused, change: true, reported: true },
    { name: 'a failure nobody waits for', error: broken, left: true, reported: false },
    { name: 'a failure for another user', error: refused, user: true, reported: false },
  ])('reports $name: $reported', async ({ error, change, left, user, reported }) => {
    await cache.read(CATEGORIES, async () => 'old')
    now = 5_000
    const { calls, fetchAnswer } = waiting()
    const caller = new AbortController()
    const onRevalidationError = vi.fn()
    const options = { signal: caller.signal, onRevalidated: () => {}, onRevalidationError }
    expect(await cache.read(CATEGORIES, fetchAnswer, options)).toBe('old')
    if (change) cache.invalidate()
    if (left) caller.abort()
    if (user) cache.changeOwner(true)
    calls[0]?.fail(error)
    await new Promise((resolve) => setTimeout(resolve))
    expect(onRevalidationError.mock.calls).toEqual(reported ? [[error]] : [])
  })

  it('hands nothing over that was asked for before a change', async () => {
    await cache.read(CATEGORIES, async () => 'old')
    now = 5_000
    const { calls, fetchAnswer } = waiting()
    const onRevalidated = vi.fn()
    await cache.read(CATEGORIES, fetchAnswer, { onRevalidated })
    cache.invalidate(3)
    calls[0]?.answer('outdated')
    await new Promise((resolve) => setTimeout(resolve))
    expect(onRevalidated).not.toHaveBeenCalled()
  })

  it('cannot reach a reader who left between the answer and its delivery', async () => {
    await cache.read(CATEGORIES, async () => 'old')
    const caller = new AbortController()
    const read = cache.read(CATEGORIES, numbered(), { signal: caller.signal })
    caller.abort()
    expect(isApiReadCancelled(await read.catch((error) => error))).toBe(true)
  })
})
