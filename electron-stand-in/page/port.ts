/**
 * Lets the two script worlds of a page call each other's functions: that of the preload and that of
 * the page itself. They share the document but no objects, so everything crosses in events on a
 * detached node that only these two know, and the browser copies it on the way.
 */

export type AnyFunction = (...values: unknown[]) => unknown

type Packed =
  { readonly data?: unknown } | { readonly function: number } | { readonly promise: number }

type Message =
  | { readonly call: number; readonly values: readonly Packed[] }
  | { readonly settled: number; readonly outcome: Outcome }

type Outcome =
  | { readonly value: Packed }
  | { readonly error: { readonly isTypeError: boolean; readonly message: string } }

interface PortOptions {
  readonly node: Node
  /** The names of the two worlds; the other side has them the other way round. */
  readonly own: string
  readonly other: string
  /**
   * Its values are plain data, which the browser can copy as they are. Others cross as JSON, which
   * copies an answer of megabytes three times.
   */
  readonly hasPlainValues?: boolean
  /** What the other side calls first. */
  readonly entrance?: AnyFunction
}

const ENTRANCE = 0

/** Returns the other side's entrance. Functions and promises cross as whole values, not inside of records. */
export function openPort({ node, own, other, hasPlainValues, entrance }: PortOptions): AnyFunction {
  // Taken now, since a page may replace them later.
  const { parse, stringify } = JSON
  const functions = new Map<number, AnyFunction>()
  const promises = new Map<number, (outcome: Outcome) => void>()
  let lastId = ENTRANCE
  let answer: Outcome | undefined

  node.addEventListener(`${own}-message`, (event) => {
    const outcome = receive(contentOf<Message>(event))
    if (outcome) post(`${other}-answer`, outcome)
  })
  node.addEventListener(`${own}-answer`, (event) => {
    answer = contentOf<Outcome>(event)
  })
  if (entrance) functions.set(ENTRANCE, entrance)
  return callerOf(ENTRANCE)

  function pack(value: unknown): Packed {
    if (typeof value === 'function') return { function: remember(value as AnyFunction) }
    if (value instanceof Promise) return { promise: announce(value) }
    return { data: value }
  }

  function unpack(packed: Packed): unknown {
    if ('function' in packed) return callerOf(packed.function)
    if ('promise' in packed) return promiseOf(packed.promise)
    return packed.data
  }

  function remember(action: AnyFunction): number {
    lastId += 1
    functions.set(lastId, action)
    return lastId
  }

  function callerOf(id: number): AnyFunction {
    return (...values) => {
      answer = undefined
      // The other side answers while the event is being dispatched.
      post(`${other}-message`, { call: id, values: values.map(pack) })
      return open(answer ?? { value: {} })
    }
  }

  function announce(promise: Promise<unknown>): number {
    lastId += 1
    const id = lastId
    const settle = (outcome: Outcome) => post(`${other}-message`, { settled: id, outcome })
    promise.then(
      (value) => settle({ value: pack(value) }),
      (error: unknown) => settle(failure(error)),
    )
    return id
  }

  function promiseOf(id: number): Promise<unknown> {
    return new Promise((resolve, reject) => {
      promises.set(id, (outcome) => {
        promises.delete(id)
        try {
          resolve(open(outcome))
        } catch (error) {
          reject(error)
        }
      })
    })
  }

  function receive(message: Message): Outcome | undefined {
    if ('settled' in message) {
      promises.get(message.settled)?.(message.outcome)
      return undefined
    }
    try {
      return { value: pack(functions.get(message.call)?.(...message.values.map(unpack))) }
    } catch (error) {
      return failure(error)
    }
  }

  function post(name: string, message: Message | Outcome): void {
    const detail = hasPlainValues ? message : stringify(message)
    node.dispatchEvent(new CustomEvent(name, { detail }))
  }

  function contentOf<Content extends Message | Outcome>(event: Event): Content {
    const { detail } = event as CustomEvent<Content | string>
    return typeof detail === 'string' ? parse(detail) : detail
  }

  function open(outcome: Outcome): unknown {
    if ('value' in outcome) return unpack(outcome.value)
    const { isTypeError, message } = outcome.error
    throw isTypeError ? new TypeError(message) : new Error(message)
  }
}

function failure(error: unknown): Outcome {
  const message = error instanceof Error ? error.message : String(error)
  return { error: { isTypeError: error instanceof TypeError, message } }
}
