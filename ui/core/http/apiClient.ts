import type { AnswerOf, CallName } from '../../../contract/calls.ts'
import { CLIENT_HEADER, READ_ID_HEADER } from '../../../contract/constants.ts'
import { desktopBridge } from '../desktop.ts'
import { sessionMark } from '../session/currentUser.ts'
import { endRefusedSession } from '../session/signIn.ts'
import { API_BASE_URL } from '../settings/baseUrls.ts'
import type { ApiCall, TypedCall } from './apiCall.ts'
import {
  isApiReadAccessDenied,
  isApiReadCancelled,
  readCancelledError,
  readTimeoutError,
  toNetworkApiError,
} from './apiError.ts'
import { routeDemoRequest } from './demoLayer.ts'
import { createDesktopRead, type DesktopRead } from './desktopRead.ts'
import { readApiError } from './errorBody.ts'
import { MISSING_FEATURES } from './missingFeatures.ts'
import { parseAnswer } from './parseAnswer.ts'
import { isRead } from './preparedCall.ts'
import { invalidateApiReadCache } from './readCache.ts'
import { trackRequest } from './requestActivity.ts'
import { requestHeaders, requestInit } from './requestInit.ts'
import { parseServerTiming, recordTimingSample } from './timingReport.ts'

/** What the desktop host answers in place of the backend when a registered read was stopped. */
const READ_STOPPED = 499

export function trackedApiRequest<Name extends CallName>(
  call: TypedCall<Name>,
): Promise<AnswerOf<Name>> {
  return trackRequest(() => sendApiRequest(call), call.progress)
}

/** Sends one call of the signed-in application and gives the decoded answer. Nothing is retried. */
export async function sendApiRequest<Name extends CallName>(
  call: TypedCall<Name>,
): Promise<AnswerOf<Name>> {
  const demo = routeDemoRequest(call)
  if (demo.handled) return demo.payload
  const read = isRead(call.name) ? createDesktopRead(call.signal) : null
  try {
    return await exchange(call, read)
  } finally {
    read?.release()
  }
}

async function exchange<Name extends CallName>(
  call: TypedCall<Name>,
  read: DesktopRead | null,
): Promise<AnswerOf<Name>> {
  const { path } = call
  const startedAt = performance.now()
  const { answer, mark } = await send(call, read)
  const headersMs = performance.now() - startedAt

  if (read && answer.status === READ_STOPPED) {
    throw call.signal?.aborted ? readCancelledError() : readTimeoutError()
  }

  const sample = {
    source: 'network',
    status: answer.status,
    headersMs,
    ...parseServerTiming(answer.headers.get('Server-Timing')),
  } as const
  if (!answer.ok) {
    recordTimingSample(path, { ...sample, totalMs: headersMs })
    const error = await readApiError(answer, call, MISSING_FEATURES)
    if (isApiReadAccessDenied(error)) invalidateApiReadCache()
    if (answer.status === 401) endRefusedSession(mark)
    throw error
  }

  const value = await decode(answer, call)
  const totalMs = performance.now() - startedAt
  if (answer.status !== 204) {
    recordTimingSample(path, { ...sample, totalMs, decodeMs: totalMs - headersMs })
  }
  return value
}

async function send(call: ApiCall, read: DesktopRead | null) {
  try {
    const headers = requestHeaders(call)
    if (desktopBridge()?.isDesktop) headers.set(CLIENT_HEADER, 'desktop')
    if (read) {
      await read.register()
      headers.set(READ_ID_HEADER, read.id)
    }
    const mark = sessionMark()
    const answer = await fetch(`${API_BASE_URL}${call.path}`, requestInit(call, headers))
    return { answer, mark }
  } catch (error) {
    read?.cancel()
    throw connectionFailure(call.path, error)
  }
}

async function decode(answer: Response, { path, onText }: ApiCall) {
  const text = await answer.text().catch((error) => {
    throw connectionFailure(path, error)
  })
  const value = parseAnswer(answer, text)
  if (value !== undefined) onText?.(text)
  return value
}

function connectionFailure(path: string, error: unknown): unknown {
  return isApiReadCancelled(error) ? error : toNetworkApiError(path, error)
}
