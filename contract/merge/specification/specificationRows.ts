import { isPlainObject } from '../../json/exactJson.ts'
import { nameKey } from '../rows/keys.ts'
import { cellsOf, type RowKind } from '../rows/kinds.ts'
import { mergeRows } from '../rows/mergeRows.ts'
import { mergeWhole, type Outcome, ofEach, type Sides } from '../sides.ts'
import type { WordsOf } from '../words.ts'
import { BLANK_SPECIFICATION } from './blankSpecification.ts'
import type { Members } from './members.ts'

export function isRowList(value: unknown): value is readonly Members[] {
  return Array.isArray(value) && value.every(isPlainObject)
}

/** Mappings and headers of an interface specification. */
export function mergeSpecificationRows(
  lists: Sides<readonly Members[]>,
  wordsOf: WordsOf,
): Outcome<readonly Members[]> {
  const flat = ofEach(lists, (rows) => rows.map(flatten))
  const members = new Set([flat.base, flat.mine, flat.theirs].flat().flatMap(Object.keys))
  if (members.size > MOST_MEMBERS) return mergeWhole(lists, wordsOf)
  const { value, hasReplaced } = mergeRows(flat, rowKind([...members]), wordsOf)
  return { value: value.map(nest), hasReplaced }
}

/** As in the other lists. */
const DEEPEST = 100
/** Several times what the rows of any editor have. */
const MOST_MEMBERS = 100
/** Between the names of a field and of its member. */
const IN_FIELD = '\n'
/** A mapping names a field on either side, a header itself. */
const NAMES = ['name', `source${IN_FIELD}name`, `target${IN_FIELD}name`]
/** Which values a field takes is one cell. */
const VALUES = /\n(?:type|length|example)$/

function rowKind(members: readonly string[]): RowKind<Members> {
  const cellOf = (member: string) =>
    member === 'id' || member === 'depth' ? null : member.replace(VALUES, '')
  return {
    keys: [idOf, namesOf],
    idOf,
    nearKeys: [],
    // Rows are known by their ids, so a change of name needs no search.
    cells: cellsOf(Object.fromEntries(members.map((member) => [member, cellOf(member)]))),
    bare: (row) => ({
      ...BLANK_MAPPING,
      ...Object.fromEntries(NAMES.map((name) => [name, row[name]])),
    }),
    depthOf: ({ depth }) => Math.min(Math.max(Number(depth) || 0, 0), DEEPEST),
    placed: (row, depth) => ('depth' in row ? { ...row, depth } : row),
    isPlain: () => false,
    counted: (row) => row,
  }
}

function idOf({ id }: Members): string | null {
  return textOf(id) || null
}

function namesOf(row: Members): string | null {
  const names = NAMES.map((name) => nameKey(textOf(row[name])))
  return names.some((name) => name !== '') ? names.join('\0') : null
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : ''
}

/** The members of its two fields beside those of the row. */
function flatten(row: Members): Members {
  return Object.fromEntries(
    Object.entries(row).flatMap(([name, value]) =>
      isPlainObject(value) && Object.keys(value).length > 0
        ? Object.entries(value).map(([inner, text]) => [name + IN_FIELD + inner, text])
        : [[name, value]],
    ),
  )
}

function nest(row: Members): Members {
  const nested: Record<string, unknown> = {}
  for (const [path, value] of Object.entries(row)) {
    const [name = '', inner] = path.split(IN_FIELD)
    const field = nested[name]
    nested[name] =
      inner === undefined ? value : { ...(isPlainObject(field) && field), [inner]: value }
  }
  return nested
}

const BLANK_MAPPING = flatten(BLANK_SPECIFICATION.requestMappings[0] ?? {})
