import { expect, test } from 'vitest'
import { Queues } from './queues.ts'

test.each([1, 2])('never more than %i of one queue run at once', async (atOnce) => {
  const queues = new Queues()
  let running = 0
  let most = 0
  const pause = async (rounds: number) => {
    for (let round = 0; round < rounds; round += 1) await null
  }
  const works: Promise<void>[] = []
  // They end and begin at ever different distances.
  for (let count = 0; count < 2000; count += 1) {
    const work = async () => {
      running += 1
      most = Math.max(most, running)
      await pause((count * count) % 11)
      running -= 1
    }
    works.push(queues.run('anna', work, atOnce))
    await pause(((count * count) % 7) + (count % 50 === 0 ? 30 : 0))
  }
  await Promise.all(works)
  expect(most).toBe(atOnce)
})
