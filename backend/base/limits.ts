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

const FEW_COUNTS = 10_000

/** Counts in memory how often something happened in the last while. */
export class Limits {
  readonly #on: boolean
  readonly #clock: () => number
  readonly #counts = new Map<string, { count: number; until: number }>()
  #forgetAt = FEW_COUNTS

  /** The clock only goes forward: one that is set back would shut people out for that much longer. */
  constructor(on: boolean, steadyClock: () => number) {
    this.#on = on
    this.#clock = steadyClock
  }

  /** Counts one more, or refuses. Count before the work, so that many at once do not slip through. */
  take(limit: Limit, subject: string) {
    const refusal = this.tryTake(limit, subject)
    if (refusal) throw refusal
  }

  /** The same for whoever answers in another way: the refusal is returned. */
  tryTake(limit: Limit, subject: string): TooManyRequests | null {
    if (!this.#on) return null
    const now = this.#clock()
    const key = `${limit.name} ${subject}`
    const known = this.#counts.get(key)
    if (!known || known.until <= now) {
      this.#forgetOld(now)
      this.#counts.set(key, { count: 1, until: now + limit.seconds * 1000 })
    } else if (known.count >= limit.most) {
      return new TooManyRequests(Math.ceil((known.until - now) / 1000))
    } else known.count += 1
    return null
  }

  /** Takes one back that turned out to be harmless. */
  giveBack(limit: Limit, subject: string) {
    const known = this.#counts.get(`${limit.name} ${subject}`)
    if (known) known.count -= 1
  }

  /** Lets the time begin anew, so that whoever goes on trying is shut out for all of it. */
  prolong(limit: Limit, subject: string) {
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
