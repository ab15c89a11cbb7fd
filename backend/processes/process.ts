import { type ChildProcess, spawn } from 'node:child_process'
import { setImmediate as letOthersRun } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { Outgoing } from '../base/change.ts'
import { failure } from '../base/errors.ts'
import { type Sending, sendAll } from '../base/sendings.ts'
import type { MainServices } from '../base/services.ts'
import type { Usage } from '../database/database.ts'
import {
  type Answer,
  errorToSend,
  type FromProcess,
  inSlices,
  type ProcessSettings,
  type Question,
  type SentCall,
  type SentJob,
  type ToProcess,
} from './messages.ts'

export interface ProcessLimits {
  readonly milliseconds: number
  readonly megabytes: number
  /** How long it goes on when its caller has gone. To start another process takes as long. */
  readonly abandonedMilliseconds: number
  /** How long a process stays without work. */
  readonly idleMilliseconds: number
}

/** The process had ended before it heard of its work, which another one can do. */
export class Unheard extends Error {}

interface WholeAnswer extends Answer {
  readonly body: readonly Uint8Array[]
}

interface Work {
  readonly usage: Usage
  readonly resolve: (answer: WholeAnswer) => void
  readonly reject: (error: Error) => void
}

interface Turn {
  /** What processes had stored when it began. */
  readonly lastAnnounced: number
  readonly end: () => void
}

/** How Node.js ends when memory is lacking, where that is no signal. */
const ABORTED = 134
const LONGEST_LAST_WORDS = 4000

/**
 * A process that does one call or job after the other, as the main one sees it. It may end at any moment: the
 * database has then undone what was not stored, and what was stored is answered and sent from here.
 */
export class Process {
  readonly #child: ChildProcess
  readonly #services: MainServices
  readonly #limits: ProcessLimits
  readonly ended: Promise<void>
  #hasEnded = false
  #work: Work | undefined
  #hasBegun = false
  /** From its first wish to write on, a call is brought to its end. */
  #isStoring = false
  #turn: Turn | undefined
  #handedOver: { readonly sendings: readonly Sending[]; readonly answer?: WholeAnswer } | undefined
  /** Of the answer that follows. */
  #body: Uint8Array[] = []
  /** What was stored and has not left yet. */
  #outgoing: Outgoing
  #timer: NodeJS.Timeout | undefined
  #becomeFree = () => {}
  /** It may go on for a moment after its answer. */
  whenFree: Promise<void> = Promise.resolve()

  constructor(file: URL, settings: ProcessSettings, services: MainServices, limits: ProcessLimits) {
    this.#services = services
    this.#limits = limits
    this.#outgoing = new Outgoing(services.database.reader)
    const switches = [...process.execArgv, `--max-old-space-size=${limits.megabytes}`]
    const words = [...switches, fileURLToPath(file), JSON.stringify(settings)]
    const child = spawn(process.execPath, words, {
      // As JSON, a large body would keep everybody waiting for seconds.
      serialization: 'advanced',
      // The end of its input tells it that this process has ended.
      stdio: ['pipe', 'inherit', 'pipe', 'ipc'],
      windowsHide: true,
    })
    this.#child = child
    let lastWords = ''
    child.stderr?.on('data', (text) => {
      lastWords = `${lastWords}${text}`.slice(-LONGEST_LAST_WORDS)
    })
    child.on('message', (message: FromProcess) => this.#receive(message))
    child.on('error', (error) => services.log('Long calls', error))
    this.ended = new Promise((resolve) => {
      const end = (code: number | null) => {
        const isTooLarge = code === null || code === ABORTED
        this.#close(isTooLarge ? failure('TOO_LARGE') : new Error(lastWords))
        resolve()
      }
      // After its last message.
      child.once('close', end)
      // The system had no room for it.
      if (child.pid === undefined) child.once('error', () => end(1))
    })
    // The call that it was started for may have been given up.
    this.#rest()
  }

  get isFree(): boolean {
    return !this.#work && !this.#hasEnded && this.#child.connected
  }

  async answer(
    call: SentCall,
    body: readonly Uint8Array[],
    usage: Usage,
    gone: AbortSignal,
  ): Promise<Response> {
    // To begin and break it off would end the process.
    if (gone.aborted) return new Response(null, { status: 204 })
    return toResponse(await this.#ask(call, body, usage, gone))
  }

  /** What the body of a call says, or the refusal of it. */
  async readBody(
    call: SentCall,
    body: readonly Uint8Array[],
    usage: Usage,
  ): Promise<{ readonly value: unknown; readonly refusal?: Response }> {
    const answer = await this.#ask({ ...call, bringsOnlyBody: true }, body, usage)
    return { value: answer.bodyValue, ...(answer.status >= 400 && { refusal: toResponse(answer) }) }
  }

  async run(job: SentJob) {
    await this.#ask(job, [], { queries: 0, milliseconds: 0 })
  }

  end(): Promise<void> {
    this.#hasEnded = true
    this.#child.kill('SIGKILL')
    return this.ended
  }

  async #ask(
    work: SentCall | SentJob,
    body: readonly Uint8Array[],
    usage: Usage,
    gone?: AbortSignal,
  ): Promise<WholeAnswer> {
    this.#hasBegun = false
    this.#isStoring = false
    const { milliseconds, abandonedMilliseconds } = this.#limits
    const giveUpAfter = (most: number) => {
      clearTimeout(this.#timer)
      this.#timer = setTimeout(() => {
        if (!this.#isStoring) void this.end()
      }, most)
    }
    const abandon = () => giveUpAfter(abandonedMilliseconds)
    giveUpAfter(milliseconds)
    gone?.addEventListener('abort', abandon)
    this.whenFree = new Promise((resolve) => {
      this.#becomeFree = resolve
    })
    try {
      return await new Promise<WholeAnswer>((resolve, reject) => {
        this.#work = { usage, resolve, reject }
        void this.#send(work, body)
      })
    } finally {
      gone?.removeEventListener('abort', abandon)
    }
  }

  async #send(work: SentCall | SentJob, body: readonly Uint8Array[]) {
    for (const slice of inSlices(body)) {
      await new Promise<void>((resolve) => this.#tell(slice, resolve))
      await letOthersRun()
    }
    this.#tell(work)
  }

  #tell(message: ToProcess, whenSent = () => {}) {
    // Of one that can't hear it any longer, `close` tells.
    if (this.#child.connected) this.#child.send(message, whenSent)
  }

  #receive(message: FromProcess) {
    switch (message.kind) {
      case 'BEGINS':
        this.#hasBegun = true
        return
      case 'SLICE':
        this.#body.push(...message.pieces)
        return
      case 'ANSWER':
        return this.#answer(this.#whole(message.answer), message.usage)
      case 'FREE':
        return this.#rest()
      case 'WANTS_TURN':
        return this.#giveTurn()
      case 'HANDS_OVER':
        this.#handedOver = {
          sendings: message.sendings,
          ...(message.answer && { answer: this.#whole(message.answer) }),
        }
        return
      case 'TURN_OVER':
        return this.#endTurn(message.isStored, message.usage)
      case 'SENDS':
        return this.#leave()
      case 'ASKS':
        return this.#reply(message.id, message.question)
      case 'LOG':
        return this.#services.log(message.line, message.error)
    }
  }

  #whole(answer: Answer): WholeAnswer {
    const body = this.#body
    this.#body = []
    return { ...answer, body }
  }

  #answer(answer: WholeAnswer, used: Usage) {
    if (!this.#work) return
    const { usage, resolve } = this.#work
    usage.queries += used.queries
    usage.milliseconds += used.milliseconds
    resolve(answer)
  }

  #rest() {
    this.#work = undefined
    clearTimeout(this.#timer)
    this.#timer = setTimeout(() => void this.end(), this.#limits.idleMilliseconds).unref()
    this.#becomeFree()
  }

  #giveTurn() {
    this.#isStoring = true
    const begin = () =>
      new Promise<void>((end) => {
        if (this.#hasEnded) return end()
        this.#turn = { lastAnnounced: this.#services.database.lastAnnounced, end }
        this.#tell({ kind: 'YOUR_TURN' })
      })
    void this.#services.database.takeTurn(begin)
  }

  #endTurn(isStored: boolean, usage: Usage) {
    const handedOver = this.#handedOver
    if (isStored && handedOver) {
      this.#outgoing.add(handedOver.sendings)
      if (handedOver.answer) {
        this.#leave()
        this.#answer(handedOver.answer, usage)
      }
    }
    this.#handedOver = undefined
    this.#turn?.end()
    this.#turn = undefined
  }

  /** Lets leave what was stored. */
  #leave() {
    const { sendings } = this.#outgoing
    this.#outgoing = new Outgoing(this.#services.database.reader)
    sendAll(this.#services, sendings)
  }

  #reply(id: number, question: Question) {
    Promise.resolve(answerQuestion(this.#services, question)).then(
      (value) => this.#tell({ kind: 'REPLY', id, value }),
      (error) => this.#tell({ kind: 'NO_REPLY', id, error: errorToSend(error) }),
    )
  }

  #close(reason: Error) {
    const isUnheard = !this.#hasBegun && !this.#hasEnded
    this.#hasEnded = true
    clearTimeout(this.#timer)
    const hasStored =
      this.#turn !== undefined && this.#turn.lastAnnounced !== this.#services.database.lastAnnounced
    this.#endTurn(hasStored, { queries: 0, milliseconds: 0 })
    this.#leave()
    this.#work?.reject(isUnheard ? new Unheard(reason.message) : reason)
    this.#becomeFree()
  }
}

function answerQuestion({ limits, mailer, outside }: MainServices, question: Question) {
  switch (question.name) {
    case 'count':
      return limits.count(...question.values)
    case 'giveBack':
      return limits.giveBack(...question.values)
    case 'prolong':
      return limits.prolong(...question.values)
    case 'sendMail':
      return mailer.send(...question.values)
    case 'identify':
      return outside.identify?.(...question.values)
  }
}

function toResponse({ status, body: pieces, headers: sent }: WholeAnswer): Response {
  const headers = new Headers([...sent])
  if (pieces.length === 0) return new Response(null, { status, headers })
  const size = pieces.reduce((sum, { byteLength }) => sum + byteLength, 0)
  headers.set('Content-Length', String(size))
  return new Response(inPieces(pieces), { status, headers })
}

/** To join the pieces of a large answer would keep everybody waiting for up to a second. */
function inPieces(pieces: readonly Uint8Array[]): ReadableStream<Uint8Array> {
  const left = pieces.values()
  return new ReadableStream({
    pull: (body) => {
      const { value, done } = left.next()
      if (done) body.close()
      else body.enqueue(value)
    },
  })
}
