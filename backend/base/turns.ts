import { setImmediate as nextRound } from 'node:timers/promises'
import { Queues } from './queues.ts'

/**
 * Each caller has one read and one write in a round of the thread. Whoever reads or restores a huge
 * document forty times at once then keeps the others waiting for a few of these, not for all.
 */
export class Turns {
  readonly #reads = new Queues()
  readonly #writes = new Queues()

  /** Only the beginning is ordered: a read may go on to wait for another server. */
  waitToRead(caller: string): Promise<void> {
    return this.#reads.run(caller, () => nextRound())
  }

  /** Lasts until it is stored, or writes that pile up behind a long one would run without a break. */
  write<Result>(caller: string, store: () => Promise<Result>): Promise<Result> {
    return this.#writes.run(caller, () => nextRound().then(store))
  }
}
