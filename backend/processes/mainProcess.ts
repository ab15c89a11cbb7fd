import { setImmediate as nextRound } from 'node:timers/promises'
import { Places } from '../base/queues.ts'
import type { Services } from '../base/services.ts'
import { Turns } from '../base/turns.ts'
import { Database, type Usage } from '../database/database.ts'
import {
  type Answer,
  errorToSend,
  type FromProcess,
  inSlices,
  type ProcessSettings,
  type Question,
  type ToProcess,
} from './messages.ts'

interface Asker {
  readonly resolve: (value: never) => void
  readonly reject: (error: Error) => void
}

/** The main process, as one of those sees it that do long calls. It does for them what they can't. */
export class MainProcess {
  readonly services: Services
  readonly #turnsToWrite = new Places(1)
  #beginTurn = () => {}
  /** By the numbers of their questions. */
  readonly #askers = new Map<number, Asker>()
  #questionCount = 0
  #usage: Usage = { queries: 0, milliseconds: 0 }
  /** The answer that went ahead of what it tells of. */
  #handedOver: Response | undefined

  constructor(settings: ProcessSettings) {
    const { databaseFile, canIdentify, deliversMails, outside, ...address } = settings
    this.services = {
      ...address,
      database: new Database(databaseFile, (work) => this.#takeTurn(work)),
      clock: () => new Date(),
      limits: {
        count: (...values) => this.#ask({ name: 'count', values }),
        giveBack: (...values) => this.#ask({ name: 'giveBack', values }),
        prolong: (...values) => this.#ask({ name: 'prolong', values }),
      },
      mailer: {
        delivers: deliversMails,
        send: (...values) => this.#ask({ name: 'sendMail', values }),
      },
      outside: {
        ...outside,
        identify: canIdentify ? (...values) => this.#ask({ name: 'identify', values }) : null,
      },
      turns: new Turns(),
      beforeStored: async (sendings, response) => {
        const answer = response && (await this.#sendBody(response))
        await new Promise<void>((sent) =>
          this.#tell({ kind: 'HANDS_OVER', sendings, answer }, sent),
        )
        this.#handedOver = response
      },
      // They were handed over before they were stored.
      send: () => this.#tell({ kind: 'SENDS' }),
      log: (line, error) =>
        this.#tell({ kind: 'LOG', line, error: error === undefined ? error : errorToSend(error) }),
    }
  }

  hear(message: Extract<ToProcess, { kind: 'YOUR_TURN' | 'REPLY' | 'NO_REPLY' }>) {
    if (message.kind === 'YOUR_TURN') return this.#beginTurn()
    const asker = this.#askers.get(message.id)
    this.#askers.delete(message.id)
    if (message.kind === 'REPLY') asker?.resolve(message.value as never)
    else asker?.reject(message.error)
  }

  /** What the next answer has used is counted here. */
  beginWork(): Usage {
    this.#tell({ kind: 'BEGINS' })
    this.#usage = { queries: 0, milliseconds: 0 }
    return this.#usage
  }

  async answer(response: Response, bodyValue?: unknown) {
    if (response === this.#handedOver) return
    const answer = { ...(await this.#sendBody(response)), bodyValue }
    this.#tell({ kind: 'ANSWER', answer, usage: this.#usage })
  }

  /** Once all is written that only waited for the answer. */
  async endWork() {
    await nextRound()
    await this.#turnsToWrite.run(0, nextRound)
    this.#tell({ kind: 'FREE' })
  }

  #takeTurn<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    return this.#turnsToWrite.run(0, async () => {
      await new Promise<void>((resolve) => {
        this.#beginTurn = resolve
        this.#tell({ kind: 'WANTS_TURN' })
      })
      let isStored = false
      try {
        const result = await work()
        isStored = true
        return result
      } finally {
        this.#tell({ kind: 'TURN_OVER', isStored, usage: this.#usage })
      }
    })
  }

  #ask<Value>(question: Question): Promise<Value> {
    return new Promise<Value>((resolve, reject) => {
      const id = this.#questionCount++
      this.#askers.set(id, { resolve, reject })
      this.#tell({ kind: 'ASKS', id, question })
    })
  }

  async #sendBody(response: Response): Promise<Answer> {
    const body = new Uint8Array(await response.arrayBuffer())
    for (const slice of inSlices([body])) this.#tell(slice)
    return { status: response.status, headers: [...response.headers] }
  }

  /** Once the system has all of it, it arrives even if this process ends. */
  #tell(message: FromProcess, whenSent?: () => void) {
    process.send?.(message, undefined, undefined, whenSent)
  }
}
