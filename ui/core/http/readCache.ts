import { isPlainRecord } from '../isPlainRecord.ts'
import type { ApiCall, ApiRequestOptions } from './apiCall.ts'
import { isApiReadAccessDenied, isApiReadCancelled, readCancelledError } from './apiError.ts'
import { mayBeKept } from './cachedCalls.ts'
import { SharedReads } from './sharedReads.ts'

const REUSED_FOR_MS = 10_000
const REUSED_WITH_REFRESH_FOR_MS = 30_000
const REFRESHED_AFTER_MS = 2_000

type CachedRead = Pick<ApiCall, 'name' | 'sent' | 'path'>

/** `onText` gets the JSON that the answer was read from; that of the demo has none. */
type FetchAnswer<Answer> = (signal: AbortSignal, onText: (text: string) => void) => Promise<Answer>

interface ApiReadCacheEntry {
  /** The answer as JSON: parsing it again is the fastest way to a copy. */
  readonly text: string
  readonly createdAt: number
  readonly workspaceId: number | null
}

/**
 * The way of every read: identical ones share a request, and the answers of cacheable paths are kept
 * for a moment. What is kept belongs to one user and lives until the next change of anything.
 */
export class ApiReadCache {
  readonly #now: () => number
  readonly #maxEntries: number
  readonly #maxBytes: number
  readonly #reads: SharedReads

  /** Another one with each user; null while nobody is signed in, whose answers aren't kept. */
  #owner: symbol | null = null
  #generation = 0
  #pendingWrites = 0
  #bytes = 0
  /** Least recently used first. */
  readonly #snapshots = new Map<string, ApiReadCacheEntry>()

  constructor({
    now = () => Date.now(),
    maxEntries = 48,
    maxBytes = 8 * 1024 * 1024,
    timeoutMs = 30_000,
  } = {}) {
    this.#now = now
    this.#maxEntries = maxEntries
    this.#maxBytes = maxBytes
    this.#reads = new SharedReads(timeoutMs)
  }

  /** For another user, or nobody: forgets everything and ends every read of the one before. */
  changeOwner(isSignedIn: boolean): void {
    this.#owner = isSignedIn ? Symbol() : null
    this.#reads.cancelAll()
    this.invalidate()
  }

  /** Forgets everything, or what a change in one workspace may have touched. */
  invalidate(workspaceId: number | null = null): void {
    this.#generation += 1
    for (const [key, entry] of this.#snapshots) {
      const ofAnotherWorkspace = entry.workspaceId !== null && entry.workspaceId !== workspaceId
      if (workspaceId === null || !ofAnotherWorkspace) this.#remove(key)
    }
    this.#reads.close()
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
    call: CachedRead,
    fetchAnswer: FetchAnswer<Answer>,
    options: ApiRequestOptions<Answer> = {},
    onHit: () => void = () => {},
  ): Promise<Answer> {
    if (options.signal?.aborted) return Promise.reject(readCancelledError())
    const snapshot = options.fresh ? null : this.#usableSnapshot(call, options.onRevalidated)
    if (!snapshot) return this.#network(call, fetchAnswer, options.signal)

    this.#snapshots.delete(call.path)
    this.#snapshots.set(call.path, snapshot)
    onHit()
    if (options.onRevalidated && this.#ageOf(snapshot) >= REFRESHED_AFTER_MS) {
      this.#refresh(call, fetchAnswer, options)
    }
    return this.#deliver<Answer>(snapshot, options.signal)
  }

  #usableSnapshot(call: CachedRead, onRevalidated: unknown): ApiReadCacheEntry | null {
    const snapshot = this.#snapshots.get(call.path)
    if (!snapshot || !this.#mayKeep(call)) return null
    const limit = onRevalidated ? REUSED_WITH_REFRESH_FOR_MS : REUSED_FOR_MS
    return this.#ageOf(snapshot) < limit ? snapshot : null
  }

  /** Never answers within the call, and not to a reader who has gone meanwhile. */
  async #deliver<Answer>(snapshot: ApiReadCacheEntry, signal?: AbortSignal): Promise<Answer> {
    const owner = this.#owner
    await null
    if (signal?.aborted || owner !== this.#owner) throw readCancelledError()
    return JSON.parse(snapshot.text)
  }

  #refresh<Answer>(
    call: CachedRead,
    fetchAnswer: FetchAnswer<Answer>,
    { signal, onRevalidated, onRevalidationError }: ApiRequestOptions<Answer>,
  ): void {
    const generation = this.#generation
    const owner = this.#owner
    void this.#network(call, fetchAnswer, signal).then(
      (answer) => {
        if (!signal?.aborted && generation === this.#generation) onRevalidated?.(answer)
      },
      (error) => {
        if (isApiReadCancelled(error) || signal?.aborted || owner !== this.#owner) return
        // A refused read has emptied the cache itself, and the screen must learn of it.
        if (generation === this.#generation || isApiReadAccessDenied(error)) {
          onRevalidationError?.(error)
        }
      },
    )
  }

  #network<Answer>(
    call: CachedRead,
    fetchAnswer: FetchAnswer<Answer>,
    signal?: AbortSignal,
  ): Promise<Answer> {
    const fetchAndKeep = async (flightSignal: AbortSignal) => {
      const generation = this.#generation
      let text: string | undefined
      const answer = await fetchAnswer(flightSignal, (sent) => (text = sent))
      const unchanged = generation === this.#generation && !flightSignal.aborted
      if (unchanged && this.#mayKeep(call)) this.#store(call, answer, text)
      return answer
    }
    return this.#reads.read(call.path, fetchAndKeep, signal)
  }

  /** To print a long list again would hold up who is typing. */
  #store(
    { path, sent }: CachedRead,
    answer: unknown,
    text: string | undefined = JSON.stringify(answer),
  ): void {
    if (text === undefined || bytesOf(text) > this.#maxBytes / 2) return
    this.#remove(path)
    this.#snapshots.set(path, {
      text,
      createdAt: this.#now(),
      workspaceId: workspaceOf(sent) ?? workspaceOf(answer),
    })
    this.#bytes += bytesOf(text)
    for (const oldest of this.#snapshots.keys()) {
      if (this.#snapshots.size <= this.#maxEntries && this.#bytes <= this.#maxBytes) break
      this.#remove(oldest)
    }
  }

  #mayKeep({ name }: CachedRead): boolean {
    return this.#owner !== null && this.#pendingWrites === 0 && mayBeKept(name)
  }

  #ageOf(snapshot: ApiReadCacheEntry): number {
    return this.#now() - snapshot.createdAt
  }

  #remove(key: string): void {
    this.#bytes -= bytesOf(this.#snapshots.get(key)?.text ?? '')
    this.#snapshots.delete(key)
  }
}

/** The workspace whose changes make an answer stale; null when any workspace's may. */
function workspaceOf(record: unknown): number | null {
  return isPlainRecord(record) && typeof record.workspaceId === 'number' ? record.workspaceId : null
}

function bytesOf(text: string): number {
  return text.length * 2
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
