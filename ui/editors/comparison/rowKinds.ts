import type {
  BodyFieldRow,
  ErrorResponse,
  HeaderRow,
  ParameterRow,
} from '../../../contract/api/rows.ts'
import { type DiffRow, diffKeyedRows, diffPairedRows, pairRows } from './rowDiff.ts'

// Keys ignore the case of a name and equality keeps it: a change of case is a changed row.

export function diffHeaders(previous: readonly HeaderRow[], current: readonly HeaderRow[]) {
  return diffKeyedRows(previous, current, headerDiffKey, headersEqual)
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
  return diffKeyedRows(previous, current, errorResponseDiffKey, errorResponsesEqual)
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

function headerDiffKey(row: HeaderRow): string {
  return nameKey(row.keyName)
}

function headersEqual(a: HeaderRow, b: HeaderRow): boolean {
  return haveSameTexts(a, b, ['keyName', 'valueExample', 'description'])
}

function parameterDiffKey(row: ParameterRow): string {
  return `${row.location}:${nameKey(row.keyName)}`
}

const VALUE_TEXTS = ['exampleValue', 'defaultValue', 'enumValues', 'description'] as const

function parametersEqual(a: ParameterRow, b: ParameterRow): boolean {
  return a.required === b.required && haveSameTexts(a, b, ['keyName', 'dataType', ...VALUE_TEXTS])
}

function bodyFieldDiffKey(row: BodyFieldRow): string {
  return `${row.section}:${row.depth}:${nameKey(row.fieldName)}`
}

function bodyFieldPathKey(row: PlacedField): string {
  return `${row.section}:${row.depth}:${nameKey(row.path)}`
}

function bodyFieldRowsEqual(a: BodyFieldRow, b: BodyFieldRow): boolean {
  return (
    a.required === b.required &&
    haveSameTexts(a, b, ['fieldName', 'type', 'length', ...VALUE_TEXTS])
  )
}

function errorResponseDiffKey(row: ErrorResponse): string {
  return String(row.statusCode ?? 'none')
}

function errorResponsesEqual(a: ErrorResponse, b: ErrorResponse): boolean {
  return (
    haveSameTexts(a, b, ['title', 'description', 'bodyRaw']) &&
    JSON.stringify(a.fields) === JSON.stringify(b.fields)
  )
}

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

function nameKey(name: string): string {
  return trimmedText(name).toLowerCase()
}

function haveSameTexts<Name extends string>(
  a: Readonly<Record<NoInfer<Name>, string>>,
  b: Readonly<Record<NoInfer<Name>, string>>,
  names: readonly Name[],
): boolean {
  return names.every((name) => trimmedText(a[name]) === trimmedText(b[name]))
}
