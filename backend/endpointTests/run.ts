import { type IncomingMessage, request as requestHttp } from 'node:http'
import { request as requestHttps } from 'node:https'
import type { Id } from '../../contract/api/common.ts'
import {
  answerHeaders,
  type EndpointTestRequest,
  type EndpointTestResult,
  ENDPOINT_TEST_LIMITS as LIMITS,
} from '../../contract/api/endpointTest.ts'
import { readEndpointTestFault } from '../../contract/api/endpointTestFailure.ts'
import { readAnswerBytes } from '../base/answerBytes.ts'
import { Failure } from '../base/errors.ts'
import { findPublicAddress } from '../base/publicAddresses.ts'
import { untilAborted } from '../base/untilAborted.ts'
import { endpointTestFailure } from './failures.ts'

const running = new Map<Id, number>()

/** What an API has answered, its body as it came. */
export interface EndpointTestAnswer {
  readonly result: Omit<EndpointTestResult, 'body'>
  readonly body: Buffer
}

/** Sends a request for a user, with nothing of ours in it. Whatever the API answers is a result. */
export async function runEndpointTest(
  userId: Id,
  test: EndpointTestRequest,
  allowPrivate: boolean,
  longestMs = LIMITS.milliseconds,
): Promise<EndpointTestAnswer> {
  const others = running.get(userId) ?? 0
  if (others >= LIMITS.atOnce) throw endpointTestFailure('TOO_MANY')
  running.set(userId, others + 1)
  const signal = AbortSignal.timeout(longestMs)
  try {
    return await untilAborted(exchange(test, allowPrivate, signal), signal)
  } catch (error) {
    if (signal.aborted) throw endpointTestFailure('TIMEOUT')
    if (error instanceof Failure) throw error
    const { fault, detail } = readEndpointTestFault(error)
    throw endpointTestFailure(fault, detail)
  } finally {
    const left = (running.get(userId) ?? 1) - 1
    if (left === 0) running.delete(userId)
    else running.set(userId, left)
  }
}

async function exchange(
  test: EndpointTestRequest,
  allowPrivate: boolean,
  signal: AbortSignal,
): Promise<EndpointTestAnswer> {
  const begin = performance.now()
  const answer = await send(test, allowPrivate, signal)
  const body = await readAnswerBytes(answer, LIMITS.bodyBytes, 'IS_LEFT_OUT')
  if (!body) throw endpointTestFailure('ANSWER_TOO_LARGE')
  const result = {
    finalUrl: new URL(test.url).href,
    statusCode: answer.statusCode ?? 0,
    statusText: answer.statusMessage ?? '',
    durationMs: Math.max(1, Math.round(performance.now() - begin)),
    headers: headersOf(answer),
  }
  return { result, body }
}

/** Redirects are answers like all others. */
async function send(
  { method, url: address, headers, body }: EndpointTestRequest,
  allowPrivate: boolean,
  signal: AbortSignal,
): Promise<IncomingMessage> {
  const url = new URL(address)
  const lookup = await findPublicAddress(url, allowPrivate, signal)
  if (!lookup) throw endpointTestFailure('PRIVATE_ADDRESS')
  const sent = new Headers(headers.map(({ key, value }) => [key, value]))
  const content = Buffer.from(method === 'GET' ? '' : body)
  if (content.length > 0) sent.set('Content-Length', String(content.length))
  const options = { method, lookup, signal, agent: false, headers: Object.fromEntries(sent) }
  return new Promise((resolve, reject) => {
    const request = url.protocol === 'https:' ? requestHttps : requestHttp
    request(url, options, resolve).on('error', reject).end(content)
  })
}

function headersOf({ rawHeaders }: IncomingMessage): EndpointTestResult['headers'] {
  const headers = new Headers()
  for (let index = 0; index < rawHeaders.length; index += 2) {
    headers.append(rawHeaders[index] ?? '', rawHeaders[index + 1] ?? '')
  }
  return answerHeaders(headers)
}
