import {
  type ExampleField,
  jsonExample,
  LIST_ROW,
  membersBelow,
} from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, FieldType } from '../../contract/api/rows.ts'
import { formatJson, isPlainObject } from '../../contract/json/exactJson.ts'
import { ExactNumber } from '../../contract/json/exactNumber.ts'
import { oncePerValue } from '../core/oncePerValue.ts'
import { createFieldRow } from './newRows.ts'
import type { FieldEditRow } from './rows.ts'

export interface JsonExample {
  readonly hasField: boolean
  /** Empty without a field. */
  readonly pretty: string
}

/** The JSON body that the rows describe, each field with its sample value. */
export const fieldRowsToJson = oncePerValue(
  (rows: readonly (FieldEditRow | BodyFieldRowBody)[]): JsonExample => {
    const pretty = exampleOrNothing(rows.map((row) => ('name' in row ? asStored(row) : row)))
    return { hasField: pretty !== '', pretty }
  },
)

/** Names each member: V8 takes many times longer to add some after a spread, and this runs at every key. */
function asStored(row: FieldEditRow): ExampleField {
  return {
    fieldName: row.name,
    type: row.type,
    exampleValue: row.example,
    defaultValue: row.defaultValue,
    enumValues: row.enumValues,
    depth: row.depth,
  }
}

/** Nothing for fields that are nested too deeply to be shown: saving them must not fail. */
function exampleOrNothing(rows: readonly ExampleField[]): string {
  try {
    return jsonExample(rows)
  } catch {
    return ''
  }
}

/** An object or a list. */
type JsonSample = Readonly<Record<string, unknown>> | readonly unknown[]

export function isJsonSample(value: unknown): value is JsonSample {
  return Array.isArray(value) || isPlainObject(value)
}

/** The fields of a JSON sample as new rows; of a list of objects the first one counts. */
export function jsonToFieldRows(sample: JsonSample, idPrefix: 'body' | 'response'): FieldEditRow[] {
  const rows: FieldEditRow[] = []
  const pending = membersOf(isPlainObject(sample) ? sample : { [LIST_ROW]: sample }, 0)
  for (let member = pending.pop(); member; member = pending.pop()) {
    const { name, value, depth } = member
    const inner = membersBelow(value)
    rows.push({
      ...createFieldRow(idPrefix),
      depth,
      name,
      type: inferFieldType(value),
      example: inner ? '' : exampleTextOf(value),
    })
    if (inner) {
      for (const innerMember of membersOf(inner, depth + 1)) pending.push(innerMember)
    }
  }
  return rows
}

function inferFieldType(value: unknown): FieldType {
  if (Array.isArray(value)) return 'ARRAY'
  if (isPlainObject(value)) return 'OBJECT'
  if (typeof value === 'number' || value instanceof ExactNumber) return 'NUMBER'
  if (typeof value === 'boolean') return 'BOOLEAN'
  return typeof value === 'string' && isIsoDateText(value) ? 'ISO8601' : 'STRING'
}

interface Member {
  readonly name: string
  readonly value: unknown
  readonly depth: number
}

/** The members from last to first, ready to be taken from the end. */
function membersOf(object: Readonly<Record<string, unknown>>, depth: number): Member[] {
  return Object.entries(object)
    .map(([name, value]) => ({ name, value, depth }))
    .reverse()
}

function exampleTextOf(value: unknown): string {
  return typeof value === 'string' ? value : formatJson(value, 0)
}

function isIsoDateText(text: string): boolean {
  return /^\d{4}-\d{2}-\d{2}(?:[T ]\d{2}:\d{2}(?::\d{2}(?:\.\d{1,3})?)?(?:Z|[+-]\d{2}:\d{2})?)?$/.test(
    text.trim(),
  )
}
