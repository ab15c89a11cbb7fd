import type { RequestMeta } from './requestActivity.ts'

/** What travels to the backend. */
export interface ApiCall {
  readonly method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
  readonly headers?: Readonly<Record<string, string>>
  /** A text is JSON unless the headers name another content type. */
  readonly body?: string | FormData | Blob | URLSearchParams
  readonly signal?: AbortSignal
  /** What the progress notice says of it; nothing for a screen that shows its `own` progress. */
  readonly progress?: RequestMeta | 'own'
}

/** What the caller of a read may ask for. */
export interface ApiRequestOptions<Answer = unknown> {
  /** Gives the read up; it then fails with an error that `isApiReadCancelled` knows. */
  readonly signal?: AbortSignal
  /** Always asks the backend. */
  readonly fresh?: boolean
  /** Allows an answer up to 30 seconds old, and receives the newer one when it arrives. */
  readonly onRevalidated?: (answer: Answer) => void
  readonly onRevalidationError?: (error: unknown) => void
}
