import { EventEmitter } from 'node:events'
import type { Readable, Writable } from 'node:stream'
import type { ProtocolMapping } from 'devtools-protocol/types/protocol-mapping.js'

type Commands = ProtocolMapping.Commands
type Events = ProtocolMapping.Events

/** The conversation with the browser itself or with one of its pages. */
export interface DevToolsSession {
  send<Method extends keyof Commands>(
    method: Method,
    ...parameters: Commands[Method]['paramsType']
  ): Promise<Commands[Method]['returnType']>
  /** Sends without waiting. That a page has closed meanwhile is no failure. */
  tell<Method extends keyof Commands>(
    method: Method,
    ...parameters: Commands[Method]['paramsType']
  ): void
  on<Name extends keyof Events>(name: Name, listener: (...event: Events[Name]) => void): void
}

interface Message {
  readonly id?: number
  readonly sessionId?: string
  readonly method?: string
  readonly params?: unknown
  readonly result?: unknown
  readonly error?: { readonly message: string }
}

interface PendingCommand {
  readonly sessionId: string | undefined
  readonly resolve: (result: unknown) => void
  readonly reject: (error: Error) => void
}

const END_OF_MESSAGE = 0

/** Speaks the debugging protocol of Chromium over a pair of pipes. */
export class DevToolsConnection {
  readonly browser: DevToolsSession
  readonly #input: Writable
  readonly #pending = new Map<number, PendingCommand>()
  readonly #listeners = new Map<string | undefined, EventEmitter>()
  #lastId = 0

  constructor(input: Writable, output: Readable) {
    this.#input = input
    this.browser = this.session()
    // The browser may end while something is still being written.
    input.on('error', () => {})
    output.on('error', () => {})
    output.on(
      'data',
      createMessageReader((message) => this.#receive(message)),
    )
    output.on('close', () => this.#fail(() => true))
    this.browser.on('Target.detachedFromTarget', ({ sessionId }) => this.#forget(sessionId))
  }

  session(sessionId?: string): DevToolsSession {
    const listeners = this.#listeners.get(sessionId) ?? new EventEmitter()
    this.#listeners.set(sessionId, listeners)
    const send = (method: string, params?: unknown) => {
      this.#lastId += 1
      const id = this.#lastId
      return new Promise<unknown>((resolve, reject) => {
        this.#pending.set(id, { sessionId, resolve, reject })
        this.#input.write(`${JSON.stringify({ id, method, params, sessionId })}\0`)
      })
    }
    return {
      send: send as DevToolsSession['send'],
      tell: (method, ...[params]) => void send(method, params).catch(() => {}),
      on: (name, listener) => void listeners.on(name, listener as (...event: unknown[]) => void),
    }
  }

  #receive({ id, sessionId, method, params, result, error }: Message): void {
    if (method !== undefined) {
      this.#listeners.get(sessionId)?.emit(method, params)
    } else if (id !== undefined) {
      const command = this.#pending.get(id)
      this.#pending.delete(id)
      if (error) command?.reject(new Error(error.message))
      else command?.resolve(result)
    }
  }

  #forget(sessionId: string): void {
    // The browser tells only its own session.
    this.#listeners.get(sessionId)?.emit('Inspector.detached')
    this.#listeners.delete(sessionId)
    this.#fail((command) => command.sessionId === sessionId)
  }

  /** What a closed page has not answered it never will. */
  #fail(isConcerned: (command: PendingCommand) => boolean): void {
    for (const [id, command] of this.#pending) {
      if (!isConcerned(command)) continue
      this.#pending.delete(id)
      command.reject(new Error('The page has closed'))
    }
  }
}

function createMessageReader(receive: (message: Message) => void): (chunk: Buffer) => void {
  let parts: Buffer[] = []
  return (chunk) => {
    let start = 0
    let end = chunk.indexOf(END_OF_MESSAGE)
    while (end !== -1) {
      parts.push(chunk.subarray(start, end))
      const text = Buffer.concat(parts).toString()
      parts = []
      receive(JSON.parse(text) as Message)
      start = end + 1
      end = chunk.indexOf(END_OF_MESSAGE, start)
    }
    parts.push(chunk.subarray(start))
  }
}
