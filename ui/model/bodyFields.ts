import {
  type ExampleField,
  jsonExample,
  LIST_ROW,
  membersBelow,
} from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, FieldType } from '../../contract/api/rows.ts'
import { formatJson, isPlainObject, parseExactJson } from '../../contract/json/exactJson.ts'
import { ExactNumber, readJsonNumber } from '../../contract/json/exactNumber.ts'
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

/** A sample tells names, types and examples: the rest stays with the field to which the same names lead. */
export function keepUnsaid(
  rows: readonly FieldEditRow[],
  former: readonly FieldEditRow[],
): FieldEditRow[] {
  const list = rows[0]?.name === LIST_ROW ? onlyTopRow(former) : undefined
  const named = former.map((row) => {
    const name = row.name.trim()
    // So a list is called in older documents.
    return { ...row, name: row === list && name === 'items' ? LIST_ROW : name }
  })
  const formerAt = byPlace(named)
  const shownAt = byPlace(rowsOfExample(named))
  return placesOf(rows).map(([row, place]) => {
    const old = formerAt.get(place)
    if (!old) return row
    const { type, example } = row
    const shown = shownAt.get(place)
    if (shown?.type === type && shown.example === example) return old
    const { id, required, desc } = old
    return type === old.type ? { ...old, example } : { ...row, id, required, desc }
  })
}

/** The row below which all others lie, but for those without a name. */
function onlyTopRow(rows: readonly FieldEditRow[]): FieldEditRow | undefined {
  const [top, ...others] = rows.filter(({ depth, name }) => depth === 0 && name.trim() !== '')
  return others.length === 0 ? top : undefined
}

/** The row of a body that is a list; of a list of lists the innermost. */
export function listRowOf(rows: readonly FieldEditRow[]): FieldEditRow | undefined {
  const top = onlyTopRow(rows)
  const below = top ? rows.slice(rows.indexOf(top)) : []
  const end = below.findIndex(({ name, depth }, index) => name.trim() !== LIST_ROW || depth < index)
  return below.slice(0, end < 0 ? undefined : end).at(-1)
}

/** What the table's own example says of its rows. */
function rowsOfExample(rows: readonly FieldEditRow[]): readonly FieldEditRow[] {
  const { hasField, pretty } = fieldRowsToJson(rows)
  const example = hasField ? parseExactJson(pretty, readJsonNumber) : null
  return isJsonSample(example) ? jsonToFieldRows(example, 'body') : []
}

/** Of equal places the last one counts, as in the example. */
function byPlace(rows: readonly FieldEditRow[]): ReadonlyMap<string, FieldEditRow> {
  return new Map(placesOf(rows).map(([row, place]) => [place, row]))
}

/** Each row with the names that lead to it. */
function placesOf(rows: readonly FieldEditRow[]): [row: FieldEditRow, place: string][] {
  const names: string[] = []
  return rows.map((row) => {
    names.length = row.depth
    names[row.depth] = row.name
    return [row, JSON.stringify(names)]
  })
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
  return typeof value === 'string' ? value : formatJson(value, 0)
}

function isIsoDateText(text: string): boolean {
  return /^\d{4}-\d{2}-\d{2}(?:[T ]\d{2}:\d{2}(?::\d{2}(?:\.\d{1,3})?)?(?:Z|[+-]\d{2}:\d{2})?)?$/.test(
    text.trim(),
  )
}
