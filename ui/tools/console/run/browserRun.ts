import {
  answerHeaders,
  type EndpointTestRequest,
  type EndpointTestResult,
  type HttpHeaderEntry,
  ENDPOINT_TEST_LIMITS as LIMITS,
  readAnswer,
} from '../../../../contract/api/endpointTest.ts'
import { ENDPOINT_TEST_FAILURES as TEXTS } from '../../../../contract/api/endpointTestFailure.ts'
import { PUBLIC_WEB_ORIGIN } from '../../../../contract/constants.ts'
import { translate } from '../../../core/language/translate.ts'
import { isHeaderBlocked } from './blockedHeaders.ts'
import { isPortBlocked } from './blockedPorts.ts'

/** Sends from the page itself: under the browser's cross-origin rules, and without its cookies. */
export async function executeEndpointTestInBrowser(
  request: EndpointTestRequest,
  longestMs = LIMITS.milliseconds,
): Promise<EndpointTestResult> {
  const { method, url } = request
  const start = performance.now()
  const headers = buildBrowserRequestHeaders(request.headers)
  const body = toBytes(request.body)
  const signal = AbortSignal.timeout(longestMs)
  const failWith = (sentence: string) => (): never => {
    throw new Error(signal.aborted ? translate(TEXTS.TIMEOUT) : sentence)
  }

  const answer = await fetch(url, { method, headers, body, signal, credentials: 'omit' }).catch(
    failWith(
      isPortBlocked(url)
        ? translate(TEXTS.PORT)
        : translate(
            'localhost 또는 사설망 IP API 테스트는 대상 API 서버가 {0} 출처를 CORS로 허용해야 사용할 수 있습니다. CORS 설정이 어렵다면 Quorvane 데스크톱 앱에서 사용할 수 있습니다.',
            { 0: PUBLIC_WEB_ORIGIN },
          ),
    ),
  )
  const text = await readAnswer(answer).catch(
    failWith(
      translate(
        'localhost 또는 사설망 IP API 응답을 읽으려면 대상 API 서버가 {0} 출처를 CORS로 허용해야 합니다. CORS 설정이 어렵다면 Quorvane 데스크톱 앱에서 사용할 수 있습니다.',
        { 0: PUBLIC_WEB_ORIGIN },
      ),
    ),
  )
  if (text === null) throw new Error(translate(TEXTS.ANSWER_TOO_LARGE))
  return {
    finalUrl: answer.url || url,
    statusCode: answer.status,
    statusText: answer.statusText,
    durationMs: Math.max(1, Math.round(performance.now() - start)),
    headers: answerHeaders(answer.headers),
    body: text,
  }
}

function buildBrowserRequestHeaders(entries: readonly HttpHeaderEntry[]): Headers {
  if (entries.length > LIMITS.headers) throw new Error(translate(TEXTS.HEADERS))
  const headers = new Headers()
  for (const { key, value } of entries) {
    if (/^(content-length|host)$/i.test(key)) continue
    if (value.length > LIMITS.headerLength) {
      throw new Error(translate(TEXTS.HEADER))
    }
    if (!setHeader(headers, key, value)) {
      throw new Error(
        translate('브라우저에서 직접 설정할 수 없는 요청 헤더입니다: {0}', { 0: key }),
      )
    }
  }
  return headers
}

function setHeader(headers: Headers, key: string, value: string): boolean {
  try {
    headers.set(key, value)
    return !isHeaderBlocked(key)
  } catch {
    return false
  }
}

/** A text would bring a content type that the user never set. */
function toBytes(body: string) {
  const bytes = new TextEncoder().encode(body)
  if (bytes.length > LIMITS.bodyBytes) {
    throw new Error(translate(TEXTS.BODY))
  }
  return bytes.length > 0 ? bytes : null
}
