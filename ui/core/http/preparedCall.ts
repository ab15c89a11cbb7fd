import { addressOf } from '../../../contract/callAddress.ts'
import type { AnswerOf, CallName, Sent } from '../../../contract/calls.ts'
import type { ApiCall, ApiRequestOptions, TypedCall } from './apiCall.ts'

export type CallOptions<Name extends CallName> = ApiRequestOptions<AnswerOf<Name>> &
  Pick<ApiCall, 'headers' | 'progress'> & {
    /** The body as JSON, where it is written already. */
    readonly written?: string | Blob
  }

export function prepareCall<Name extends CallName>(
  name: Name,
  sent: Sent<Name>,
  { headers, signal, progress = progressOf(name), written }: CallOptions<Name> = {},
): TypedCall<Name> {
  const body = written ?? ('body' in sent ? JSON.stringify(sent.body) : undefined)
  return { name, sent, path: addressOf(name, sent), body, headers, signal, progress }
}

function progressOf(name: CallName): ApiCall['progress'] {
  return name.startsWith('GET ') ? {} : { detail: '요청한 작업을 처리하고 있습니다.' }
}
