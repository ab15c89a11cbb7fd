export interface HttpHeaderEntry {
  readonly key: string
  readonly value: string
}

/** One API test request, the same whether the desktop host or the backend runs it. */
export interface EndpointTestRequest {
  readonly method: string
  readonly url: string
  readonly headers: readonly HttpHeaderEntry[]
  /** Empty when the request has none. */
  readonly body: string
}

export interface EndpointTestResult {
  readonly finalUrl: string
  readonly statusCode: number
  readonly statusText: string
  /** Whole milliseconds, at least 1. */
  readonly durationMs: number
  readonly headers: readonly HttpHeaderEntry[]
  readonly body: string
}

/** The desktop application and the backend share them, so that a test gives the same result in both. */
export const ENDPOINT_TEST_LIMITS = {
  headers: 100,
  headerLength: 16_384,
  bodyBytes: 10 * 1024 * 1024,
  atOnce: 8,
  milliseconds: 30_000,
}

/** Reads an answer in the charset that its `Content-Type` names; an unknown one is UTF-8. */
export function answerDecoder(contentType: string | null | undefined) {
  try {
    return new TextDecoder(/;\s*charset\s*=\s*["']?([^\s;"']+)/i.exec(contentType ?? '')?.[1])
  } catch {
    return new TextDecoder()
  }
}

const HEADER_NAME = /^[\w!#$%&'*+.^`|~-]+$/
/** What HTTP can carry; a Korean text, for one, cannot travel in a header. */
const HEADER_VALUE = /^[\t\x20-\x7e\x80-\xff]*$/

/** The part of a header that no request can have. */
export function headerFault({ key, value }: HttpHeaderEntry): keyof HttpHeaderEntry | null {
  if (!HEADER_NAME.test(key)) return 'key'
  const canTravel = value.length <= ENDPOINT_TEST_LIMITS.headerLength && HEADER_VALUE.test(value)
  return canTravel ? null : 'value'
}

/** Those that the connection itself decides. */
export const RESERVED_HTTP_HEADERS: readonly string[] = [
  'host',
  'connection',
  'content-length',
  'transfer-encoding',
  'upgrade',
  'proxy-authorization',
  'proxy-connection',
]

export interface EndpointTestCalls {
  'POST /api/workspaces/:workspaceId/endpoint-tests/execute': {
    for: 'VIEWER'
    body: EndpointTestRequest
    answer: EndpointTestResult
  }
}
