import { methodAllowsBody } from '../../core/display/httpMethod.ts'
import { shellQuote } from '../../core/display/shellQuote.ts'
import {
  type FormPart,
  formBodyOf,
  isContentType,
  writeForm,
} from '../../model/request/formBody.ts'
import { encodeUrlPart } from '../../model/request/requestUrl.ts'

export interface ExampleRequest {
  readonly method: string
  /** With the sample values of its parameters. */
  readonly url: string
  readonly headers: readonly { readonly key: string; readonly value: string }[]
  readonly body: string
}

export function curlText(request: ExampleRequest): string {
  const { headers, data } = curlBody(request)
  return [
    `curl --request ${request.method}`,
    `--url ${shellQuote(request.url)}`,
    ...headerLines(headers).map((line) => `--header ${shellQuote(line)}`),
    ...data,
  ].join(' \\\n  ')
}

/** Of a form, curl writes each field itself, and for one of parts the header, too. */
function curlBody({ method, headers, body }: ExampleRequest) {
  const text = methodAllowsBody(method) ? body.trim() : ''
  const form = formBodyOf(headers, text)
  if (!form) return { headers, data: text ? [`--data-raw ${shellQuote(text)}`] : [] }
  return form.kind === 'multipart'
    ? {
        headers: headers.filter((header) => !isContentType(header)),
        data: form.parts.map(partOption),
      }
    : {
        headers,
        data: form.pairs.map(
          ([name, value]) => `--data-urlencode ${shellQuote(`${encodeFormName(name)}=${value}`)}`,
        ),
      }
}

/**
 * After `--form`, "@" names a file of whoever runs the command. So that stays with the one example that means it and
 * with objects, which begin with a bracket, and with names that can't hold another.
 */
function partOption({ name, value, type }: FormPart): string {
  if (type === 'text' || name.includes('='))
    return `--form-string ${shellQuote(`${name}=${value}`)}`
  // A semicolon would end the value.
  const told = type === 'json' ? `${value.replaceAll(';', '\\u003b')};type=application/json` : value
  return `--form ${shellQuote(`${name}=${told}`)}`
}

/** curl encodes only the values. Brackets may stand as they are, and read better. */
function encodeFormName(name: string): string {
  return name.replace(/[^\w.[\]-]+/g, encodeUrlPart)
}

/** The head of the request alone. */
export function httpText(request: ExampleRequest): string {
  return [`${request.method} ${request.url}`, ...headerLines(sent(request).headers)].join('\n')
}

/** Empty where none is sent. */
export function sentBody(request: ExampleRequest): string {
  return sent(request).body
}

function sent({ method, headers, body }: ExampleRequest): Pick<ExampleRequest, 'headers' | 'body'> {
  const text = methodAllowsBody(method) ? body.trim() : ''
  const form = formBodyOf(headers, text)
  return form ? writeForm(form, headers) : { headers, body: text }
}

/** A line break, which an import can bring, would begin another header. */
function headerLines(headers: ExampleRequest['headers']): string[] {
  return headers.map(({ key, value }) => `${key}: ${value}`.replace(/[\r\n]+/g, ' '))
}
