import { formatJson, isPlainObject, parseExactJson } from '../json/exactJson.ts'
import { readNumberText } from '../json/exactNumber.ts'
import { isDeeperThan } from '../json/levels.ts'
import { rowsToObject } from '../json/rowObject.ts'
import type { BodyFieldRowBody } from './rows.ts'
import { sampleValueOf } from './sampleValue.ts'

/** The name of the row under which a list has its fields that is the whole body, or an item of another list. */
export const LIST_ROW = '[]'

/** The name of the row of a body that is a text, a number or another plain value. */
export const VALUE_ROW = '='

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
    itemOf: listOrObject,
  })
  return Object.keys(members).length === 0 ? '' : formatJson(wholeBody(members))
}

function wholeBody(members: Readonly<Record<string, unknown>>): unknown {
  const isPlain = VALUE_ROW in members && Object.keys(members).length === 1
  return isPlain ? members[VALUE_ROW] : listOrObject(members)
}

/** The list itself where there is nothing beside it. */
function listOrObject(members: Readonly<Record<string, unknown>>): unknown {
  const list = members[LIST_ROW]
  return Array.isArray(list) && Object.keys(members).length === 1 ? list : members
}

/** What has rows of its own below the row of a sample: an object, the first one of a list, or the list in a list. */
export function membersBelow(sample: unknown): Readonly<Record<string, unknown>> | undefined {
  const item = Array.isArray(sample) ? sample[0] : sample
  if (isPlainObject(item)) return item
  let innermost = item
  while (Array.isArray(innermost)) innermost = innermost[0]
  return isPlainObject(innermost) ? { [LIST_ROW]: item } : undefined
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
