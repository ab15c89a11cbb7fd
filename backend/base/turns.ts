import { setImmediate as nextRound } from 'node:timers/promises'
import { Queues } from './queues.ts'

/** Whoever makes calls, and how many of these may wait for a turn beside those of others. */
export interface Caller {
  readonly name: string
  readonly atOnce: number
}

/**
 * One call begins in each round of the thread, and callers take turns: whoever reads a huge document forty
 * times at once keeps nobody else waiting for all of them. New connections and messages of other threads are
 * heard once a round, so a round must not last as long as one call of everybody.
 */
export class Turns {
  readonly #reads = new Queues()
  readonly #writes = new Queues()
  #last: Promise<void> = Promise.resolve()

  /** Only the beginning is ordered: a read may go on to wait for another server. */
  waitToRead({ name, atOnce }: Caller): Promise<void> {
    return this.#reads.run(name, () => this.#ownRound(), atOnce)
  }

  /** Lasts until it is stored, or writes that pile up behind a long one would run without a break. */
  write<Result>({ name, atOnce }: Caller, store: () => Promise<Result>): Promise<Result> {
    return this.#writes.run(name, () => this.#ownRound().then(store), atOnce)
  }

  #ownRound(): Promise<void> {
    this.#last = this.#last.then(() => nextRound())
    return this.#last
  }
}
