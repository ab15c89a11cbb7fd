import { Failure, failure } from './errors.ts'

interface Limit {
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

/** Counts in memory how often something happened in the last while. */
export class Limits {
  readonly #on: boolean
  readonly #clock: () => Date
  readonly #counts = new Map<string, { count: number; until: number }>()

  constructor(on: boolean, clock: () => Date) {
    this.#on = on
    this.#clock = clock
  }

  /** Counts one more, or refuses. Count before the work, so that many at once do not slip through. */
  take(limit: Limit, subject: string) {
    if (!this.#on) return
    const now = this.#clock().getTime()
    const key = `${limit.name} ${subject}`
    const known = this.#counts.get(key)
    if (!known || known.until <= now) {
      this.#forgetOld(now)
      this.#counts.set(key, { count: 1, until: now + limit.seconds * 1000 })
    } else if (known.count >= limit.most) {
      throw new TooManyRequests(Math.ceil((known.until - now) / 1000))
    } else known.count += 1
  }

  /** Takes one back that turned out to be harmless. */
  giveBack(limit: Limit, subject: string) {
    const known = this.#counts.get(`${limit.name} ${subject}`)
    if (known) known.count -= 1
  }

  /** Lets the time begin anew, so that whoever goes on trying is shut out for all of it. */
  prolong(limit: Limit, subject: string) {
    const known = this.#counts.get(`${limit.name} ${subject}`)
    if (known) known.until = this.#clock().getTime() + limit.seconds * 1000
  }

  #forgetOld(now: number) {
    if (this.#counts.size < 10_000) return
    for (const [key, { until }] of this.#counts) if (until <= now) this.#counts.delete(key)
  }
}
