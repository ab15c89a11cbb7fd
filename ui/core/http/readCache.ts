import type { ApiRequestOptions } from './apiCall.ts'
import {
  isApiReadAccessDenied,
  isApiReadCancelled,
  readCancelledError,
  readTimeoutError,
} from './apiError.ts'
import { isCacheableApiPath, snapshotWorkspaceId } from './cacheablePaths.ts'

export const ANONYMOUS = 'anonymous'

const REUSED_FOR_MS = 10_000
const REUSED_WITH_REFRESH_FOR_MS = 30_000
const REFRESHED_AFTER_MS = 2_000

export interface ApiReadCacheEntry {
  readonly value: unknown
  /** Estimated: two for each character of the JSON text. */
  readonly bytes: number
  readonly createdAt: number
  readonly workspaceId: number | null
}

/** One request on its way, shared by all who asked for the same. */
interface Flight {
  readonly source: AbortController
  readonly answer: Promise<unknown>
  readers: number
}

type FetchAnswer<Answer> = (signal: AbortSignal) => Promise<Answer>

/**
 * Shares identical reads, ends those that take too long, and keeps the answers of cacheable paths
 * for a moment. What it holds belongs to one user and lives until the next change of anything.
 */
export class ApiReadCache {
  readonly #now: () => number
  readonly #maxEntries: number
  readonly #maxBytes: number
  readonly #timeoutMs: number

  #identity = ANONYMOUS
  #generation = 0
  #pendingWrites = 0
  #bytes = 0
  /** Least recently used first. */
  readonly #snapshots = new Map<string, ApiReadCacheEntry>()
  /** The flights that new readers may join. */
  readonly #flights = new Map<string, Flight>()
  readonly #activeFlights = new Set<Flight>()

  constructor({
    now = Date.now,
    maxEntries = 48,
    maxBytes = 8 * 1024 * 1024,
    timeoutMs = 30_000,
  } = {}) {
    this.#now = now
    this.#maxEntries = maxEntries
    this.#maxBytes = maxBytes
    this.#timeoutMs = timeoutMs
  }

  /** Names whose answers the cache holds. Another name ends every read of the one before. */
  setIdentity(identity: string): void {
    if (identity === this.#identity) return
    this.#identity = identity
    for (const flight of [...this.#activeFlights]) flight.source.abort(readCancelledError())
    this.invalidate()
  }

  /** Forgets everything, or what a change in one workspace may have touched. */
  invalidate(workspaceId: number | null = null): void {
    this.#generation += 1
    for (const [key, entry] of this.#snapshots) {
      const ofAnotherWorkspace = entry.workspaceId !== null && entry.workspaceId !== workspaceId
      if (workspaceId === null || !ofAnotherWorkspace) this.#remove(key)
    }
    this.#flights.clear()
  }

  beginMutation(): void {
    this.#pendingWrites += 1
    this.invalidate()
  }

  endMutation(): void {
    this.#pendingWrites = Math.max(0, this.#pendingWrites - 1)
    this.invalidate()
  }

  /** Grows with every invalidation. */
  revision(): number {
    return this.#generation
  }

  /** The answer as a copy of the reader's own, kept or from `fetchAnswer`. */
  read<Answer>(
    path: string,
    fetchAnswer: FetchAnswer<Answer>,
    options: ApiRequestOptions<Answer> = {},
    onHit: () => void = () => {},
  ): Promise<Answer> {
    if (options.signal?.aborted) return Promise.reject(readCancelledError())
    const key = `${this.#identity}:${path}`
    const snapshot = options.fresh ? null : this.#usableSnapshot(key, path, options.onRevalidated)
    if (!snapshot) return this.#network(key, path, fetchAnswer, options.signal)

    this.#snapshots.delete(key)
    this.#snapshots.set(key, snapshot)
    onHit()
    if (options.onRevalidated && this.#ageOf(snapshot) >= REFRESHED_AFTER_MS) {
      this.#refresh(key, path, fetchAnswer, options)
    }
    return this.#deliver<Answer>(snapshot, options.signal)
  }

  #usableSnapshot(key: string, path: string, onRevalidated: unknown): ApiReadCacheEntry | null {
    const snapshot = this.#snapshots.get(key)
    if (!snapshot || !this.#mayKeep(path)) return null
    const limit = onRevalidated ? REUSED_WITH_REFRESH_FOR_MS : REUSED_FOR_MS
    return this.#ageOf(snapshot) < limit ? snapshot : null
  }

  /** Never answers within the call, and not to a reader who has gone meanwhile. */
  async #deliver<Answer>(snapshot: ApiReadCacheEntry, signal?: AbortSignal): Promise<Answer> {
    const identity = this.#identity
    await null
    if (signal?.aborted || identity !== this.#identity) throw readCancelledError()
    return structuredClone(snapshot.value) as Answer
  }

  #refresh<Answer>(
    key: string,
    path: string,
    fetchAnswer: FetchAnswer<Answer>,
    { signal, onRevalidated, onRevalidationError }: ApiRequestOptions<Answer>,
  ): void {
    const generation = this.#generation
    const identity = this.#identity
    void this.#network(key, path, fetchAnswer, signal).then(
      (answer) => {
        if (!signal?.aborted && generation === this.#generation) onRevalidated?.(answer)
      },
      (error) => {
        if (isApiReadCancelled(error) || signal?.aborted || identity !== this.#identity) return
        // A refused read has emptied the cache itself, and the screen must learn of it.
        if (generation === this.#generation || isApiReadAccessDenied(error)) {
          onRevalidationError?.(error)
        }
      },
    )
  }

  /** Joins the flight of the same key or starts one. */
  #network<Answer>(
    key: string,
    path: string,
    fetchAnswer: FetchAnswer<Answer>,
    signal?: AbortSignal,
  ): Promise<Answer> {
    const known = this.#flights.get(key)
    const flight =
      known && !known.source.signal.aborted ? known : this.#start(key, path, fetchAnswer)
    flight.readers += 1

    return new Promise((resolve, reject) => {
      const leave = () => {
        signal?.removeEventListener('abort', cancel)
        flight.readers -= 1
      }
      const cancel = () => {
        leave()
        reject(readCancelledError())
        if (flight.readers === 0) flight.source.abort(readCancelledError())
      }
      signal?.addEventListener('abort', cancel)
      flight.answer.then(
        (answer) => {
          if (signal?.aborted) return
          leave()
          resolve(structuredClone(answer) as Answer)
        },
        (error) => {
          if (signal?.aborted) return
          leave()
          reject(error)
        },
      )
    })
  }

  #start(key: string, path: string, fetchAnswer: FetchAnswer<unknown>): Flight {
    const source = new AbortController()
    const flight: Flight = {
      source,
      readers: 0,
      answer: this.#fly(key, path, fetchAnswer, source.signal).finally(() => {
        clearTimeout(timer)
        this.#activeFlights.delete(flight)
        if (this.#flights.get(key) === flight) this.#flights.delete(key)
      }),
    }
    const timer = setTimeout(() => source.abort(readTimeoutError()), this.#timeoutMs)
    this.#flights.set(key, flight)
    this.#activeFlights.add(flight)
    return flight
  }

  async #fly(
    key: string,
    path: string,
    fetchAnswer: FetchAnswer<unknown>,
    signal: AbortSignal,
  ): Promise<unknown> {
    const generation = this.#generation
    const identity = this.#identity
    const answer = await Promise.race([rejectionOf(signal), fetchAnswer(signal)])
    if (signal.aborted || identity !== this.#identity) throw readCancelledError()
    if (generation === this.#generation && this.#mayKeep(path)) this.#store(key, path, answer)
    return answer
  }

  #store(key: string, path: string, value: unknown): void {
    const bytes = (JSON.stringify(value)?.length ?? 0) * 2
    if (bytes > this.#maxBytes / 2) return
    this.#remove(key)
    this.#snapshots.set(key, {
      value: structuredClone(value),
      bytes,
      createdAt: this.#now(),
      workspaceId: snapshotWorkspaceId(path, value),
    })
    this.#bytes += bytes
    for (const oldest of this.#snapshots.keys()) {
      if (this.#snapshots.size <= this.#maxEntries && this.#bytes <= this.#maxBytes) break
      this.#remove(oldest)
    }
  }

  #mayKeep(path: string): boolean {
    return this.#identity !== ANONYMOUS && this.#pendingWrites === 0 && isCacheableApiPath(path)
  }

  #ageOf(snapshot: ApiReadCacheEntry): number {
    return this.#now() - snapshot.createdAt
  }

  #remove(key: string): void {
    this.#bytes -= this.#snapshots.get(key)?.bytes ?? 0
    this.#snapshots.delete(key)
  }
}

function rejectionOf(signal: AbortSignal): Promise<never> {
  return new Promise((_resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
  })
}

/** The cache of this page. */
export const apiReadCache = new ApiReadCache()

/** Forgets the kept answers, or those that a change in the workspace may have touched. */
export function invalidateApiReadCache(workspaceId: number | null = null): void {
  apiReadCache.invalidate(workspaceId)
}

/** Grows whenever something may have changed: a screen that saw the same number is up to date. */
export function getApiReadCacheRevision(): number {
  return apiReadCache.revision()
}
