import { Worker } from 'node:worker_threads'
import type { Incoming, Route } from './route.ts'
import type { Services } from './services.ts'
import { type SentCall, Thread, type ThreadLimits, type ThreadSettings } from './thread.ts'

const MOST_THREADS = 3
/** A thread that lacks the memory to begin ends the whole process, not only itself. */
const FEWEST_MEGABYTES = 32
const LIMITS: ThreadLimits = { milliseconds: 60_000, megabytes: 1024, idleMilliseconds: 60_000 }

/**
 * Answers long calls in other threads, so that nobody waits for somebody else's large file or thousands
 * of rows. A thread stays for a while, since starting one takes longer than most calls.
 */
export class Threads {
  readonly #file: URL
  readonly #settings: ThreadSettings
  readonly #services: Services
  readonly #limits: ThreadLimits
  readonly #threads = new Set<Thread>()
  readonly #waiting: (() => void)[] = []
  #busyCount = 0

  constructor(
    file: URL,
    databaseFile: string,
    services: Services,
    limits: Partial<ThreadLimits> = {},
  ) {
    const { url, secure, outside } = services
    this.#file = file
    this.#settings = { databaseFile, url, secure, outside: { ...outside, identify: null } }
    this.#services = services
    this.#limits = { ...LIMITS, ...limits }
  }

  /** The same route, answered in another thread if it is a long one. */
  take(route: Route): Route {
    return route.long ? { ...route, answer: (incoming) => this.#answer(route, incoming) } : route
  }

  /** A change that is being stored comes to its end before. */
  close(): Promise<void> {
    return this.#services.database.takeTurn(async () => {
      await Promise.all([...this.#threads].map((thread) => thread.end()))
    })
  }

  async #answer(route: Route, incoming: Incoming): Promise<Response> {
    const gone = incoming.gone()
    // Refused before the body is read, which may be large.
    route.admit(incoming)
    const call: SentCall = {
      method: route.method,
      path: route.path,
      url: incoming.url.href,
      headers: [...incoming.headers],
      parameters: incoming.parameters,
      address: incoming.address,
      body: await incoming.readBytes(),
    }
    if (this.#busyCount < MOST_THREADS) this.#busyCount += 1
    else await new Promise<void>((resolve) => this.#waiting.push(resolve))
    try {
      const free = [...this.#threads].find((thread) => thread.isFree)
      return await (free ?? this.#start()).answer(call, incoming.usage, gone)
    } finally {
      const next = this.#waiting.shift()
      if (next) next()
      else this.#busyCount -= 1
    }
  }

  #start(): Thread {
    const worker = new Worker(this.#file, {
      workerData: this.#settings,
      resourceLimits: {
        maxOldGenerationSizeMb: Math.max(this.#limits.megabytes, FEWEST_MEGABYTES),
      },
    })
    const thread = new Thread(worker, this.#services, this.#limits)
    this.#threads.add(thread)
    worker.once('exit', () => this.#threads.delete(thread))
    return thread
  }
}
