import type { Worker } from 'node:worker_threads'
import type { Id } from '../../contract/api/common.ts'
import type { Usage } from './database.ts'
import { failure } from './errors.ts'
import type { EventHub } from './events.ts'
import { stopNativeCalls } from './nativeCalls.ts'
import type { Incoming } from './route.ts'
import type { Services } from './services.ts'

export interface ThreadLimits {
  readonly milliseconds: number
  readonly megabytes: number
  /** How long a thread stays without work. */
  readonly idleMilliseconds: number
}

export interface ThreadSettings extends Pick<Services, 'url' | 'secure' | 'outside'> {
  readonly databaseFile: string
}

type HeaderList = readonly [name: string, value: string][]

/** A call as plain data; method and path are those of its route. */
export interface SentCall
  extends Pick<Incoming, 'parameters' | 'address' | 'network' | 'connection'> {
  readonly method: string
  readonly path: string
  readonly url: string
  readonly headers: HeaderList
  readonly body: readonly Uint8Array[]
  /** Only the body is to be read. */
  readonly bringsOnlyBody?: true
}

/** Stored work for which no caller waits. Its answer is empty. */
export interface SentJob {
  readonly jobId: Id
}

/** The thread may write now. */
export const YOUR_TURN = 'YOUR_TURN'

interface Answer {
  readonly kind: 'ANSWER'
  readonly status: number
  readonly headers: HeaderList
  readonly body: Uint8Array<ArrayBuffer>
  readonly usage: Usage
  /** Of a body that was to be read. */
  readonly bodyValue?: unknown
}

export type FromThread =
  | Answer
  | { readonly kind: 'WANTS_TURN' | 'TURN_OVER' | 'JOB_WAITS' }
  | { readonly kind: 'EVENT'; readonly values: Parameters<EventHub['send']> }
  | { readonly kind: 'NOTIFICATIONS'; readonly userIds: ReadonlySet<number> }
  | { readonly kind: 'LOG'; readonly line: string; readonly error: unknown }

/** A thread that answers one call after the other, as the main thread sees it. */
export class Thread {
  readonly #worker: Worker
  readonly #nativeCalls: Int32Array
  readonly #services: Services
  readonly #limits: ThreadLimits
  #pending: { resolve: (answer: Answer) => void; reject: (error: Error) => void } | undefined
  /** Ends the last turn to write that the thread was given. */
  #endTurn: (() => void) | undefined
  /** From its first wish to write on, a call is brought to its end. */
  #isStoring = false
  #idle: NodeJS.Timeout | undefined
  #hasEnded = false

  constructor(worker: Worker, nativeCalls: Int32Array, services: Services, limits: ThreadLimits) {
    this.#worker = worker
    this.#nativeCalls = nativeCalls
    this.#services = services
    this.#limits = limits
    worker.on('message', (message: FromThread) =>
      this.#receive(message).catch((error) => services.log('Thread not heard', error)),
    )
    worker.on('error', (error: NodeJS.ErrnoException) => {
      this.#hasEnded = true
      this.#pending?.reject(
        error.code === 'ERR_WORKER_OUT_OF_MEMORY' ? failure('TOO_LARGE') : error,
      )
    })
    worker.once('exit', () => {
      this.#hasEnded = true
      // By now the database has undone what was not stored.
      this.#endTurn?.()
      this.#pending?.reject(failure('TOO_LARGE'))
    })
  }

  get isFree(): boolean {
    return !this.#pending && !this.#hasEnded
  }

  async answer(call: SentCall, usage: Usage, gone: AbortSignal): Promise<Response> {
    const answer = await this.#ask(call, ownMemory(call.body), gone)
    usage.queries += answer.usage.queries
    usage.milliseconds += answer.usage.milliseconds
    return toResponse(answer)
  }

  /** What the body of a call says, or the refusal of it. */
  async readBody(
    call: SentCall,
  ): Promise<{ readonly value: unknown; readonly refusal?: Response }> {
    const sent = { ...call, bringsOnlyBody: true } as const
    const answer = await this.#ask(sent, ownMemory(call.body), new AbortController().signal)
    return { value: answer.bodyValue, ...(answer.status >= 400 && { refusal: toResponse(answer) }) }
  }

  async run(job: SentJob) {
    await this.#ask(job, [], new AbortController().signal)
  }

  async end() {
    this.#hasEnded = true
    await stopNativeCalls(this.#nativeCalls, () => this.#worker.threadId === -1)
    await this.#worker.terminate()
  }

  async #ask(work: SentCall | SentJob, moved: ArrayBuffer[], gone: AbortSignal): Promise<Answer> {
    clearTimeout(this.#idle)
    this.#isStoring = false
    // When it takes too long or its caller has gone.
    const giveUp = () => {
      if (!this.#isStoring) void this.end()
    }
    const timer = setTimeout(giveUp, this.#limits.milliseconds)
    gone.addEventListener('abort', giveUp)
    try {
      return await new Promise<Answer>((resolve, reject) => {
        this.#pending = { resolve, reject }
        this.#worker.postMessage(work, moved)
        if (gone.aborted) giveUp()
      })
    } finally {
      this.#pending = undefined
      clearTimeout(timer)
      gone.removeEventListener('abort', giveUp)
      this.#idle = setTimeout(() => void this.end(), this.#limits.idleMilliseconds).unref()
    }
  }

  async #receive(message: FromThread) {
    const { hub, jobs, log } = this.#services
    switch (message.kind) {
      case 'ANSWER':
        return this.#pending?.resolve(message)
      case 'WANTS_TURN':
        return this.#giveTurn()
      case 'TURN_OVER':
        return this.#endTurn?.()
      case 'JOB_WAITS':
        return jobs.wake()
      case 'EVENT':
        return hub.send(...message.values)
      case 'NOTIFICATIONS':
        return hub.sendNotifications(message.userIds)
      case 'LOG':
        return log(message.line, message.error)
    }
  }

  #giveTurn(): Promise<void> {
    this.#isStoring = true
    return this.#services.database.takeTurn(
      () =>
        new Promise<void>((end) => {
          if (this.#hasEnded) return end()
          this.#endTurn = end
          this.#worker.postMessage(YOUR_TURN)
        }),
    )
  }
}

function toResponse({ status, body, headers: sent }: Answer): Response {
  const headers = new Headers([...sent])
  if (body.byteLength === 0) return new Response(null, { status, headers })
  headers.set('Content-Length', String(body.byteLength))
  return new Response(body, { status, headers })
}

/** Memory that moves to the thread instead of being copied. Small pieces may share theirs with others. */
function ownMemory(pieces: readonly Uint8Array[]): ArrayBuffer[] {
  return pieces
    .filter(({ buffer, byteLength }) => buffer.byteLength === byteLength)
    .map(({ buffer }) => buffer as ArrayBuffer)
}
