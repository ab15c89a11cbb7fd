import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { LONGEST_LINE, MOST_ROWS } from '../http/input.ts'

/** The lists of a record, each with the lists in its rows. */
type ListsOf<Row> = {
  readonly [Name in keyof Row as Row[Name] extends readonly unknown[]
    ? Name
    : never]: Row[Name] extends readonly (infer Inner)[] ? ListsOf<Inner> : never
}

/** Their rows count together, wherever they lie. */
const LISTS: ListsOf<DocumentBodyInput> = {
  pathParameters: {},
  queryParameters: {},
  headers: {},
  requestFields: {},
  responseFields: {},
  errorResponses: { fields: {} },
}

/** `LINE`: lists of documents repeat it. `BODY`: as long as a call may be. */
const TEXTS: Readonly<
  Record<Exclude<keyof DocumentBodyInput, keyof typeof LISTS>, 'LINE' | 'BODY'>
> = {
  title: 'LINE',
  endpoint: 'LINE',
  description: 'BODY',
  documentType: 'BODY',
  content: 'BODY',
  method: 'BODY',
  requestBodyFormat: 'BODY',
  requestBodyRaw: 'BODY',
  responseBodyFormat: 'BODY',
  responseBodyRaw: 'BODY',
}

/** Whether a content is more than a document may hold. Asked before anything looks at its rows. */
export function isTooLarge(content: unknown): boolean {
  const hasLongLine = Object.entries(TEXTS).some(
    ([name, limit]) => limit === 'LINE' && lengthOf(memberOf(content, name)) > LONGEST_LINE,
  )
  return hasLongLine || countRows(content) > MOST_ROWS
}

export function countRows(record: unknown, lists: object = LISTS): number {
  let count = 0
  for (const [name, inner] of Object.entries(lists)) {
    const rows = memberOf(record, name)
    if (!Array.isArray(rows)) continue
    count += rows.length
    if (Object.keys(inner).length > 0) for (const row of rows) count += countRows(row, inner)
  }
  return count
}

function lengthOf(line: unknown): number {
  return typeof line === 'string' ? line.length : 0
}

function memberOf(record: unknown, name: string): unknown {
  return typeof record === 'object' && record !== null ? Reflect.get(record, name) : undefined
}
