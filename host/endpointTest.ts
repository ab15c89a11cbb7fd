import {
  answerHeaders,
  type EndpointTestRequest,
  type EndpointTestResult,
  type HttpHeaderEntry,
  headerFault,
  ENDPOINT_TEST_LIMITS as LIMITS,
  RESERVED_HTTP_HEADERS,
  readAnswer,
} from '../contract/api/endpointTest.ts'
import {
  readEndpointTestFault,
  ENDPOINT_TEST_FAILURES as TEXTS,
} from '../contract/api/endpointTestFailure.ts'
import { HTTP_METHODS } from '../contract/api/rows.ts'
import { nativeText } from './texts.ts'
import { parseWebUrl } from './urls.ts'

interface ValidatedRequest {
  readonly url: string
  readonly method: string
  readonly headers: Headers
  readonly body: string
}

export type EndpointTester = ReturnType<typeof createEndpointTester>

/** Sends the requests of the API test console: free of the browser's rules, without the application's cookies. */
export function createEndpointTester() {
  const running = new Set<AbortController>()
  return { executeEndpointTest, abortAll }

  async function executeEndpointTest(payload: unknown): Promise<EndpointTestResult> {
    const request = validateEndpointRequest(payload)
    if (running.size >= LIMITS.atOnce) {
      throw new Error(nativeText(TEXTS.TOO_MANY))
    }
    const controller = new AbortController()
    running.add(controller)
    const timer = setTimeout(() => controller.abort(), LIMITS.milliseconds)
    const result = await run(request, controller.signal)
      .catch((error: unknown) => {
        throw new Error(controller.signal.aborted ? nativeText(TEXTS.TIMEOUT) : explain(error))
      })
      .finally(() => {
        clearTimeout(timer)
        running.delete(controller)
      })
    if (!result) throw new Error(nativeText(TEXTS.ANSWER_TOO_LARGE))
    return result
  }

  function abortAll(): void {
    for (const controller of running) controller.abort()
  }
}

function explain(error: unknown): string {
  const { fault, detail } = readEndpointTestFault(error)
  return nativeText(TEXTS[fault], { 0: detail })
}

/** Null for an answer that is too large. */
async function run(
  request: ValidatedRequest,
  signal: AbortSignal,
): Promise<EndpointTestResult | null> {
  const { url, method, headers } = request
  // As bytes, since a text would bring a content type that the user never set.
  const body = request.body && method !== 'GET' ? new TextEncoder().encode(request.body) : null
  const start = performance.now()
  const answer = await fetch(url, { method, headers, body, signal, redirect: 'manual' })
  const text = await readAnswer(answer)
  if (text === null) return null
  return {
    finalUrl: answer.url || url,
    statusCode: answer.status,
    statusText: answer.statusText,
    durationMs: Math.max(1, Math.round(performance.now() - start)),
    headers: answerHeaders(answer.headers),
    body: text,
  }
}

export function validateEndpointRequest(payload: unknown): ValidatedRequest {
  const { method, url, headers, body } = (payload ?? {}) as Partial<
    Record<keyof EndpointTestRequest, unknown>
  >
  if (typeof method !== 'string' || !HTTP_METHODS.some((known) => known === method)) {
    throw new Error(nativeText(TEXTS.METHOD))
  }
  const address = parseWebUrl(url, { allowHttp: true })
  if (!address) throw new Error(nativeText(TEXTS.URL))
  if (!Array.isArray(headers) || headers.length > LIMITS.headers) {
    throw new Error(nativeText(TEXTS.HEADERS))
  }
  const validHeaders = new Headers()
  for (const header of headers) {
    const { key, value } = validateHeader(header)
    validHeaders.append(key, value)
  }
  if (typeof body !== 'string' || Buffer.byteLength(body) > LIMITS.bodyBytes) {
    throw new Error(nativeText(TEXTS.BODY))
  }
  return { url: address.href, method, headers: validHeaders, body }
}

function validateHeader(header: unknown): HttpHeaderEntry {
  const { key, value } = (header ?? {}) as { key?: unknown; value?: unknown }
  if (typeof key !== 'string' || typeof value !== 'string' || headerFault({ key, value })) {
    throw new Error(nativeText(TEXTS.HEADER))
  }
  if (RESERVED_HTTP_HEADERS.includes(key.toLowerCase())) {
    throw new Error(nativeText(TEXTS.RESERVED_HEADER, { 0: key }))
  }
  return { key, value }
}
