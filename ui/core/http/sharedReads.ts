import { readCancelledError, readTimeoutError } from './apiError.ts'

export type FetchAnswer<Answer> = (signal: AbortSignal) => Promise<Answer>

/** One request on its way, with all who wait for it. */
interface Flight {
  readonly source: AbortController
  readonly answer: Promise<unknown>
  readers: number
}

/** Sends one request for identical reads, and ends it when it takes too long or nobody waits. */
export class SharedReads {
  readonly #timeoutMs: number
  /** The flights that new readers may join. */
  readonly #open = new Map<string, Flight>()
  readonly #active = new Set<Flight>()

  constructor(timeoutMs: number) {
    this.#timeoutMs = timeoutMs
  }

  read<Answer>(
    key: string,
    fetchAnswer: FetchAnswer<Answer>,
    signal?: AbortSignal,
  ): Promise<Answer> {
    const flight = this.#open.get(key) ?? this.#start(key, fetchAnswer)
    flight.readers += 1
    return new Promise((resolve, reject) => {
      const leave = () => {
        signal?.removeEventListener('abort', cancel)
        flight.readers -= 1
      }
      const cancel = () => {
        leave()
        reject(readCancelledError())
        if (flight.readers === 0) flight.source.abort(readCancelledError())
      }
      signal?.addEventListener('abort', cancel)
      flight.answer.then(
        (answer) => {
          if (signal?.aborted) return
          leave()
          // The last one to be served takes the answer itself.
          resolve((flight.readers === 0 ? answer : structuredClone(answer)) as Answer)
        },
        (error) => {
          if (signal?.aborted) return
          leave()
          reject(error)
        },
      )
    })
  }

  /** Later readers get a request of their own; those who wait are still served. */
  close(): void {
    this.#open.clear()
  }

  cancelAll(): void {
    for (const { source } of [...this.#active]) source.abort(readCancelledError())
  }

  #start(key: string, fetchAnswer: FetchAnswer<unknown>): Flight {
    const source = new AbortController()
    const { signal } = source
    const timer = setTimeout(() => source.abort(readTimeoutError()), this.#timeoutMs)
    const end = () => {
      clearTimeout(timer)
      this.#active.delete(flight)
      if (this.#open.get(key) === flight) this.#open.delete(key)
    }
    const ended = new Promise<never>((_resolve, reject) => {
      signal.addEventListener('abort', () => {
        end()
        reject(signal.reason)
      })
    })
    const flight: Flight = {
      source,
      readers: 0,
      answer: Promise.race([ended, fetchAnswer(signal)]).finally(end),
    }
    this.#open.set(key, flight)
    this.#active.add(flight)
    return flight
  }
}
