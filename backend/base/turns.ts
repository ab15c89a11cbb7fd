import { setImmediate as nextRound } from 'node:timers/promises'
import { Queues } from './queues.ts'

/** Whoever makes calls, and how many of these take turns with those of others at once. */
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
    return this.#reads.run(name, () => this.waitForRound(), atOnce)
  }

  /** Lasts until it is stored, or bodies would pile up in memory, and writes behind a long one. */
  write<Result>({ name, atOnce }: Caller, work: () => Promise<Result>): Promise<Result> {
    return this.#writes.run(name, work, atOnce)
  }

  /** For a write whose body has arrived. */
  waitForRound(): Promise<void> {
    this.#last = this.#last.then(() => nextRound())
    return this.#last
  }
}
