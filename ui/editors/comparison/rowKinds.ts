import type {
  BodyFieldRow,
  BodyFieldRowBody,
  ErrorResponse,
  ErrorResponseBody,
  HeaderRow,
  HeaderRowBody,
  ParameterRow,
  ParameterRowBody,
} from '../../../contract/api/rows.ts'
import {
  errorResponseKey,
  fieldKey,
  headerKey,
  nameKey,
  parameterKey,
} from '../../../contract/merge/rows/keys.ts'
import { pairRows } from '../../../contract/merge/rows/pairRows.ts'
import { type DiffRow, diffKeyedRows, diffPairedRows } from './rowDiff.ts'

// Keys ignore the case of a name and equality keeps it: a change of case is a changed row.

export function diffHeaders(previous: readonly HeaderRow[], current: readonly HeaderRow[]) {
  return diffKeyedRows(previous, current, headerKey, headersEqual)
}

export function diffParameters(
  previous: readonly ParameterRow[],
  current: readonly ParameterRow[],
) {
  return diffKeyedRows(previous, current, parameterDiffKey, parametersEqual)
}

export function diffErrorResponses(
  previous: readonly ErrorResponse[],
  current: readonly ErrorResponse[],
) {
  return diffKeyedRows(previous, current, errorResponseKey, errorResponsesEqual)
}

export interface PlacedField extends BodyFieldRow {
  readonly parent: PlacedField | undefined
  /** "order.items.id" */
  readonly path: string
}

/** A field also differs when it has moved under another parent, but not when that was renamed. */
export function diffBodyFields(
  previousRows: readonly BodyFieldRow[],
  currentRows: readonly BodyFieldRow[],
): DiffRow<PlacedField>[] {
  const previous = placeFields(previousRows)
  const current = placeFields(currentRows)
  // By path first, or one new "id" would take the partner of every later "id" of its depth.
  const pairs = pairRows(previous, current, [bodyFieldPathKey, bodyFieldDiffKey])
  const continued = new Set(pairs.values())
  const hasMoved = (old: PlacedField, row: PlacedField) => {
    const parentBefore = row.parent && pairs.get(row.parent)
    if (parentBefore) return parentBefore !== old.parent
    return old.parent !== undefined && continued.has(old.parent)
  }
  return diffPairedRows(
    previous,
    current,
    pairs,
    bodyFieldDiffKey,
    (old, row) => bodyFieldRowsEqual(old, row) && !hasMoved(old, row),
  )
}

export function trimmedText(text: string | null | undefined): string {
  return (text ?? '').trim()
}

const headersEqual = equalityOf<HeaderRowBody>({
  keyName: true,
  valueExample: true,
  description: true,
  sortOrder: false,
})

function parameterDiffKey(row: ParameterRow): string {
  return `${row.location}:${parameterKey(row)}`
}

const parametersEqual = equalityOf<ParameterRowBody>({
  keyName: true,
  dataType: true,
  required: true,
  exampleValue: true,
  defaultValue: true,
  enumValues: true,
  description: true,
  sortOrder: false,
})

function bodyFieldDiffKey(row: BodyFieldRow): string {
  return `${row.section}:${row.depth}:${fieldKey(row)}`
}

function bodyFieldPathKey(row: PlacedField): string {
  return `${row.section}:${row.depth}:${nameKey(row.path)}`
}

const bodyFieldRowsEqual = equalityOf<BodyFieldRowBody>({
  fieldName: true,
  type: true,
  required: true,
  exampleValue: true,
  defaultValue: true,
  enumValues: true,
  description: true,
  length: true,
  // Part of the key.
  depth: false,
  sortOrder: false,
})

const errorResponsesEqual = equalityOf<ErrorResponseBody>({
  title: true,
  description: true,
  fields: true,
  bodyRaw: true,
  // The key.
  statusCode: false,
  sortOrder: false,
})

function placeFields(rows: readonly BodyFieldRow[]): PlacedField[] {
  let last: PlacedField | undefined
  return rows.map((row) => {
    let parent = last
    while (parent && parent.depth >= row.depth) parent = parent.parent
    const name = trimmedText(row.fieldName)
    last = { ...row, parent, path: parent ? `${parent.path}.${name}` : name }
    return last
  })
}

/** `counts` says which members make two rows of one key differ. `DiffTables.tsx` shows them. */
function equalityOf<Row extends object>(counts: Readonly<Record<keyof Row, boolean>>) {
  const names = Object.keys(counts).filter((name) => Reflect.get(counts, name))
  const textOf = (row: Row, name: string) => {
    const value: unknown = Reflect.get(row, name) ?? ''
    return typeof value === 'string' ? value.trim() : JSON.stringify(value)
  }
  return (a: Row, b: Row): boolean => names.every((name) => textOf(a, name) === textOf(b, name))
}
