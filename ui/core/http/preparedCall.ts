import { addressOf } from '../../../contract/callAddress.ts'
import type { AnswerOf, CallName, QueryOf, Sent } from '../../../contract/calls.ts'
import type { ApiCall, ApiRequestOptions, TypedCall } from './apiCall.ts'

export type CallOptions<Name extends CallName> = ApiRequestOptions<AnswerOf<Name>> &
  Pick<ApiCall, 'headers' | 'progress'> & {
    /** The body as JSON, where it is written already. */
    readonly written?: string | Blob
  }

/** A variable may hold more than the row of the call names, and no backend would read that. */
export type ExactlySent<Name extends CallName, Query> = Sent<Name> & {
  readonly query?: Query
} & OnlyKnown<Query, QueryOf<Name>>

type OnlyKnown<Query, Known> = [Exclude<MembersOf<Query>, MembersOf<Known>>] extends [never]
  ? unknown
  : { readonly 'has an unknown query member': Exclude<MembersOf<Query>, MembersOf<Known>> }

type MembersOf<Value> = Value extends unknown ? keyof Value : never

export function prepareCall<Name extends CallName>(
  name: Name,
  sent: Sent<Name>,
  { headers, signal, progress = progressOf(name), written }: CallOptions<Name> = {},
): TypedCall<Name> {
  const body = written ?? ('body' in sent ? JSON.stringify(sent.body) : undefined)
  return { name, sent, path: addressOf(name, sent), body, headers, signal, progress }
}

export function isRead(name: CallName): boolean {
  return name.startsWith('GET ')
}

function progressOf(name: CallName): ApiCall['progress'] {
  return isRead(name) ? {} : { detail: '요청한 작업을 처리하고 있습니다.' }
}
