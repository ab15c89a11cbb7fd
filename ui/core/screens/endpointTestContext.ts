import type { Id } from '../../../contract/api/common.ts'
import type { EndpointTestRequest, EndpointTestResult } from '../../../contract/api/endpointTest.ts'
import { isSecretName } from '../../../contract/api/secretNames.ts'
import { hiddenValue, maskHeaderValueForAi } from '../secrets/hiddenValue.ts'
import { maskTextForAi } from '../secrets/maskText.ts'

export const AI_ENDPOINT_TEST_CONTEXT_EVENT = 'quorvane:ai-endpoint-test-context'

/** A run of the API test console as the assistant may see it: short, and without secrets. */
export interface EndpointTestContext extends EndpointTestOrigin {
  readonly capturedAt: string
  readonly request: EndpointTestRequest
  /** Null when the run failed. */
  readonly response: Omit<EndpointTestResult, 'finalUrl' | 'headers'> | null
  readonly error: string | null
}

interface EndpointTestOrigin {
  readonly workspaceId: Id
  readonly documentId: Id | null
}

declare global {
  interface WindowEventMap {
    [AI_ENDPOINT_TEST_CONTEXT_EVENT]: CustomEvent<EndpointTestContext>
  }
}

const MOST = { headers: 50, line: 4000, requestBody: 12_000, responseBody: 20_000 }

export function publishEndpointTestContext(
  request: EndpointTestRequest,
  result: EndpointTestResult | null,
  error: string | null,
  origin: EndpointTestOrigin,
): void {
  const secrets = secretsIn(request.headers)
  const mask = (text: string, length: number) =>
    maskTextForAi(withoutSecrets(text, secrets), length)
  const detail: EndpointTestContext = {
    ...origin,
    capturedAt: new Date().toISOString(),
    request: {
      method: request.method,
      url: mask(request.url, MOST.line),
      headers: request.headers
        .slice(0, MOST.headers)
        .map(({ key, value }) => ({ key, value: maskHeaderValueForAi(key, value) })),
      body: mask(request.body, MOST.requestBody),
    },
    response: result && {
      statusCode: result.statusCode,
      statusText: result.statusText,
      durationMs: result.durationMs,
      body: mask(result.body, MOST.responseBody),
    },
    error: error && mask(error, MOST.line),
  }
  window.dispatchEvent(new CustomEvent(AI_ENDPOINT_TEST_CONTEXT_EVENT, { detail }))
}

/** A shorter word may stand anywhere. */
const SHORTEST_SECRET = 8

/** Servers repeat the headers that they were sent in many forms, so that no name tells of them. */
function secretsIn(headers: EndpointTestRequest['headers']): string[] {
  return headers
    .filter(({ key }) => isSecretName(key))
    .flatMap(({ value }) => value.split(/\s+/))
    .filter((word) => word.length >= SHORTEST_SECRET)
}

/** Far more than is kept of any text. Looking through megabytes would hold up the page. */
const MOST_READ = 200_000

function withoutSecrets(text: string, secrets: readonly string[]): string {
  if (secrets.length === 0) return text
  const hidden = secrets.reduce(
    (rest, secret) => rest.replaceAll(secret, hiddenValue()),
    text.slice(0, MOST_READ),
  )
  // The end may hold the beginning of a secret.
  const longest = Math.max(...secrets.map(({ length }) => length))
  return text.length > MOST_READ ? hidden.slice(0, -longest) : hidden
}
