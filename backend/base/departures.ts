/** An answer that its caller has yet to take. */
export interface Departure {
  /** Ends when it has left, or its connection is closed. */
  readonly over: Promise<void>
  /** Differs as soon as the other end has taken more. */
  readonly taken: () => number
  readonly hangUp: () => void
}

/** An answer of which nothing is taken for so long gives way to whoever waits for its room. */
const LONGEST_STANDSTILL_MS = 3000
export const LOOK_MS = 500

interface Leaving extends Departure {
  readonly bytes: number
  takenBefore?: number
  standstill: number
}

/** Back-pressure for one caller: answers stay in memory until they are taken, so whoever leaves many lying waits. */
export class Departures {
  readonly #mostBytes: number
  readonly #leaving = new Set<Leaving>()
  #waiting = 0

  constructor(mostBytes: number) {
    this.#mostBytes = mostBytes
  }

  get isEmpty(): boolean {
    return this.#leaving.size === 0
  }

  get isFull(): boolean {
    let bytes = 0
    for (const answer of this.#leaving) bytes += answer.bytes
    return bytes > this.#mostBytes
  }

  async waitForRoom() {
    this.#waiting += 1
    while (this.isFull) await Promise.race([...this.#leaving].map(({ over }) => over))
    this.#waiting -= 1
  }

  async add(bytes: number, departure: Departure) {
    const answer: Leaving = { ...departure, bytes, standstill: 0 }
    this.#leaving.add(answer)
    await answer.over
    this.#leaving.delete(answer)
  }

  /** Every `LOOK_MS`, also while nobody waits: whoever comes would else wait the whole time for each answer. */
  look() {
    for (const answer of this.#leaving) {
      const taken = answer.taken()
      answer.standstill = taken === answer.takenBefore ? answer.standstill + LOOK_MS : 0
      answer.takenBefore = taken
      if (answer.standstill >= LONGEST_STANDSTILL_MS && this.#waiting > 0) answer.hangUp()
    }
  }
}
