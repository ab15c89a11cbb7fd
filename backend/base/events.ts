import type { Id } from '../../contract/api/common.ts'
import type {
  LiveStreamEventName,
  LiveStreamEvents,
  NotificationFeed,
} from '../../contract/api/notifications.ts'
import type { Log } from './services.ts'

const HEARTBEAT_MS = 25_000
const PAUSE_MS = 300
/** A window that reads so slowly connects anew and re-reads everything. */
const LONGEST_QUEUE = 1000
/** Each is an open file, of which the process has only so many. */
const MOST_OF_ONE_USER = 50

type Stream = ReadableStreamDefaultController<Uint8Array>
type Connection = { readonly sessionId: string; readonly stream: Stream }
type DataEventName = Exclude<LiveStreamEventName, 'notifications' | 'heartbeat'>

/** The open event streams of all windows. */
export class EventHub {
  readonly #feedOf: (userId: Id) => NotificationFeed
  readonly #log: Log
  readonly #connections = new Map<Id, Set<Connection>>()
  readonly #paused = new Map<string, { waiting: (() => void) | null; timer: NodeJS.Timeout }>()
  readonly #merged = new Map<string, object>()
  readonly #heartbeat = setInterval(() => this.#attempt(() => this.#beat()), HEARTBEAT_MS).unref()

  constructor(feedOf: (userId: Id) => NotificationFeed, log: Log) {
    this.#feedOf = feedOf
    this.#log = log
  }

  open(userId: Id, sessionId: string): Response {
    const feed = encode('notifications', this.#feedOf(userId))
    const connections = this.#connections.get(userId) ?? new Set()
    this.#connections.set(userId, connections)
    const [oldest] = connections
    if (oldest && connections.size >= MOST_OF_ONE_USER) this.#end(userId, oldest)
    let connection: Connection
    const body = new ReadableStream<Uint8Array>(
      {
        start: (stream) => {
          connection = { sessionId, stream }
          connections.add(connection)
          stream.enqueue(encode('heartbeat', {}))
          stream.enqueue(feed)
        },
        cancel: () => this.#forget(userId, connection),
      },
      { highWaterMark: LONGEST_QUEUE },
    )
    return new Response(body, {
      headers: {
        'Content-Type': 'text/event-stream',
        'Cache-Control': 'no-cache',
        'X-Accel-Buffering': 'no',
      },
    })
  }

  /**
   * Equal events follow each other at a distance, the last one always, with what the held-back ones
   * said: an import may send one for each of a thousand calls.
   */
  send<Name extends DataEventName>(
    userIds: readonly Id[],
    name: Name,
    data: LiveStreamEvents[Name],
  ) {
    if (!userIds.some((userId) => this.#connections.has(userId))) return
    const key = `${name} ${data.workspaceId} ${userIds.join()}`
    this.#merged.set(key, merge(this.#merged.get(key), data))
    this.#paced(key, () => {
      const event = encode(name, this.#merged.get(key) ?? data)
      this.#merged.delete(key)
      for (const userId of userIds) this.#deliver(userId, event)
    })
  }

  /** Sends each of these users the present list of notifications. */
  sendNotifications(userIds: ReadonlySet<Id>) {
    for (const userId of userIds) {
      if (!this.#connections.has(userId)) continue
      this.#paced(`notifications ${userId}`, () =>
        this.#deliver(userId, encode('notifications', this.#feedOf(userId))),
      )
    }
  }

  endSession(sessionId: string) {
    for (const [userId, connections] of this.#connections) {
      for (const connection of connections) {
        if (connection.sessionId === sessionId) this.#end(userId, connection)
      }
    }
  }

  endUser(userId: Id) {
    for (const connection of this.#connections.get(userId) ?? []) this.#end(userId, connection)
  }

  close() {
    clearInterval(this.#heartbeat)
    for (const { timer } of this.#paused.values()) clearTimeout(timer)
    for (const userId of [...this.#connections.keys()]) this.endUser(userId)
  }

  #paced(key: string, send: () => void) {
    const pause = this.#paused.get(key)
    if (pause) {
      pause.waiting = send
      return
    }
    this.#attempt(send)
    const timer = setTimeout(() => {
      const waiting = this.#paused.get(key)?.waiting
      this.#paused.delete(key)
      if (waiting) this.#paced(key, waiting)
    }, PAUSE_MS)
    this.#paused.set(key, { waiting: null, timer })
  }

  /** Timers have no caller who could catch an error: it would end the process. */
  #attempt(send: () => void) {
    try {
      send()
    } catch (error) {
      this.#log('Event not sent', error)
    }
  }

  #beat() {
    const event = encode('heartbeat', {})
    for (const userId of this.#connections.keys()) this.#deliver(userId, event)
  }

  #deliver(userId: Id, event: Uint8Array) {
    for (const connection of this.#connections.get(userId) ?? []) {
      if ((connection.stream.desiredSize ?? 0) > 0) connection.stream.enqueue(event)
      else this.#end(userId, connection)
    }
  }

  #end(userId: Id, connection: Connection) {
    this.#forget(userId, connection)
    connection.stream.close()
  }

  #forget(userId: Id, connection: Connection) {
    const connections = this.#connections.get(userId)
    connections?.delete(connection)
    if (connections?.size === 0) this.#connections.delete(userId)
  }
}

function encode<Name extends LiveStreamEventName>(name: Name, data: object): Uint8Array {
  return new TextEncoder().encode(`event: ${name}\ndata: ${JSON.stringify(data)}\n\n`)
}

/** Lists grow together, and a flag that was once set stays set. */
function merge(earlier: object | undefined, later: object): object {
  const merged: Record<string, unknown> = { ...earlier, ...later }
  for (const [field, before] of Object.entries(earlier ?? {})) {
    const value = merged[field]
    if (Array.isArray(before) && Array.isArray(value)) {
      merged[field] = [...new Set([...before, ...value])]
    } else if (before === true) merged[field] = true
  }
  return merged
}
