import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { LONGEST_LINE, MOST_ROWS } from '../base/input.ts'

type Limit = 'LINE' | 'ROWS' | 'BODY'

type Limits<Of> = {
  readonly [Member in keyof Of]: Of[Member] extends readonly unknown[] ? 'ROWS' : 'LINE' | 'BODY'
}

/** `LINE`: lists of documents repeat it. `ROWS`: all of them count together. `BODY`: as long as a call may be. */
const LIMITS: Limits<DocumentBodyInput> = {
  title: 'LINE',
  endpoint: 'LINE',
  pathParameters: 'ROWS',
  queryParameters: 'ROWS',
  headers: 'ROWS',
  requestFields: 'ROWS',
  responseFields: 'ROWS',
  errorResponses: 'ROWS',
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
  return (
    membersWith('LINE', content).some((line) => lengthOf(line) > LONGEST_LINE) ||
    countRows(content) > MOST_ROWS
  )
}

/** Also those that lie in other rows. */
export function countRows(content: unknown): number {
  return membersWith('ROWS', content).reduce<number>((sum, list) => sum + rowsIn(list), 0)
}

function membersWith(limit: Limit, content: unknown): readonly unknown[] {
  if (typeof content !== 'object' || content === null) return []
  return Object.entries(LIMITS).flatMap(([name, own]) =>
    own === limit ? [Reflect.get(content, name)] : [],
  )
}

function lengthOf(line: unknown): number {
  return typeof line === 'string' ? line.length : 0
}

function rowsIn(list: unknown): number {
  if (!Array.isArray(list)) return 0
  let count = list.length
  for (const row of list) {
    // The letters of a text would be its members, too.
    if (typeof row !== 'object') continue
    for (const name in row) count += rowsIn(row[name])
  }
  return count
}
