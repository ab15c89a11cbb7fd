import { Failure, failure } from './errors.ts'

export interface Limit {
  readonly name: string
  readonly most: number
  readonly seconds: number
}

export class TooManyRequests extends Failure {
  readonly retryAfterSeconds: number

  constructor(retryAfterSeconds: number) {
    const { status, code, message } = failure('TOO_MANY_REQUESTS')
    super(status, code, message)
    this.retryAfterSeconds = retryAfterSeconds
  }
}

/** Rate limits: how often something happened in the last while. The main process counts, so everybody awaits it. */
export interface Limits {
  /**
   * Counts one more, or answers after how many seconds it may happen again. Count before the work, so that many
   * at once do not slip through.
   */
  readonly count: (limit: Limit, subject: string) => Promise<number | null>
  /** Takes one back that turned out to be harmless. */
  readonly giveBack: (limit: Limit, subject: string) => Promise<void>
  /** Lets the time begin anew, so that whoever goes on trying is shut out for all of it. */
  readonly prolong: (limit: Limit, subject: string) => Promise<void>
}

/** Counts one more, or refuses. */
export async function countOne(limits: Limits, limit: Limit, subject: string) {
  const seconds = await limits.count(limit, subject)
  if (seconds !== null) throw new TooManyRequests(seconds)
}

const FEW_COUNTS = 10_000

export class CountsInMemory implements Limits {
  readonly #on: boolean
  readonly #clock: () => number
  readonly #counts = new Map<string, { count: number; until: number }>()
  #forgetAt = FEW_COUNTS

  /** The clock only goes forward: one that is set back would shut people out for that much longer. */
  constructor(on: boolean, steadyClock: () => number) {
    this.#on = on
    this.#clock = steadyClock
  }

  async count(limit: Limit, subject: string) {
    if (!this.#on) return null
    const now = this.#clock()
    const key = `${limit.name} ${subject}`
    const known = this.#counts.get(key)
    if (!known || known.until <= now) {
      this.#forgetOld(now)
      this.#counts.set(key, { count: 1, until: now + limit.seconds * 1000 })
    } else if (known.count >= limit.most) {
      return Math.ceil((known.until - now) / 1000)
    } else known.count += 1
    return null
  }

  async giveBack(limit: Limit, subject: string) {
    const known = this.#counts.get(`${limit.name} ${subject}`)
    if (known) known.count -= 1
  }

  async prolong(limit: Limit, subject: string) {
    const known = this.#counts.get(`${limit.name} ${subject}`)
    if (known) known.until = this.#clock() + limit.seconds * 1000
  }

  #forgetOld(now: number) {
    if (this.#counts.size < this.#forgetAt) return
    for (const [key, { until }] of this.#counts) if (until <= now) this.#counts.delete(key)
    // Some counts last a day, and must not be gone through for every newcomer.
    this.#forgetAt = Math.max(FEW_COUNTS, 2 * this.#counts.size)
  }
}
