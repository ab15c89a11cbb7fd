// What the main process and those of long calls say to each other.
import type { Id } from '../../contract/api/common.ts'
import type { Limits } from '../base/limits.ts'
import type { Mailer } from '../base/mail.ts'
import type { Sending } from '../base/sendings.ts'
import type { Identify, OutsideServices, Surroundings } from '../base/services.ts'
import type { Usage } from '../database/database.ts'
import type { Incoming } from '../http/route.ts'

/** Goes along when a process is started. */
export interface ProcessSettings extends Pick<Surroundings, 'url' | 'secure'> {
  readonly databaseFile: string
  readonly outside: Omit<OutsideServices, 'identify'>
  readonly canIdentify: boolean
  readonly deliversMails: boolean
}

type HeaderList = readonly [name: string, value: string][]

/** Method and path are those of its route. */
export interface SentCall extends Pick<Incoming, 'parameters' | 'address' | 'network'> {
  readonly kind: 'CALL'
  readonly method: string
  readonly path: string
  readonly url: string
  readonly headers: HeaderList
  /** Only the body is to be read. */
  readonly bringsOnlyBody?: true
}

/** Stored work for which no caller waits. Its answer is empty. */
export interface SentJob {
  readonly kind: 'JOB'
  readonly jobId: Id
}

export interface Answer {
  readonly status: number
  readonly headers: HeaderList
  /** Of a body that was to be read. */
  readonly bodyValue?: unknown
}

/** What a process needs the main one for. */
export interface MainWork extends Limits {
  readonly sendMail: Mailer['send']
  readonly identify: Identify
}

export type Question = {
  readonly [Name in keyof MainWork]: {
    readonly name: Name
    readonly values: Parameters<MainWork[Name]>
  }
}[keyof MainWork]

/** Of the body of the call or answer that follows. */
export interface Slice {
  readonly kind: 'SLICE'
  readonly pieces: readonly Uint8Array[]
}

const SLICE_BYTES = 1024 * 1024
/** By them is seen whether a caller takes anything of an answer. */
const PIECE_BYTES = 64 * 1024

/** To copy a large body at once would keep others waiting for a tenth of a second. */
export function* inSlices(body: readonly Uint8Array[]): Iterable<Slice> {
  let pieces: Uint8Array[] = []
  let size = 0
  for (const piece of body) {
    for (let start = 0; start < piece.byteLength; start += PIECE_BYTES) {
      const part = piece.subarray(start, start + PIECE_BYTES)
      pieces.push(part)
      size += part.byteLength
      if (size < SLICE_BYTES) continue
      yield { kind: 'SLICE', pieces }
      pieces = []
      size = 0
    }
  }
  if (pieces.length > 0) yield { kind: 'SLICE', pieces }
}

/** Some errors bring what can't be copied, or arrive empty. */
export function errorToSend(error: unknown): Error {
  if (!(error instanceof Error)) return new Error(String(error))
  const sent = new Error(error.message)
  if (error.stack) sent.stack = error.stack
  return sent
}

export type ToProcess =
  | Slice
  | SentCall
  | SentJob
  /** To write, while nobody else does. */
  | { readonly kind: 'YOUR_TURN' }
  | { readonly kind: 'REPLY'; readonly id: number; readonly value: unknown }
  | { readonly kind: 'NO_REPLY'; readonly id: number; readonly error: Error }

export type FromProcess =
  /** It has heard of its call or job. */
  | { readonly kind: 'BEGINS' }
  | Slice
  | { readonly kind: 'ANSWER'; readonly answer: Answer; readonly usage: Usage }
  /** The call or job has ended, which may be later than its answer. */
  | { readonly kind: 'FREE' }
  | { readonly kind: 'WANTS_TURN' }
  /** What leaves, and what is answered, when the present turn has stored something. */
  | {
      readonly kind: 'HANDS_OVER'
      readonly sendings: readonly Sending[]
      readonly answer: Answer | undefined
    }
  | { readonly kind: 'TURN_OVER'; readonly isStored: boolean; readonly usage: Usage }
  /** All that was stored until now is to leave. */
  | { readonly kind: 'SENDS' }
  | { readonly kind: 'ASKS'; readonly id: number; readonly question: Question }
  | { readonly kind: 'LOG'; readonly line: string; readonly error: Error | undefined }
