import type {
  BodyFieldRowBody,
  ErrorResponseBody,
  HeaderRowBody,
  ParameterRowBody,
} from '../../api/rows.ts'
import { comparableField, comparableXml } from '../comparable.ts'
import { isWhole } from '../wholeBody.ts'
import {
  errorResponseKey,
  fieldKey,
  headerKey,
  parameterKey,
  respelledFieldKey,
  respelledParameterKey,
  titledErrorResponseKey,
} from './keys.ts'

/** How the rows of a list are told apart and compared. */
export interface RowKind<Row extends object> {
  /** By which rows are paired that are not equal, the surest first. */
  readonly keys: readonly ((row: Row) => string | null)[]
  /** What a row keeps wherever it is taken; null for one that is known there only if it is unchanged. */
  readonly idOf: (row: Row) => string | null
  /** By which changed rows are paired between the same neighbours, before those that only got another name. */
  readonly nearKeys: readonly ((row: Row) => string | null)[]
  /** The members that count, by cell; those of one change together. "value" is what a row holds, its type included. */
  readonly cells: Cells
  /** The row with nothing but its name and type. */
  readonly bare: (row: Row) => Row
  readonly depthOf: (row: Row) => number
  readonly placed: (row: Row, depth: number, sortOrder: number) => Row
  /** Whether it is a value of its own, which leaves no room for rows below it. */
  readonly isPlain: (row: Row, hasChildren: boolean) => boolean
  /** Whether it leaves no room for others beside it. */
  readonly isWhole?: (row: Row) => boolean
  /** The row as it is compared. */
  readonly counted: (row: Row, hasChildren: boolean) => Row
}

/** Rows that nothing but their keys tells apart. */
const KNOWN_BY_KEYS = { idOf: () => null, nearKeys: [] }

export const FLAT = {
  ...KNOWN_BY_KEYS,
  depthOf: () => 0,
  placed: <Row>(row: Row, _depth: number, sortOrder: number) => ({ ...row, sortOrder }),
  isPlain: () => false,
  counted: <Row>(row: Row) => row,
}

export const PARAMETERS: RowKind<ParameterRowBody> = {
  ...FLAT,
  keys: [...keysOf(parameterKey, 'exampleValue', 'description'), respelledParameterKey],
  cells: cellsOf<ParameterRowBody>({
    keyName: 'name',
    dataType: 'value',
    exampleValue: 'value',
    defaultValue: 'default',
    enumValues: 'allowed',
    required: 'required',
    description: 'description',
    sortOrder: null,
  }),
  bare: ({ keyName, dataType, sortOrder }) => ({
    keyName,
    dataType,
    exampleValue: '',
    defaultValue: '',
    enumValues: '',
    required: false,
    description: '',
    sortOrder,
  }),
}

export const HEADERS: RowKind<HeaderRowBody> = {
  ...FLAT,
  keys: keysOf(headerKey, 'valueExample', 'description'),
  cells: cellsOf<HeaderRowBody>({
    keyName: 'name',
    valueExample: 'value',
    description: 'description',
    sortOrder: null,
  }),
  bare: ({ keyName, sortOrder }) => ({ keyName, valueExample: '', description: '', sortOrder }),
}

const FIELD_CELLS = {
  fieldName: 'name',
  type: 'value',
  exampleValue: 'value',
  defaultValue: 'default',
  enumValues: 'allowed',
  length: 'length',
  required: 'required',
  description: 'description',
  depth: null,
  sortOrder: null,
} as const satisfies CellNames<BodyFieldRowBody>

export const FIELDS: RowKind<BodyFieldRowBody> = {
  keys: [fieldKey, respelledFieldKey],
  ...KNOWN_BY_KEYS,
  cells: cellsOf(FIELD_CELLS),
  bare: ({ fieldName, type, depth, sortOrder }) => ({
    fieldName,
    type,
    exampleValue: '',
    defaultValue: '',
    enumValues: '',
    length: '',
    required: false,
    description: '',
    depth,
    sortOrder,
  }),
  depthOf: ({ depth }) => depth,
  placed: (row, depth, sortOrder) => ({ ...row, depth, sortOrder }),
  isPlain: ({ type, exampleValue }, hasChildren) =>
    type === 'ARRAY' ? !hasChildren && exampleValue.trim() !== '' : type !== 'OBJECT',
  isWhole,
  counted: comparableField,
}

/** An error response without its fields, or a field of the one above it. */
export type ErrorLine = ErrorResponseBody | BodyFieldRowBody

export const isField = (line: ErrorLine): line is BodyFieldRowBody => 'fieldName' in line

export const ERROR_LINES: RowKind<ErrorLine> = {
  ...KNOWN_BY_KEYS,
  keys: [
    (line) => (isField(line) ? fieldKey(line) : titledErrorResponseKey(line)),
    (line) => (isField(line) ? respelledFieldKey(line) : null),
  ],
  nearKeys: [(line) => (isField(line) ? null : errorResponseKey(line))],
  cells: cellsOf({
    ...FIELD_CELLS,
    ...({
      statusCode: 'name',
      title: 'title',
      description: 'description',
      bodyRaw: 'body',
      fields: null,
      sortOrder: null,
    } as const satisfies CellNames<ErrorResponseBody>),
  }),
  bare: (line) => {
    if (isField(line)) return FIELDS.bare(line)
    const { statusCode, sortOrder } = line
    return { statusCode, title: '', description: '', fields: [], bodyRaw: '', sortOrder }
  },
  depthOf: (line) => (isField(line) ? line.depth + 1 : 0),
  placed: (line, depth) => (isField(line) ? { ...line, depth: depth - 1 } : line),
  isPlain: (line, hasChildren) => isField(line) && FIELDS.isPlain(line, hasChildren),
  isWhole: (line) => isField(line) && isWhole(line),
  counted: (line, hasChildren) =>
    isField(line)
      ? comparableField(line, hasChildren)
      : { ...line, bodyRaw: comparableXml(line.bodyRaw) },
}

/** The cell of each member; null for what follows from the row's place. */
type CellNames<Row> = Readonly<Record<keyof Row, string | null>>

type Cells = Readonly<Record<string, readonly string[]>>

export function cellsOf<Row>(names: CellNames<Row>): Cells {
  const cells = new Map<string, readonly string[]>()
  for (const [member, name] of Object.entries<string | null>(names)) {
    if (name !== null) cells.set(name, [...(cells.get(name) ?? []), member])
  }
  return Object.fromEntries(cells)
}

/** Two people may each have begun a row that has no name yet: it is known by what else is written in it. */
function keysOf<Member extends string, Row extends Readonly<Record<Member, string>>>(
  nameOf: (row: Row) => string,
  ...members: readonly Member[]
): RowKind<Row>['keys'] {
  const textOf = (member: Member) => (row: Row) => (nameOf(row) === '' ? row[member].trim() : '')
  return [nameOf, ...members.map(textOf)].map((keyOf) => (row) => keyOf(row) || null)
}
