import { z } from 'zod'
import {
  type EndpointTestRequest,
  HTTP_HEADER_NAME,
  HTTP_HEADER_VALUE,
  type HttpHeaderEntry,
  ENDPOINT_TEST_LIMITS as LIMITS,
  RESERVED_HTTP_HEADERS,
} from '../../contract/api/endpointTest.ts'
import { HTTP_METHODS } from '../../contract/api/rows.ts'
import { rows } from '../base/input.ts'
import { endpointTestFailure } from './failures.ts'

const LONGEST_URL = 16_384

export const endpointTest = z
  .object({
    method: z.string(),
    url: z.string(),
    headers: rows(z.object({ key: z.string(), value: z.string() })),
    body: z.string(),
  })
  .transform((sent) => {
    checkRequest(sent)
    return sent
  })

function checkRequest({ method, url, headers, body }: EndpointTestRequest) {
  if (!HTTP_METHODS.some((known) => known === method)) throw endpointTestFailure('METHOD')
  if (!isWebAddress(url)) throw endpointTestFailure('URL')
  if (headers.length > LIMITS.headers) throw endpointTestFailure('HEADERS')
  for (const header of headers) checkHeader(header)
  if (Buffer.byteLength(body) > LIMITS.bodyBytes) throw endpointTestFailure('BODY')
}

function isWebAddress(text: string): boolean {
  if (text.length > LONGEST_URL || !URL.canParse(text)) return false
  const { protocol, username, password } = new URL(text)
  return /^https?:$/.test(protocol) && username === '' && password === ''
}

function checkHeader({ key, value }: HttpHeaderEntry) {
  const isWellFormed =
    HTTP_HEADER_NAME.test(key) &&
    value.length <= LIMITS.headerLength &&
    HTTP_HEADER_VALUE.test(value)
  if (!isWellFormed) throw endpointTestFailure('HEADER')
  if (RESERVED_HTTP_HEADERS.includes(key.toLowerCase())) {
    throw endpointTestFailure('RESERVED_HEADER', key)
  }
}
