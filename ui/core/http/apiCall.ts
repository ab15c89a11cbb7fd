import type { CallName, Sent } from '../../../contract/calls.ts'
import type { RequestMeta } from './requestActivity.ts'

/** A call on its way to the backend. */
export interface ApiCall {
  readonly name: CallName
  readonly sent: object
  /** With its query. */
  readonly path: string
  /** JSON. */
  readonly body?: string | Blob
  readonly headers?: Readonly<Record<string, string>>
  readonly signal?: AbortSignal
  /** What the progress notice says of it; nothing for a screen that shows its `own` progress. */
  readonly progress?: RequestMeta | 'own'
  /** Gets the JSON of the answer as it came. */
  readonly onText?: (text: string) => void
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

export interface TypedCall<Name extends CallName> extends ApiCall {
  readonly name: Name
  readonly sent: Sent<Name>
}
