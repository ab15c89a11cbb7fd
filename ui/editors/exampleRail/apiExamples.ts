import type { BodyFormat } from '../../../contract/api/rows.ts'
import { bodyPreview } from '../../model/request/bodyPreview.ts'
import { formBodyOf } from '../../model/request/formBody.ts'
import { requestHeaders } from '../../model/request/headers.ts'
import { documentRequestUrl, trimBaseUrl } from '../../model/request/requestUrl.ts'
import type { ReadingDocument } from '../reading/readingDocument.ts'
import type { ExampleRequest } from './requestTexts.ts'

/** What the rail shows of an API document. */
export interface ApiExamples {
  /** Base URL and path, with its placeholders. */
  readonly endpoint: string
  readonly request: ExampleRequest
  /** As it is sent: the header of JSON fields may name a form. */
  readonly requestFormat: BodyFormat | 'FORM'
  readonly responseFormat: BodyFormat
  readonly responseBody: string
  readonly errorExamples: readonly ErrorExample[]
}

export interface ErrorExample {
  /** Empty without a status code. */
  readonly status: string
  readonly title: string
  readonly body: string
}

export function apiExamples(document: ReadingDocument, untitledError = ''): ApiExamples {
  const { requestBodyFormat, responseBodyFormat } = document
  const body = bodyPreview(
    requestBodyFormat,
    document.requestBodyRaw,
    document.requestFields,
  ).pretty
  const headers = requestHeaders(document.headers, body ? requestBodyFormat : 'NONE')
  return {
    endpoint: `${trimBaseUrl(document.baseUrl)}${document.endpoint ?? ''}`,
    request: {
      method: document.method ?? 'GET',
      url: documentRequestUrl(document),
      headers,
      body,
    },
    requestFormat: formBodyOf(headers, body) ? 'FORM' : requestBodyFormat,
    responseFormat: responseBodyFormat,
    responseBody: bodyPreview(responseBodyFormat, document.responseBodyRaw, document.responseFields)
      .pretty,
    errorExamples: document.errorResponses.map(({ statusCode, title, bodyRaw, fields }) => ({
      status: String(statusCode ?? ''),
      title: title || untitledError,
      body: bodyPreview(responseBodyFormat, bodyRaw, fields).pretty,
    })),
  }
}
