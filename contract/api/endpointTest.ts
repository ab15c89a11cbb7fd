import { fileEncoding } from '../fileText.ts'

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

/** The text of an answer, or null for one that is too large. */
export async function readAnswer({ headers, body }: Response): Promise<string | null> {
  const reader = body?.getReader()
  const chunks: Uint8Array[] = []
  let size = 0
  for (let chunk = await reader?.read(); chunk?.value; chunk = await reader?.read()) {
    size += chunk.value.byteLength
    if (size > ENDPOINT_TEST_LIMITS.bodyBytes) {
      await reader?.cancel()
      return null
    }
    chunks.push(chunk.value)
  }
  const bytes = new Uint8Array(size)
  let end = 0
  for (const chunk of chunks) {
    bytes.set(chunk, end)
    end += chunk.byteLength
  }
  return answerDecoder(headers.get('content-type'), bytes).decode(bytes)
}

/** Reading all of a long answer twice would take too long. */
const TELLING_BYTES = 1_000_000

/**
 * Reads an answer in the charset that its `Content-Type` names, else its XML head. Without one the bytes decide, as for
 * a name that only Java knows, such as MS949.
 */
export function answerDecoder(contentType: string | null | undefined, bytes: Uint8Array) {
  const [, charset = xmlEncoding(bytes) ?? ''] =
    /;\s*charset\s*=\s*["']?([^\s;"']+)/i.exec(contentType ?? '') ?? []
  try {
    return new TextDecoder(charset)
  } catch {
    return new TextDecoder(fileEncoding(bytes.subarray(0, TELLING_BYTES)))
  }
}

/** Clients give each byte as a letter, but servers write Korean there, too: the name of a download, for one. */
export function answerHeaders(
  headers: Iterable<readonly [key: string, value: string]>,
): readonly HttpHeaderEntry[] {
  return Array.from(headers, ([key, value]) => {
    const bytes = Uint8Array.from(value, (letter) => letter.charCodeAt(0))
    const encoding = fileEncoding(bytes)
    const text = new TextDecoder(encoding).decode(bytes)
    // In the older Korean encoding, "Größe" would be "Gr秤e".
    const isOther = encoding === 'euc-kr' ? /[\ufffd\p{Script=Han}]/u : /\ufffd/
    return { key, value: isOther.test(text) ? value : text }
  })
}

function xmlEncoding(bytes: Uint8Array): string | undefined {
  const head = String.fromCharCode(...bytes.subarray(0, 200))
  const [, encoding] = /^\s*<\?xml\s[^>]*?\sencoding\s*=\s*["']([^"']+)/.exec(head) ?? []
  // Some programs write the encoding that the text had in their memory: in UTF-16 the head could not be read here.
  return encoding && /^utf-?16/i.test(encoding) ? undefined : encoding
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
