import { setImmediate as nextRound } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { Database } from './database.ts'
import { type Caller, type Departure, MOST_ON_THE_WAY, Turns } from './turns.ts'

const anna: Caller = { name: 'anna', atOnce: 1, connection: '1' }
const ben: Caller = { name: 'ben', atOnce: 1, connection: '2' }
const office: Caller = { name: '10.0.0.1', atOnce: 3, connection: '3' }

const leaving = (over: Promise<void>): Departure => ({ over, hurry: () => {} })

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

test('so do writes that piled up behind a long one', async () => {
  const database = new Database(':memory:')
  const long = database.takeTurn(() => nextRound())
  const writes = Array.from({ length: 5 }, () => database.write(() => undefined))
  await long
  expect(await countByRound(writes)).toEqual(Array(5).fill(1))
  await database.close()
})

test('who has not taken large answers waits with the next call, and nobody else does', async () => {
  const turns = new Turns()
  const order: string[] = []
  let take = () => {}
  const taken = new Promise<void>((resolve) => (take = resolve))
  void turns.carry(anna, MOST_ON_THE_WAY, leaving(taken))
  await turns.read(anna, async () => undefined)
  void turns.carry(anna, 1, leaving(taken))
  const calls = [
    turns.read(anna, async () => order.push('anna reads')),
    turns.write(anna, async () => order.push('anna writes')),
    turns.read(ben, async () => order.push('ben reads')),
  ]
  await calls[2]
  await nextRound()
  expect(order).toEqual(['ben reads'])
  take()
  await Promise.all(calls)
  expect(order).toHaveLength(3)
})

test('who shares an address waits only with large answers, and when all from there have taken too little', async () => {
  const turns = new Turns()
  const never = () => leaving(new Promise<void>(() => {}))
  const visitor = (connection: string) => ({ ...office, connection })
  const isWaiting = async (caller: Caller, bytes: number) => {
    let hasRead = false
    void turns
      .read(caller, async () => turns.requireRoom(caller, bytes))
      .then(() => (hasRead = true))
    for (let round = 0; round < 5; round++) await nextRound()
    return !hasRead
  }
  void turns.carry(visitor('stalled'), MOST_ON_THE_WAY + 1, never())
  // As many calls as the address may have at once, none of which keeps a place.
  for (let call = 0; call < office.atOnce; call++) {
    expect(await isWaiting(visitor('stalled'), 1)).toBe(true)
  }
  expect(await isWaiting(visitor('other'), MOST_ON_THE_WAY)).toBe(false)
  void turns.carry(visitor('stalled, too'), MOST_ON_THE_WAY * 2, never())
  expect(await isWaiting(visitor('other'), MOST_ON_THE_WAY)).toBe(true)
  // Behind that one, no more answers are made in vain.
  expect(await isWaiting(visitor('other'), 1)).toBe(true)
  expect(await isWaiting(visitor('new'), 1)).toBe(false)
  expect(await isWaiting(ben, MOST_ON_THE_WAY)).toBe(false)
})

test('only answers that somebody waits for have to hurry', async () => {
  const turns = new Turns()
  const hurried: string[] = []
  const carry = (connection: string, bytes: number) =>
    void turns.carry({ ...office, connection }, bytes, {
      over: new Promise<void>(() => {}),
      hurry: () => hurried.push(connection),
    })
  const read = async (connection: string, bytes: number) => {
    const caller = { ...office, connection }
    void turns.read(caller, async () => turns.requireRoom(caller, bytes))
    for (let round = 0; round < 5; round++) await nextRound()
    return hurried.splice(0)
  }
  carry('slow', 1)
  carry('stalled', MOST_ON_THE_WAY + 1)
  expect(await read('new', MOST_ON_THE_WAY)).toEqual([])
  expect(await read('stalled', 1)).toEqual(['stalled'])
  carry('stalled, too', MOST_ON_THE_WAY * 2)
  expect(await read('new', MOST_ON_THE_WAY)).toEqual(['slow', 'stalled', 'stalled, too'])
})
