import { setImmediate as nextRound } from 'node:timers/promises'
import { Queues } from './queues.ts'

/** Whoever makes calls, and how many of these take turns with those of others at once. */
export interface Caller {
  readonly name: string
  readonly atOnce: number
}

export const MOST_ON_THE_WAY = 32 * 1024 * 1024

/**
 * One call begins in each round of the thread, and callers take turns: whoever reads a huge document forty
 * times at once keeps nobody else waiting for all of them. New connections and messages of other threads are
 * heard once a round, so a round must not last as long as one call of everybody.
 */
export class Turns {
  readonly #reads = new Queues()
  readonly #writes = new Queues()
  /** The size of each answer that has not left yet, by caller. */
  readonly #onTheWay = new Map<string, Map<Promise<void>, number>>()
  #last: Promise<void> = Promise.resolve()

  /** Only the beginning is ordered: a read may go on to wait for another server. */
  waitToRead({ name, atOnce }: Caller): Promise<void> {
    // After its round, by which the answer to the read before is counted.
    return this.#reads.run(
      name,
      () => this.waitForRound().then(() => this.waitForRoom(name)),
      atOnce,
    )
  }

  /** Lasts until it is stored, or bodies would pile up in memory, and writes behind a long one. */
  write<Result>({ name, atOnce }: Caller, work: () => Promise<Result>): Promise<Result> {
    return this.#writes.run(name, () => this.waitForRoom(name).then(work), atOnce)
  }

  /** An answer stays in memory until its caller has taken it, who can have only so much of that. */
  async carry(name: string, bytes: number, left: Promise<void>) {
    const answers = this.#onTheWay.get(name) ?? new Map<Promise<void>, number>()
    this.#onTheWay.set(name, answers)
    answers.set(left, bytes)
    await left
    answers.delete(left)
    if (answers.size === 0) this.#onTheWay.delete(name)
  }

  /** For a write whose body has arrived. */
  waitForRound(): Promise<void> {
    this.#last = this.#last.then(() => nextRound())
    return this.#last
  }

  /** Until the caller has taken enough of the answers to earlier calls. */
  async waitForRoom(name: string) {
    for (;;) {
      const answers = this.#onTheWay.get(name) ?? new Map<Promise<void>, number>()
      const bytes = [...answers.values()].reduce((sum, size) => sum + size, 0)
      if (bytes <= MOST_ON_THE_WAY) return
      await Promise.race(answers.keys())
    }
  }
}
