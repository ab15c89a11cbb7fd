import type { AnswerOf, CallName } from '../../../contract/calls.ts'
import type { ApiRequestOptions, TypedCall } from './apiCall.ts'
import { trackedApiRequest } from './apiClient.ts'
import { changesNothingKept } from './cachedCalls.ts'
import { isDemo } from './demoLayer.ts'
import { type CallOptions, type ExactlySent, isRead, prepareCall } from './preparedCall.ts'
import { apiReadCache } from './readCache.ts'
import { recordTimingSample } from './timingReport.ts'

/** The way of every call of the signed-in application: reads through the cache, writes around it. */
export function call<const Name extends CallName, Query>(
  name: Name,
  sent: ExactlySent<Name, Query>,
  options: CallOptions<Name> = {},
): Promise<AnswerOf<Name>> {
  const prepared = prepareCall(name, sent, options)
  return isRead(name) ? read(prepared, options) : write(prepared)
}

function read<Name extends CallName>(
  call: TypedCall<Name>,
  options: ApiRequestOptions<AnswerOf<Name>>,
): Promise<AnswerOf<Name>> {
  return apiReadCache.read(
    call,
    (signal, onText) => trackedApiRequest({ ...call, signal, onText }),
    options,
    () => {
      if (!isDemo()) recordTimingSample(call.path, { source: 'cache', status: 200, totalMs: 0 })
    },
  )
}

/** The backend works less long on any call, and a slow line needs as much again for the body. */
const LONGEST_WRITE_MS = 120_000
const SLOWEST_BYTES_PER_MS = 50

async function write<Name extends CallName>(prepared: TypedCall<Name>): Promise<AnswerOf<Name>> {
  const { body, signal } = prepared
  const bytes = body === undefined ? 0 : new Blob([body]).size
  const tooLong = AbortSignal.timeout(LONGEST_WRITE_MS + Math.round(bytes / SLOWEST_BYTES_PER_MS))
  const call = { ...prepared, signal: signal ? AbortSignal.any([signal, tooLong]) : tooLong }
  if (changesNothingKept(call.name)) return trackedApiRequest(call)
  apiReadCache.beginMutation()
  try {
    return await trackedApiRequest(call)
  } finally {
    apiReadCache.endMutation()
  }
}
