import type { AnswerOf, CallNameFor } from '../../../contract/calls.ts'
import type { ApiCall } from './apiCall.ts'
import { type ExactlySent, prepareCall } from './preparedCall.ts'
import { sendPublicRequest } from './publicClient.ts'
import { trackRequest } from './requestActivity.ts'

interface PublicOptions extends Pick<ApiCall, 'progress'> {
  /** Null for a link without one. */
  readonly password?: string | null
}

/** The way of the anonymous visitor: no cache, and a refusal asks for a password instead of signing out. */
export function publicCall<const Name extends CallNameFor<'ANYONE'>, Query>(
  name: Name,
  sent: ExactlySent<Name, Query>,
  { password, progress }: PublicOptions = {},
): Promise<AnswerOf<Name>> {
  const call = prepareCall(name, sent, { progress })
  return trackRequest(() => sendPublicRequest(call, password), call.progress)
}
