import {
  answerDecoder,
  type EndpointTestRequest,
  type EndpointTestResult,
  HTTP_HEADER_NAME,
  HTTP_HEADER_VALUE,
  type HttpHeaderEntry,
  ENDPOINT_TEST_LIMITS as LIMITS,
  RESERVED_HTTP_HEADERS,
} from '../contract/api/endpointTest.ts'
import {
  type EndpointTestFault,
  readEndpointTestFault,
} from '../contract/api/endpointTestFailure.ts'
import { HTTP_METHODS } from '../contract/api/rows.ts'
import { nativeText } from './texts.ts'
import { parseWebUrl } from './urls.ts'

/** `{0}` says what exactly happened. */
const FAULT_TEXTS: Readonly<Record<EndpointTestFault, string>> = {
  SCHEME: 'http://와 https:// 중 서버가 쓰는 쪽으로 주소를 바꿔 주세요. ({0})',
  CERTIFICATE: '서버의 인증서를 신뢰할 수 없습니다. ({0})',
  REFUSED: '이 주소와 포트에서 연결을 받는 서버가 없습니다. ({0})',
  UNKNOWN_NAME: '서버 이름을 찾을 수 없습니다. ({0})',
  TOO_SLOW: '서버가 제때 응답하지 않았습니다. ({0})',
  CUT_OFF: '서버가 응답을 마치기 전에 연결을 끊었습니다. ({0})',
  FAILED: 'API 요청에 실패했습니다. ({0})',
}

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
      throw new Error(nativeText('실행 중인 요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.'))
    }
    const controller = new AbortController()
    running.add(controller)
    const timer = setTimeout(() => controller.abort(), LIMITS.milliseconds)
    const result = await run(request, controller.signal)
      .catch((error: unknown) => {
        throw new Error(
          controller.signal.aborted
            ? nativeText('API 요청 시간이 30초를 초과했습니다.')
            : explain(error),
        )
      })
      .finally(() => {
        clearTimeout(timer)
        running.delete(controller)
      })
    if (!result) throw new Error(nativeText('응답 본문이 10MB 제한을 초과했습니다.'))
    return result
  }

  function abortAll(): void {
    for (const controller of running) controller.abort()
  }
}

function explain(error: unknown): string {
  const { fault, detail } = readEndpointTestFault(error)
  return nativeText(FAULT_TEXTS[fault], { 0: detail })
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
  const text = await readBody(answer)
  if (text === null) return null
  return {
    finalUrl: answer.url || url,
    statusCode: answer.status,
    statusText: answer.statusText,
    durationMs: Math.max(1, Math.round(performance.now() - start)),
    headers: Array.from(answer.headers, ([key, value]) => ({ key, value })),
    body: text,
  }
}

async function readBody(answer: Response): Promise<string | null> {
  const decoder = answerDecoder(answer.headers.get('content-type'))
  let text = ''
  let size = 0
  // Leaving the loop cancels the rest of the answer.
  for await (const chunk of answer.body ?? []) {
    size += chunk.byteLength
    if (size > LIMITS.bodyBytes) return null
    text += decoder.decode(chunk, { stream: true })
  }
  return text + decoder.decode()
}

export function validateEndpointRequest(payload: unknown): ValidatedRequest {
  const { method, url, headers, body } = (payload ?? {}) as Partial<
    Record<keyof EndpointTestRequest, unknown>
  >
  if (typeof method !== 'string' || !HTTP_METHODS.some((known) => known === method)) {
    throw new Error(nativeText('지원하지 않는 요청 메서드입니다.'))
  }
  const address = parseWebUrl(url, { allowHttp: true })
  if (!address) throw new Error(nativeText('HTTP 또는 HTTPS 주소를 입력해 주세요.'))
  if (!Array.isArray(headers) || headers.length > LIMITS.headers) {
    throw new Error(nativeText('요청 헤더가 올바르지 않습니다.'))
  }
  const validHeaders = new Headers()
  for (const header of headers) {
    const { key, value } = validateHeader(header)
    validHeaders.append(key, value)
  }
  if (typeof body !== 'string' || Buffer.byteLength(body) > LIMITS.bodyBytes) {
    throw new Error(nativeText('요청 본문은 10MB 이하의 텍스트여야 합니다.'))
  }
  return { url: address.href, method, headers: validHeaders, body }
}

function validateHeader(header: unknown): HttpHeaderEntry {
  const { key, value } = (header ?? {}) as { key?: unknown; value?: unknown }
  const isWellFormed =
    typeof key === 'string' &&
    typeof value === 'string' &&
    HTTP_HEADER_NAME.test(key) &&
    value.length <= LIMITS.headerLength &&
    HTTP_HEADER_VALUE.test(value)
  if (!isWellFormed) throw new Error(nativeText('요청 헤더 형식이 올바르지 않습니다.'))
  if (RESERVED_HTTP_HEADERS.includes(key.toLowerCase())) {
    throw new Error(nativeText('{0} 헤더는 앱에서 직접 설정할 수 없습니다.', { 0: key }))
  }
  return { key, value }
}
