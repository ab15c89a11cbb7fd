import { readListText } from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, FieldType } from '../../contract/api/rows.ts'
import { formatJson, isPlainObject } from '../../contract/json/exactJson.ts'
import { ExactNumber, readNumberText } from '../../contract/json/exactNumber.ts'
import { oncePerValue } from '../core/oncePerValue.ts'
import { createFieldRow } from './newRows.ts'
import { rowsToObject } from './rowObject.ts'
import type { FieldEditRow } from './rows.ts'
import { sampleValueOf } from './sampleValue.ts'

export interface JsonExample {
  readonly hasField: boolean
  /** Empty without a field. */
  readonly pretty: string
}

/** The JSON object that the rows describe, each field with its sample value. */
export const fieldRowsToJson = oncePerValue(
  (rows: readonly (FieldEditRow | BodyFieldRowBody)[]): JsonExample => {
    const object = rowsToObject(rows, {
      nameOf: (row) => ('name' in row ? row.name : row.fieldName),
      typeOf: (row) => row.type,
      plainValueOf: (row) => {
        const example = 'name' in row ? row.example : row.exampleValue
        return coerceSampleValue(row.type, example, row.defaultValue, row.enumValues)
      },
    })
    const pretty = Object.keys(object).length > 0 ? formatOrNothing(object) : ''
    return { hasField: pretty !== '', pretty }
  },
)

/** Nothing for fields that are nested too deeply to be shown: saving them must not fail. */
function formatOrNothing(object: unknown): string {
  try {
    return formatJson(object)
  } catch {
    return ''
  }
}

/** The sample value of a field, in its type; numbers that a double can't hold are exact. */
export function coerceSampleValue(
  type: FieldType,
  example: string,
  defaultValue: string,
  enumText: string,
): unknown {
  const text = sampleValueOf(example, defaultValue, enumText)
  switch (type) {
    case 'NUMBER':
      return readNumberText(text)
    case 'BOOLEAN':
      return text.toLowerCase() === 'true'
    case 'ARRAY':
      return readListText(text)
    case 'OBJECT':
      return {}
    default:
      return text
  }
}

/** The fields of a JSON sample as new rows; of a list of objects the first one counts. */
export function jsonToFieldRows(
  sample: Readonly<Record<string, unknown>>,
  idPrefix: 'body' | 'response',
): FieldEditRow[] {
  const rows: FieldEditRow[] = []
  const pending = membersOf(sample, 0)
  for (let member = pending.pop(); member; member = pending.pop()) {
    const { name, value, depth } = member
    rows.push({
      ...createFieldRow(idPrefix),
      depth,
      name,
      type: inferFieldType(value),
      example: exampleTextOf(value),
    })
    const inner = Array.isArray(value) ? value[0] : value
    if (isPlainObject(inner)) {
      for (const innerMember of membersOf(inner, depth + 1)) pending.push(innerMember)
    }
  }
  return rows
}

export function inferFieldType(value: unknown): FieldType {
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
  if (typeof value === 'string') return value
  const inner = Array.isArray(value) ? value[0] : value
  return isPlainObject(inner) ? '' : formatJson(value, 0)
}

function isIsoDateText(text: string): boolean {
  return /^\d{4}-\d{2}-\d{2}(?:[T ]\d{2}:\d{2}(?::\d{2}(?:\.\d{1,3})?)?(?:Z|[+-]\d{2}:\d{2})?)?$/.test(
    text.trim(),
  )
}
