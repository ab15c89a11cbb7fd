import { z } from 'zod'
import type { EndpointTestRequest, HttpHeaderEntry } from '../../contract/api/endpointTest.ts'
import { HTTP_METHODS } from '../documents/content.ts'
import { endpointTestFailure } from './failures.ts'

export const LARGEST_BODY = 10 * 1024 * 1024
const LONGEST_TEXT = 16_384
const MOST_HEADERS = 100

const HEADER_NAME = /^[\w!#$%&'*+.^`|~-]+$/
/** What HTTP can carry; a Korean text, for one, can't travel in a header. */
const HEADER_VALUE = /^[\t\x20-\x7e\x80-\xff]*$/
/** Those that the connection itself decides. */
const RESERVED_HEADERS = [
  'host',
  'connection',
  'content-length',
  'transfer-encoding',
  'upgrade',
  'proxy-authorization',
  'proxy-connection',
]

/** The same limits as in the desktop application, so that a test gives the same result in both. */
export const endpointTest = z
  .object({
    method: z.string(),
    url: z.string(),
    headers: z.array(z.object({ key: z.string(), value: z.string() })),
    body: z.string(),
  })
  .transform((sent) => {
    checkRequest(sent)
    return sent
  })

function checkRequest({ method, url, headers, body }: EndpointTestRequest) {
  if (!HTTP_METHODS.some((known) => known === method)) throw endpointTestFailure('METHOD')
  if (!isWebAddress(url)) throw endpointTestFailure('URL')
  if (headers.length > MOST_HEADERS) throw endpointTestFailure('HEADERS')
  for (const header of headers) checkHeader(header)
  if (Buffer.byteLength(body) > LARGEST_BODY) throw endpointTestFailure('BODY')
}

function isWebAddress(text: string): boolean {
  if (text.length > LONGEST_TEXT || !URL.canParse(text)) return false
  const { protocol, username, password } = new URL(text)
  return /^https?:$/.test(protocol) && username === '' && password === ''
}

function checkHeader({ key, value }: HttpHeaderEntry) {
  const isWellFormed =
    HEADER_NAME.test(key) && value.length <= LONGEST_TEXT && HEADER_VALUE.test(value)
  if (!isWellFormed) throw endpointTestFailure('HEADER')
  if (RESERVED_HEADERS.includes(key.toLowerCase())) {
    throw endpointTestFailure('RESERVED_HEADER', key)
  }
}
