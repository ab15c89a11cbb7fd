import { setImmediate as nextRound } from 'node:timers/promises'
import { Queues } from './queues.ts'

/** Whoever makes calls, and how many of these take turns with those of others at once. */
export interface Caller {
  readonly name: string
  readonly atOnce: number
  /** Tells apart those who share a name. */
  readonly connection: string
}

/** An answer that its caller has yet to take. */
export interface Departure {
  /** Ends when it has left, or its connection is closed. */
  readonly over: Promise<void>
  /** Somebody waits for that: who takes nothing of it is soon hung up on. */
  readonly hurry: () => void
}

interface AnswerOnTheWay extends Departure {
  readonly connection: string
  readonly bytes: number
}

/** To one connection. A name may have as much on the way for each call that it may make at once. */
export const MOST_ON_THE_WAY = 32 * 1024 * 1024

/** Has room on every connection that takes its answers: nobody can lock out all who share their name. */
const SHORT_ANSWER = 64 * 1024

/** Ends a read whose answer turned out to be too long for now. */
const NO_ROOM = new Error('No room')

/**
 * One call begins in each round of the process, and callers take turns: whoever reads a huge document forty
 * times at once keeps nobody else waiting for all of them. New connections and messages of other processes are
 * heard once a round, so a round must not last as long as one call of everybody.
 */
export class Turns {
  readonly #queues = new Queues()
  /** What has not left yet, by the name of the caller. */
  readonly #onTheWay = new Map<string, Set<AnswerOnTheWay>>()
  #last: Promise<void> = Promise.resolve()

  /** `work` hands its answer to `requireRoom`, and is repeated when there was none. */
  async read<Result>(caller: Caller, work: () => Promise<Result>): Promise<Result> {
    const { name, atOnce } = caller
    do {
      await this.#waitForRoom(caller, true)
      await this.#queues.run(`reads ${name}`, () => this.waitForRound(), atOnce)
      // By the end of its round the answer to the read before is counted.
    } while (!this.#hasRoom(caller, true))
    try {
      return await work()
    } catch (error) {
      if (error !== NO_ROOM) throw error
    }
    // It counts from now on, so that no further answers are made in vain for its connection.
    let end = () => {}
    const over = new Promise<void>((resolve) => (end = resolve))
    void this.carry(caller, 1, { over, hurry: () => {} })
    return this.read(caller, work).finally(() => end())
  }

  requireRoom(caller: Caller, bytes: number) {
    if (!this.#hasRoom(caller, bytes <= SHORT_ANSWER)) throw NO_ROOM
  }

  /** Lasts until it is stored, or bodies would pile up in memory, and writes behind a long one. */
  write<Result>(
    caller: Caller,
    work: () => Promise<Result>,
    isAnswerShort = false,
  ): Promise<Result> {
    return this.takeTurn('writes', caller, work, isAnswerShort)
  }

  /** Whoever has to wait for room keeps no place meanwhile, which others of the same name may need. */
  async takeTurn<Result>(
    queue: string,
    caller: Caller,
    work: () => Promise<Result>,
    isAnswerShort = false,
  ): Promise<Result> {
    const { name, atOnce } = caller
    const begin = async () =>
      this.#hasRoom(caller, isAnswerShort) ? { result: await work() } : null
    for (;;) {
      await this.#waitForRoom(caller, isAnswerShort)
      const done = await this.#queues.run(`${queue} ${name}`, begin, atOnce)
      if (done) return done.result
    }
  }

  /** An answer stays in memory until its caller has taken it, who can have only so much of that. */
  async carry({ name, connection }: Caller, bytes: number, { over, hurry }: Departure) {
    const answers = this.#onTheWay.get(name) ?? new Set()
    this.#onTheWay.set(name, answers)
    const answer = { connection, bytes, over, hurry }
    answers.add(answer)
    await over
    answers.delete(answer)
    if (answers.size === 0) this.#onTheWay.delete(name)
  }

  /** For a write whose body has arrived. */
  waitForRound(): Promise<void> {
    this.#last = this.#last.then(() => nextRound())
    return this.#last
  }

  /** Until enough of the answers to earlier calls was taken. */
  async #waitForRoom(caller: Caller, isAnswerShort: boolean) {
    for (;;) {
      const answers = this.#inTheWay(caller, isAnswerShort)
      if (answers.length === 0) return
      for (const { hurry } of answers) hurry()
      await Promise.race(answers.map(({ over }) => over))
    }
  }

  #hasRoom(caller: Caller, isAnswerShort: boolean): boolean {
    return this.#inTheWay(caller, isAnswerShort).length === 0
  }

  /** The answers of which some have to be taken before there is room for another one. */
  #inTheWay(
    { name, atOnce, connection }: Caller,
    isAnswerShort: boolean,
  ): readonly AnswerOnTheWay[] {
    const all = [...(this.#onTheWay.get(name) ?? [])]
    const own = all.filter((answer) => answer.connection === connection)
    const ownBytes = bytesOf(own)
    if (ownBytes > MOST_ON_THE_WAY) return own
    if (ownBytes === 0 && isAnswerShort) return []
    return bytesOf(all) > MOST_ON_THE_WAY * atOnce ? all : []
  }
}

function bytesOf(answers: readonly AnswerOnTheWay[]): number {
  return answers.reduce((sum, { bytes }) => sum + bytes, 0)
}
