import { Worker } from 'node:worker_threads'
import type { Id } from '../../contract/api/common.ts'
import { LARGEST_BODY } from './body.ts'
import { createNativeCalls } from './nativeCalls.ts'
import { Places } from './queues.ts'
import { callerOf, type Incoming, type Route } from './route.ts'
import type { Services } from './services.ts'
import { type SentCall, Thread, type ThreadLimits, type ThreadSettings } from './thread.ts'

/** One more than a single user can occupy for longer than it takes to read a body. */
const MOST_THREADS = 4
/** A body of this size is parsed and checked within 50 ms, for which others can wait. */
const LARGEST_SHORT_CALL = 256 * 1024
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
  readonly #places = new Places(MOST_THREADS)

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

  /** The same route, answered in another thread whenever a call of it is a long one. */
  take(route: Route): Route {
    const mayBeLong = route.long !== false || route.largestBody > LARGEST_BODY.usual
    return mayBeLong ? { ...route, answer: (incoming) => this.#answer(route, incoming) } : route
  }

  /** Like an import, a job never takes the last thread. */
  runJob(jobId: Id): Promise<void> {
    return this.#places.run(1, () => this.#free().run({ jobId }))
  }

  /** A change that is being stored comes to its end before. */
  close(): Promise<void> {
    return this.#services.database.takeTurn(async () => {
      await Promise.all([...this.#threads].map((thread) => thread.end()))
    })
  }

  async #answer(route: Route, incoming: Incoming): Promise<Response> {
    const isLong = route.long === true || route.long === 'IMPORT'
    if (!isLong && !incoming.body.mayExceed(LARGEST_SHORT_CALL)) return route.answer(incoming)

    const { usage } = incoming
    const gone = incoming.gone()
    // Refused before the body is read, which may be large.
    const session = await route.admit(incoming)
    const caller = callerOf(incoming)
    const { turns } = this.#services
    // The body is read when its turn has come, so that nobody fills the memory with calls that wait.
    const read = async () =>
      toSentCall(route, incoming, await incoming.body.read(route.largestBody))
    if (route.long === 'BODY') {
      const { value, refusal } = await turns.takeTurn(queueOf(route), caller, async () => {
        const call = await read()
        return this.#places.run(1, () => this.#free().readBody(call))
      })
      return refusal ?? route.answer({ ...incoming, bodyValue: value })
    }
    return turns.takeTurn(queueOf(route), caller, async () => {
      const call = await read()
      const leavesOneFree = route.long === 'IMPORT' || !session
      const response = await this.#places.run(leavesOneFree ? 1 : 0, async () =>
        // To begin and break it off would end the thread.
        gone.aborted ? new Response(null, { status: 204 }) : this.#free().answer(call, usage, gone),
      )
      const size = Number(response.headers.get('content-length') ?? 0)
      void turns.carry(caller, size, incoming.answered())
      return response
    })
  }

  #free(): Thread {
    return [...this.#threads].find(({ isFree }) => isFree) ?? this.#start()
  }

  #start(): Thread {
    const nativeCalls = createNativeCalls()
    const worker = new Worker(this.#file, {
      workerData: { ...this.#settings, nativeCalls },
      resourceLimits: {
        maxOldGenerationSizeMb: Math.max(this.#limits.megabytes, FEWEST_MEGABYTES),
      },
    })
    const thread = new Thread(worker, nativeCalls, this.#services, this.#limits)
    this.#threads.add(thread)
    worker.once('exit', () => this.#threads.delete(thread))
    return thread
  }
}

/** Each user has one call at a time in each of these: nobody's reading waits for their own writing. */
function queueOf({ long, method }: Route) {
  if (long === 'IMPORT') return 'imports'
  if (long === 'BODY') return 'uploads'
  return method === 'GET' ? 'long reads' : 'long writes'
}

function toSentCall(
  { method, path }: Route,
  { url, headers, parameters, address, network, connection }: Incoming,
  body: SentCall['body'],
): SentCall {
  const caller = { address, network, connection }
  return { method, path, url: url.href, headers: [...headers], parameters, ...caller, body }
}
