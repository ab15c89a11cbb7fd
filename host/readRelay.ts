/*
 * Keeps a map from read id to an entry with its owner, an abort controller and a cleanup. begin
 * makes the entry, and fetch looks it up by the id in the request's header. Cancelling, closing a
 * window, the time limit and the page's own signal all meet in the entry's controller, whose abort
 * runs the cleanup. An answer with a body keeps its place until the body has ended, so the limit
 * on entries counts reads still being received.
 */
import { READ_ID_HEADER } from '../contract/constants.ts'

const READ_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i

interface ReadRelayOptions {
  readonly load: (request: Request, signal: AbortSignal) => Promise<Response>
  readonly timeoutMs?: number
  readonly maxEntries?: number
}

interface Entry {
  readonly owner: number
  readonly controller: AbortController
  readonly cleanup: () => void
}

/**
 * Reads of the API that a page can really stop: it registers each one first, and the host ends those
 * that are cancelled, that take too long or whose window has closed.
 */
export class ApiReadRelay {
  readonly #load: ReadRelayOptions['load']
  readonly #timeoutMs: number
  readonly #maxEntries: number
  readonly #entries = new Map<string, Entry>()

  constructor({ load, timeoutMs = 30_000, maxEntries = 128 }: ReadRelayOptions) {
    this.#load = load
    this.#timeoutMs = timeoutMs
    this.#maxEntries = maxEntries
  }

  begin(id: unknown, owner: number): true {
    // A malformed id, one in use and a full map give the same error. The limit is shared by all
    // owners.
    if (!isReadId(id) || this.#entries.has(id) || this.#entries.size >= this.#maxEntries) {
      throw new Error('Invalid or excessive API read registration')
    }
    const controller = new AbortController()
    // Runs from the registration, so the wait before fetch and the reading of the body both count
    // towards the limit.
    const timer = setTimeout(() => controller.abort(), this.#timeoutMs)
    // A read still open doesn't keep the process alive.
    timer.unref()
    // May run twice, on the abort and again from finish, and the second run changes nothing.
    const cleanup = () => {
      clearTimeout(timer)
      controller.signal.removeEventListener('abort', cleanup)
      // The id may belong to a newer read by now.
      if (this.#entries.get(id) === entry) this.#entries.delete(id)
    }
    const entry: Entry = { owner, controller, cleanup }
    controller.signal.addEventListener('abort', cleanup, { once: true })
    this.#entries.set(id, entry)
    return true
  }

  cancel(id: unknown, owner: number): boolean {
    const entry = isReadId(id) ? this.#entries.get(id) : undefined
    // An unknown id has no entry and ends here too, as undefined is never equal to an owner.
    if (entry?.owner !== owner) return false
    entry.controller.abort()
    return true
  }

  cancelOwner(owner: number): void {
    // Copied, because each abort removes its entry from the map at once.
    for (const entry of [...this.#entries.values()]) {
      if (entry.owner === owner) entry.controller.abort()
    }
  }

  async fetch(request: Request): Promise<Response> {
    const id = request.headers.get(READ_ID_HEADER)
    if (id === null) return await this.#load(request, request.signal)
    const entry = this.#entries.get(id)
    if (!entry || request.method !== 'GET') throw new Error('Unregistered API read')

    const { signal } = entry.controller
    const cancel = () => entry.controller.abort()
    request.signal.addEventListener('abort', cancel, { once: true })
    const finish = () => {
      request.signal.removeEventListener('abort', cancel)
      entry.cleanup()
    }
    try {
      // A signal that was aborted earlier sends no event any more, so it is asked directly.
      if (request.signal.aborted) cancel()
      if (signal.aborted) throw new DOMException('Read cancelled', 'AbortError')
      // Given the entry's signal in place of the request's, so that every way of cancelling
      // reaches the load.
      const answer = await this.#load(withoutReadId(request), signal)
      if (answer.body === null) {
        // Without a body there is no later end to wait for.
        finish()
        return answer
      }
      const { status, statusText, headers } = answer
      const body = passThrough(answer.body, { onEnd: finish, onCancel: cancel })
      return new Response(body, { status, statusText, headers })
    } catch (error) {
      // Frees the id after a failed load as well.
      finish()
      throw error
    }
  }
}

function isReadId(value: unknown): value is string {
  return typeof value === 'string' && READ_ID.test(value)
}

function withoutReadId(request: Request): Request {
  const headers = new Headers(request.headers)
  headers.delete(READ_ID_HEADER)
  return new Request(request, { headers })
}

/** The same body, which tells when it has been read, has failed or is given up. */
function passThrough(
  body: ReadableStream<Uint8Array>,
  { onEnd, onCancel }: { readonly onEnd: () => void; readonly onCancel: () => void },
): ReadableStream<Uint8Array> {
  const reader = body.getReader()
  return new ReadableStream({
    async pull(controller) {
      try {
        const { done, value } = await reader.read()
        if (!done) return controller.enqueue(value)
        // Frees the place before the reader learns of the end, so the id can be registered again
        // right after.
        onEnd()
        controller.close()
      } catch (error) {
        onEnd()
        throw error
      }
    },
    async cancel(reason) {
      onCancel()
      onEnd()
      // The abort may already have broken the source, and its cancel would then reject; that is of
      // no interest here.
      await reader.cancel(reason).catch(() => {})
    },
  })
}
