import type { Id } from '../../contract/api/common.ts'
import { Places } from '../base/queues.ts'
import type { MainServices } from '../base/services.ts'
import { callerOf, type Incoming, type Route } from '../http/route.ts'
import type { ProcessSettings, SentCall } from './messages.ts'
import { Process, type ProcessLimits, Unheard } from './process.ts'

/** One more than a single user can occupy for longer than it takes to read a body. */
const MOST_PROCESSES = 4
/** So much is read, checked and stored within 50 ms, for which others can wait; to look at it takes a quarter. */
const MOST_HERE = { write: 256 * 1024, read: 1024 * 1024 }
/** So much is read in a few milliseconds. */
const SMALL_READ = 64 * 1024
const LIMITS: ProcessLimits = {
  milliseconds: 60_000,
  megabytes: 1024,
  abandonedMilliseconds: 500,
  idleMilliseconds: 60_000,
}

/**
 * A worker pool: answers long calls in other processes, so that nobody waits for somebody else's large file or
 * thousands of rows, and one that lacks memory ends alone. They stay for a while, since starting one takes longer than
 * most calls.
 */
export class Processes {
  readonly #file: URL
  readonly #settings: ProcessSettings
  readonly #services: MainServices
  readonly #limits: ProcessLimits
  readonly #processes = new Set<Process>()
  readonly #places = new Places(MOST_PROCESSES)

  constructor(
    file: URL,
    databaseFile: string,
    services: MainServices,
    limits: Partial<ProcessLimits> = {},
  ) {
    const { url, secure, mailer } = services
    const { identify, contactAddress, privateAddresses, gitRepositories } = services.outside
    this.#file = file
    this.#settings = {
      databaseFile,
      url,
      secure,
      outside: { contactAddress, privateAddresses, gitRepositories },
      canIdentify: identify !== null,
      deliversMails: mailer.delivers,
    }
    this.#services = services
    this.#limits = { ...LIMITS, ...limits }
  }

  /** The same route, answered in another process whenever a call of it is a long one. */
  take(route: Route): Route {
    return { ...route, answer: (incoming) => this.#answer(route, incoming) }
  }

  /** Like an import, a job never takes the last process. */
  runJob(jobId: Id): Promise<void> {
    return this.#inProcess(1, (process) => process.run({ kind: 'JOB', jobId }))
  }

  /** A change that is being stored comes to its end before. */
  close(): Promise<void> {
    return this.#services.database.takeTurn(async () => {
      await Promise.all([...this.#processes].map((process) => process.end()))
    })
  }

  async #answer(route: Route, incoming: Incoming): Promise<Response> {
    const stored = route.long ? 0 : route.weigh(incoming)
    if (!isLong(route, incoming, stored)) {
      return route.answer({ ...incoming, isLarge: stored > SMALL_READ })
    }

    const { usage } = incoming
    const gone = incoming.gone()
    // Refused before the body is read, which may be large.
    const session = await route.admit(incoming)
    const caller = callerOf(incoming)
    const { turns, renewals, clock } = this.#services
    // The body is read when its turn has come, so that nobody fills the memory with calls that wait.
    const read = () => incoming.body.read(route.largestBody)
    const call = toSentCall(route, incoming)
    if (route.long === 'BODY') {
      const { value, refusal } = await turns.takeTurn(queueOf(route), caller, async () => {
        const body = await read()
        return this.#inProcess(1, (process) => process.readBody(call, body, usage))
      })
      return refusal ?? route.answer({ ...incoming, bodyValue: value })
    }
    const work = async () => {
      const body = await read()
      const leavesOneFree = route.long === 'IMPORT' || !session
      const response = await this.#inProcess(leavesOneFree ? 1 : 0, (process) =>
        process.answer(call, body, usage, gone),
      )
      const cookie = session && renewals.renewWhenDue(session, incoming, clock().toISOString())
      if (cookie) response.headers.append('Set-Cookie', cookie)
      const size = Number(response.headers.get('content-length') ?? 0)
      void turns.carry(caller, size, incoming.answered())
      return response
    }
    // Any more would only wait in front of other callers.
    return turns.takeTurn(queueOf(route), caller, work, MOST_PROCESSES - 1)
  }

  /** Its place is free again when the process is, which may be later than the answer. */
  #inProcess<Result>(
    leftFree: number,
    work: (process: Process) => Promise<Result>,
  ): Promise<Result> {
    return new Promise((resolve, reject) => {
      const run = async () => {
        let process = this.#free()
        const again = (error: unknown) => {
          if (!(error instanceof Unheard)) throw error
          process = this.#start()
          return work(process)
        }
        await work(process).catch(again).then(resolve, reject)
        await process.whenFree
      }
      this.#places.run(leftFree, run).catch(reject)
    })
  }

  #free(): Process {
    return [...this.#processes].find(({ isFree }) => isFree) ?? this.#start()
  }

  #start(): Process {
    const process = new Process(this.#file, this.#settings, this.#services, this.#limits)
    this.#processes.add(process)
    void process.ended.then(() => this.#processes.delete(process))
    return process
  }
}

/** By what it brings and what is stored of the thing that it is about. */
function isLong({ long, method, largestBody }: Route, { body }: Incoming, stored: number): boolean {
  if (long === 'BODY') return body.mayExceed(MOST_HERE.write)
  if (long) return true
  if (method === 'GET') return stored > MOST_HERE.read
  const left = MOST_HERE.write - stored
  return largestBody > left && body.mayExceed(left)
}

/** Each user has one call at a time in each of these: nobody's reading waits for their own writing. */
function queueOf({ long, method }: Route) {
  if (long === 'IMPORT') return 'imports'
  if (long === 'BODY') return 'uploads'
  return method === 'GET' ? 'long reads' : 'long writes'
}

function toSentCall(
  { method, path }: Route,
  { url, headers, parameters, address, network }: Incoming,
): SentCall {
  const caller = { address, network }
  const route = { method, path }
  return {
    kind: 'CALL',
    ...route,
    url: url.href,
    headers: [...headers],
    parameters,
    ...caller,
  }
}
