import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { LONGEST_LINE, MOST_ROWS } from '../base/input.ts'

const LISTS = [
  'pathParameters',
  'queryParameters',
  'headers',
  'requestFields',
  'responseFields',
  'errorResponses',
] as const satisfies (keyof DocumentBodyInput)[]

/** Whether a content is more than a document may hold. Asked before anything looks at its rows. */
export function isTooLarge(content: unknown): boolean {
  const lengthOf = (name: keyof DocumentBodyInput) => lengthOfMember(content, name)
  if (lengthOf('title') > LONGEST_LINE || lengthOf('endpoint') > LONGEST_LINE) return true
  const responses = memberOf(content, 'errorResponses')
  const lengths = [
    ...LISTS.map(lengthOf),
    ...(Array.isArray(responses) ? responses : []).map((one) => lengthOfMember(one, 'fields')),
  ]
  return lengths.reduce((sum, length) => sum + length) > MOST_ROWS
}

function lengthOfMember(record: unknown, name: string): number {
  const value = memberOf(record, name)
  return typeof value === 'string' || Array.isArray(value) ? value.length : 0
}

function memberOf(record: unknown, name: string): unknown {
  return typeof record === 'object' && record !== null ? Reflect.get(record, name) : undefined
}
