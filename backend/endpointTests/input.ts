import { z } from 'zod'
import {
  type EndpointTestRequest,
  type HttpHeaderEntry,
  headerFault,
  ENDPOINT_TEST_LIMITS as LIMITS,
  RESERVED_HTTP_HEADERS,
} from '../../contract/api/endpointTest.ts'
import { HTTP_METHODS } from '../../contract/api/rows.ts'
import { rows } from '../http/input.ts'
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

function checkHeader(header: HttpHeaderEntry) {
  if (headerFault(header)) throw endpointTestFailure('HEADER')
  if (RESERVED_HTTP_HEADERS.includes(header.key.toLowerCase())) {
    throw endpointTestFailure('RESERVED_HEADER', header.key)
  }
}
