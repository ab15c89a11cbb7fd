import { setImmediate as nextRound } from 'node:timers/promises'
import { type Departure, Departures, LOOK_MS } from './departures.ts'
import { Queues } from './queues.ts'

/** Whoever makes calls, and how many of these take turns with those of others at once. */
export interface Caller {
  readonly name: string
  readonly atOnce: number
}

/** A caller may have as much on the way for each call that they may make at once. */
export const MOST_ON_THE_WAY = 32 * 1024 * 1024

/** There is always room for it: nobody can lock out all who share their name. */
const SHORT_ANSWER = 64 * 1024

/** Ends a read whose answer turned out to be too long for now. */
const NO_ROOM = new Error('No room')

interface Waiting {
  readonly isLarge: boolean
  readonly begin: () => void
}

/**
 * One call begins in each round of the process, and callers take turns: whoever reads a huge document forty
 * times at once keeps nobody else waiting for all of them. New connections and messages of other processes are
 * heard once a round, so a round must not last as long as one call of everybody. After a large read the next small
 * call begins, so that it waits for one search and not for those of a whole team.
 */
export class Turns {
  readonly #queues = new Queues()
  /** By the name of the caller. */
  readonly #departures = new Map<string, Departures>()
  #looking: NodeJS.Timeout | undefined
  readonly #waiting: Waiting[] = []
  #wasLarge = false

  /** `work` tells how long its answer is before that is sent, and is repeated when there was no room for it. */
  async read<Result>(
    caller: Caller,
    work: (requireRoom: (bytes: number) => void) => Promise<Result>,
    isLarge = false,
  ): Promise<Result> {
    const { name, atOnce } = caller
    await this.#queues.run(`reads ${name}`, () => this.waitForRound(isLarge), atOnce)
    try {
      return await work((bytes) => {
        if (bytes > SHORT_ANSWER && this.#departures.get(name)?.isFull) throw NO_ROOM
      })
    } catch (error) {
      if (error !== NO_ROOM) throw error
    }
    return this.takeTurn('large reads', caller, async () => {
      await this.waitForRound(isLarge)
      return work(() => {})
    })
  }

  /** Lasts until it is stored, or bodies would pile up in memory, and writes behind a long one. */
  write<Result>(
    caller: Caller,
    work: () => Promise<Result>,
    isAnswerShort = false,
  ): Promise<Result> {
    const { name, atOnce } = caller
    if (!isAnswerShort) return this.takeTurn('writes', caller, work)
    return this.#queues.run(`short writes ${name}`, work, atOnce)
  }

  /** For what may have a large answer. Whoever waits for room keeps the place: all others in the queue need it, too. */
  takeTurn<Result>(
    queue: string,
    { name, atOnce }: Caller,
    work: () => Promise<Result>,
    most = atOnce,
  ): Promise<Result> {
    const workWithRoom = async () => {
      await this.#departures.get(name)?.waitForRoom()
      return work()
    }
    return this.#queues.run(`${queue} ${name}`, workWithRoom, Math.min(atOnce, most))
  }

  /** An answer stays in memory until its caller has taken it, who can have only so much of that. */
  async carry({ name, atOnce }: Caller, bytes: number, departure: Departure) {
    const departures = this.#departures.get(name) ?? new Departures(MOST_ON_THE_WAY * atOnce)
    this.#departures.set(name, departures)
    this.#looking ??= setInterval(() => this.#look(), LOOK_MS).unref()
    await departures.add(bytes, departure)
    // Several may have left at once, and the next one may be on the way.
    if (departures.isEmpty && this.#departures.get(name) === departures) {
      this.#departures.delete(name)
    }
  }

  /** For a write whose body has arrived. */
  waitForRound(isLarge = false): Promise<void> {
    return new Promise((begin) => {
      this.#waiting.push({ isLarge, begin })
      if (this.#waiting.length === 1) void this.#beginWaiting()
    })
  }

  async #beginWaiting() {
    while (this.#waiting.length > 0) {
      await nextRound()
      // Chosen only now: what came during a large read may begin after it.
      const small = this.#wasLarge ? this.#waiting.findIndex(({ isLarge }) => !isLarge) : 0
      const [next] = this.#waiting.splice(Math.max(small, 0), 1)
      this.#wasLarge = next?.isLarge ?? false
      next?.begin()
    }
  }

  #look() {
    for (const departures of this.#departures.values()) departures.look()
    if (this.#departures.size > 0) return
    clearInterval(this.#looking)
    this.#looking = undefined
  }
}
