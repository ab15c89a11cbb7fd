import { isPlainRecord } from '../../../core/isPlainRecord.ts'
import {
  createHeaderRow,
  createParamRow,
  type EndpointHeaderRow,
  type EndpointParamRow,
  type EndpointRequestRecord,
} from './records.ts'

/** Older records keep their credentials in an object of their own; they become ordinary rows. */
export function foldLegacyEndpointAuth(
  headers: readonly EndpointHeaderRow[],
  queryParams: readonly EndpointParamRow[],
  auth: unknown,
): Pick<EndpointRequestRecord, 'headers' | 'queryParams'> {
  const credential = readCredential(auth)
  if (!credential) return { headers, queryParams }
  const { key, isInQuery } = credential
  const isSameHeader = (name: string) => name.toLowerCase() === key.toLowerCase()
  return isInQuery
    ? {
        headers,
        queryParams: upsert(queryParams, credential, (name) => name === key, createParamRow),
      }
    : { headers: upsert(headers, credential, isSameHeader, createHeaderRow), queryParams }
}

interface Credential {
  readonly key: string
  readonly value: string
  readonly isInQuery?: boolean
}

function readCredential(auth: unknown): Credential | null {
  if (!isPlainRecord(auth)) return null
  const text = (name: string) => (typeof auth[name] === 'string' ? auth[name] : '')
  const token = text('bearerToken').trim()
  const user = text('basicUsername').trim()
  const key = text('apiKeyName').trim()
  if (auth.mode === 'BEARER' && token) return { key: 'Authorization', value: `Bearer ${token}` }
  if (auth.mode === 'BASIC' && user) {
    return { key: 'Authorization', value: `Basic ${toBase64(`${user}:${text('basicPassword')}`)}` }
  }
  if (auth.mode === 'API_KEY' && key) {
    return { key, value: text('apiKeyValue'), isInQuery: auth.apiKeyLocation === 'QUERY' }
  }
  return null
}

/** One byte a character, as it was always sent; UTF-8 where that can't hold the text. */
function toBase64(text: string): string {
  if (!/[\u0100-\uffff]/.test(text)) return btoa(text)
  return btoa(
    Array.from(new TextEncoder().encode(text), (byte) => String.fromCharCode(byte)).join(''),
  )
}

function upsert<Row extends EndpointHeaderRow>(
  rows: readonly Row[],
  { key, value }: Credential,
  isSameName: (name: string) => boolean,
  createRow: () => Row,
): Row[] {
  const found = rows.find((row) => isSameName(row.key.trim()))
  if (!found) return [...rows, { ...createRow(), key, value }]
  return rows.map((row) => (row === found ? { ...row, key, value, enabled: true } : row))
}
