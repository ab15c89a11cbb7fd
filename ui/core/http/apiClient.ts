import { CLIENT_HEADER, READ_ID_HEADER } from '../../../contract/constants.ts'
import { desktopBridge } from '../desktop.ts'
import { endRefusedSession, sessionMark } from '../session/signIn.ts'
import { API_BASE_URL } from '../settings/baseUrls.ts'
import type { ApiCall } from './apiCall.ts'
import {
  isApiReadCancelled,
  readCancelledError,
  readTimeoutError,
  toNetworkApiError,
} from './apiError.ts'
import { routeDemoRequest } from './demoLayer.ts'
import { createDesktopRead, type DesktopRead } from './desktopRead.ts'
import { readApiError } from './errorBody.ts'
import { invalidateApiReadCache } from './readCache.ts'
import { trackRequest } from './requestActivity.ts'
import { requestHeaders, requestInit } from './requestInit.ts'
import { parseServerTiming, recordTimingSample } from './timingReport.ts'

/** What the desktop host answers in place of the backend when a registered read was stopped. */
const READ_STOPPED = 499

export function trackedApiRequest(path: string, call: ApiCall = {}): Promise<unknown> {
  const { progress } = call
  const send = () => sendApiRequest(path, call)
  return progress === 'own' ? send() : trackRequest(send, progress)
}

/** Sends one call of the signed-in application and gives the decoded answer. Nothing is retried. */
export async function sendApiRequest(path: string, call: ApiCall = {}): Promise<unknown> {
  const demo = routeDemoRequest(path, call)
  if (demo.handled) return demo.payload
  const isRead = (call.method ?? 'GET') === 'GET'
  const read = isRead ? createDesktopRead(call.signal) : null
  try {
    return await exchange(path, call, read)
  } finally {
    read?.release()
  }
}

async function exchange(path: string, call: ApiCall, read: DesktopRead | null): Promise<unknown> {
  const startedAt = performance.now()
  const { answer, mark } = await send(path, call, read)
  const headersMs = performance.now() - startedAt

  if (read && answer.status === READ_STOPPED) {
    throw call.signal?.aborted ? readCancelledError() : readTimeoutError()
  }
  if (answer.status === 401 || answer.status === 403) invalidateApiReadCache()

  const sample = {
    source: 'network',
    status: answer.status,
    headersMs,
    ...parseServerTiming(answer.headers.get('Server-Timing')),
  } as const
  if (!answer.ok) {
    recordTimingSample(path, { ...sample, totalMs: headersMs })
    const error = await readApiError(answer, path)
    if (answer.status === 401) endRefusedSession(mark)
    throw error
  }
  if (answer.status === 204) return undefined

  const value = await decode(answer, path)
  const totalMs = performance.now() - startedAt
  recordTimingSample(path, { ...sample, totalMs, decodeMs: totalMs - headersMs })
  return value
}

async function send(path: string, call: ApiCall, read: DesktopRead | null) {
  try {
    const headers = requestHeaders(call)
    if (desktopBridge()?.isDesktop) headers.set(CLIENT_HEADER, 'desktop')
    if (read) {
      await read.register()
      headers.set(READ_ID_HEADER, read.id)
    }
    const mark = sessionMark()
    const answer = await fetch(`${API_BASE_URL}${path}`, requestInit(call, headers))
    return { answer, mark }
  } catch (error) {
    read?.cancel()
    throw connectionFailure(path, error)
  }
}

async function decode(answer: Response, path: string): Promise<unknown> {
  const text = await answer.text().catch((error) => {
    throw connectionFailure(path, error)
  })
  return answer.status === 202 && !text.trim() ? undefined : JSON.parse(text)
}

function connectionFailure(path: string, error: unknown): unknown {
  return isApiReadCancelled(error) ? error : toNetworkApiError(path, error)
}
