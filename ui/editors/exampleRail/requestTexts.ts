import { methodAllowsBody } from '../../core/display/httpMethod.ts'
import { shellQuote } from '../../core/display/shellQuote.ts'

export interface ExampleRequest {
  readonly method: string
  /** With the sample values of its parameters. */
  readonly url: string
  readonly headers: readonly { readonly key: string; readonly value: string }[]
  readonly body: string
}

export function curlText(request: ExampleRequest): string {
  const body = sentBody(request)
  return [
    `curl --request ${request.method}`,
    `--url ${shellQuote(request.url)}`,
    ...headerLines(request).map((line) => `--header ${shellQuote(line)}`),
    ...(body ? [`--data-raw ${shellQuote(body)}`] : []),
  ].join(' \\\n  ')
}

/** The head of the request alone. */
export function httpText(request: ExampleRequest): string {
  return [`${request.method} ${request.url}`, ...headerLines(request)].join('\n')
}

/** Empty where none is sent. */
export function sentBody({ method, body }: ExampleRequest): string {
  return methodAllowsBody(method) ? body.trim() : ''
}

/** A line break, which an import can bring, would begin another header. */
function headerLines({ headers }: ExampleRequest): string[] {
  return headers.map(({ key, value }) => `${key}: ${value}`.replace(/[\r\n]+/g, ' '))
}
