import { formatJson, parseExactJson } from '../json/exactJson.ts'
import { readNumberText } from '../json/exactNumber.ts'
import { isDeeperThan } from '../json/levels.ts'
import { rowsToObject } from '../json/rowObject.ts'
import type { BodyFieldRowBody } from './rows.ts'
import { sampleValueOf } from './sampleValue.ts'

/** The name of the row under which a body has its fields that is a list. */
export const LIST_ROW = '[]'

/** What an example needs to know of a field. */
export type ExampleField = Omit<
  BodyFieldRowBody,
  'required' | 'description' | 'length' | 'sortOrder'
>

/** The JSON body that the rows describe, each field with its sample value; empty when no row has a name. */
export function jsonExample(rows: readonly ExampleField[]): string {
  const members = rowsToObject(rows, {
    nameOf: (row) => row.fieldName,
    typeOf: (row) => row.type,
    plainValueOf: coerceSampleValue,
  })
  const names = Object.keys(members)
  if (names.length === 0) return ''
  const list = names.length === 1 ? members[LIST_ROW] : undefined
  return formatJson(Array.isArray(list) ? list : members)
}

/** The sample value of a field, in its type; numbers that a double can't hold are exact. */
function coerceSampleValue(field: ExampleField): unknown {
  const text = sampleValueOf(field)
  if (text === 'null') return null
  switch (field.type) {
    case 'OBJECT':
      return {}
    case 'NUMBER':
      return readNumberText(text)
    case 'BOOLEAN':
      return text.toLowerCase() === 'true'
    case 'ARRAY':
      return readListText(text)
    case 'STRING':
    case 'ISO8601':
      return text
  }
}

/** Each level indents all that lies in it: of thousands, a short text would become an example of many megabytes. */
const MOST_LEVELS = 20

/** The list that people wrote in a text; what is no JSON, or deeper than anybody writes it, is one item as it stands. */
function readListText(text: string): unknown[] {
  if (text === '') return []
  try {
    const value: unknown = parseExactJson(text)
    if (isDeeperThan(MOST_LEVELS, value)) return [text]
    return Array.isArray(value) ? value : [value]
  } catch {
    return [text]
  }
}
