import { setImmediate as nextRound } from 'node:timers/promises'
import { expect, onTestFinished, test, vi } from 'vitest'
import { Database } from '../database/database.ts'
import type { Departure } from './departures.ts'
import { type Caller, MOST_ON_THE_WAY, Turns } from './turns.ts'

const anna: Caller = { name: 'anna', atOnce: 1 }
const ben: Caller = { name: 'ben', atOnce: 1 }
const office: Caller = { name: '10.0.0.1', atOnce: 3 }

const untilOver = (over: Promise<void>): Departure => ({ over, taken: () => 0, hangUp: () => {} })

/** How many more are done after each round, until all are. */
async function countByRound(works: readonly Promise<unknown>[]) {
  let done = 0
  for (const work of works) void work.then(() => done++)
  const counts: number[] = []
  for (let before = 0; before < works.length; before = done) {
    await nextRound()
    if (done > before) counts.push(done - before)
  }
  return counts
}

test('callers take turns, and one address is only as many of them as it may be', async () => {
  const turns = new Turns()
  const order: string[] = []
  const ask = (caller: Caller, count: number) =>
    Array.from({ length: count }, () => turns.read(caller, async () => order.push(caller.name)))
  await Promise.all([...ask(anna, 3), ...ask(office, 5), ...ask(ben, 1)])
  const { name } = office
  expect(order).toEqual(['anna', name, name, name, 'ben', 'anna', name, name, 'anna'])
})

test('one call begins in a round, whoever makes it, so that newcomers are heard in between', async () => {
  const turns = new Turns()
  const calls = [anna, ben, office, office].flatMap((caller) => [
    turns.read(caller, async () => undefined),
    turns.write(caller, () => turns.waitForRound()),
  ])
  expect(await countByRound(calls)).toEqual(Array(8).fill(1))
})

test('after a large read a small one begins, also one that came during it', async () => {
  const turns = new Turns()
  const order: string[] = []
  const read = (name: string, isLarge: boolean, meanwhile = () => {}) => {
    const work = async () => {
      order.push(name)
      meanwhile()
    }
    return turns.read({ name, atOnce: 1 }, work, isLarge)
  }
  const small: Promise<void>[] = []
  const comeLate = () => void small.push(read('small 1', false), read('small 2', false))
  await Promise.all([read('large 1', true, comeLate), read('large 2', true), read('large 3', true)])
  await Promise.all(small)
  expect(order).toEqual(['large 1', 'small 1', 'large 2', 'small 2', 'large 3'])
})

test('so do writes that piled up behind a long one', async () => {
  const database = new Database(':memory:')
  const long = database.takeTurn(() => nextRound())
  const writes = Array.from({ length: 5 }, () => database.write(() => undefined))
  await long
  expect(await countByRound(writes)).toEqual(Array(5).fill(1))
  await database.close()
})

test('who has not taken large answers waits with the next large one, and nobody else does', async () => {
  const turns = new Turns()
  const order: string[] = []
  let take = () => {}
  const taken = new Promise<void>((resolve) => (take = resolve))
  void turns.carry(anna, MOST_ON_THE_WAY + 1, untilOver(taken))
  const read = (caller: Caller, bytes: number) =>
    turns.read(caller, async (requireRoom) => {
      requireRoom(bytes)
      order.push(`${caller.name} reads ${bytes}`)
    })
  const calls = [
    read(anna, MOST_ON_THE_WAY),
    turns.write(anna, async () => order.push('anna writes')),
    read(ben, MOST_ON_THE_WAY),
    read(anna, 1),
  ]
  await Promise.all(calls.slice(2))
  await nextRound()
  expect(order).toEqual([`ben reads ${MOST_ON_THE_WAY}`, 'anna reads 1'])
  take()
  await Promise.all(calls)
  expect(order).toHaveLength(4)
})

test('whoever takes nothing gives way to a visitor who waits, however many follow, and slow readers stay', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const turns = new Turns()
  const hungUp = new Set<string>()
  const read = (name: string, taken = () => 0): Promise<void> =>
    turns.takeTurn('long reads', office, async () => {
      let end = () => {}
      const over = new Promise<void>((resolve) => (end = resolve))
      const hangUp = () => {
        hungUp.add(name)
        end()
        void nextRound().then(() => read(name, taken))
      }
      const bytes = (MOST_ON_THE_WAY * office.atOnce) / 5
      void turns.carry(office, bytes, { over, taken, hangUp })
    })
  let bytes = 0
  void read('slow', () => bytes++)
  void read('stalled')
  await vi.advanceTimersByTimeAsync(60_000)
  expect([...hungUp]).toEqual([])

  for (let count = 0; count < 30; count++) void read('stalled')
  await vi.advanceTimersByTimeAsync(60_000)
  let isServed = false
  void read('visitor').then(() => (isServed = true))
  await vi.advanceTimersByTimeAsync(4000)
  expect(isServed).toBe(true)
  expect([...hungUp]).toEqual(['stalled'])
})
