import type { BodyFieldRowBody } from '../../contract/api/rows.ts'
import { FIELDS } from '../../contract/merge/rows/kinds.ts'
import { pairRows } from '../../contract/merge/rows/pairRows.ts'
import type { UnreadFields, UnreadKind } from './analysis.ts'
import { MAP_ROW, MOST_FIELDS } from './fields.ts'
import { filled, rowsAfter } from './splitRows.ts'

/** A field with those below it. */
interface Branch {
  readonly row: BodyFieldRowBody
  readonly below: readonly Branch[]
}

/** The fields of a body, of which some lie in another file and stay as the last one gave them. */
export function fieldsAfter(
  lastRows: readonly BodyFieldRowBody[],
  rows: readonly BodyFieldRowBody[],
  unread: UnreadFields,
): readonly BodyFieldRowBody[] {
  // There is room now for some that the last file had to leave out. Nobody can tell them from new ones.
  const isFull = lastRows.length >= MOST_FIELDS
  const after = (
    last: readonly Branch[],
    now: readonly Branch[],
    kind: UnreadKind | undefined,
  ): readonly Branch[] => {
    const known = pairRows(last, now, FIELD_KEYS)
    if (kind === 'NEXT_SCHEMA' && !isSameSchema(last, known)) return last
    if (kind === 'SAMPLE' && isOfSchema(last)) return last
    const isPartial = kind === 'PART' || kind === 'SAMPLE'
    const fill = (before: Branch, { row, below }: Branch): Branch => {
      const own = unread.get(row)
      const inner = own ?? (isPartial ? 'PART' : undefined)
      return {
        row: inner ? fieldAfter(before, row, own, isPartial) : row,
        below: after(before.below, below, inner),
      }
    }
    const shown = isFull ? now.filter((branch) => known.has(branch)) : now
    return rowsAfter(last, shown, FIELD_KEYS, fill, () => isPartial)
  }
  return rowsOf(after(branchesOf(lastRows), branchesOf(rows), unread.get(rows)))
}

const FIELD_KEYS = [
  ({ row }: Branch) => row.fieldName || null,
  ...FIELDS.keys.map(
    (keyOf) =>
      ({ row }: Branch) =>
        keyOf(row),
  ),
]

function fieldAfter(
  before: Branch,
  row: BodyFieldRowBody,
  kind: UnreadKind | undefined,
  isPartial: boolean,
): BodyFieldRowBody {
  const last = before.row
  const required = row.required || (isPartial && last.required)
  const isSample = kind === 'SAMPLE' && isDescribed(before)
  const type = isSample ? last.type : row.type
  // Items that aren't read look like none.
  const exampleValue = isSample || row.exampleValue === '[]' ? '' : row.exampleValue
  return filled(last, { ...row, type, exampleValue, required })
}

/** Whether they are two versions of one schema, and not two of which a value may have either. */
function isSameSchema(last: readonly Branch[], known: ReadonlyMap<Branch, Branch>): boolean {
  const isAlike = [...known].every(
    ([{ row }, before]) => row.type === before.row.type && row.enumValues === before.row.enumValues,
  )
  return isAlike && known.size >= last.length / 2
}

/** A sample has values, and never says more of them. */
const isOfSchema = (rows: readonly Branch[]) =>
  rows.some(isDescribed) || (rows.length > 0 && !rows.some(hasExample))

const hasExample = ({ row, below }: Branch): boolean =>
  row.exampleValue !== '' || below.some(hasExample)

function isDescribed({ row, below }: Branch): boolean {
  const { fieldName, required, description, enumValues, defaultValue, length } = row
  const hasText = description + enumValues + defaultValue + length !== ''
  return required || hasText || fieldName === MAP_ROW || below.some(isDescribed)
}

function branchesOf(rows: readonly BodyFieldRowBody[]): readonly Branch[] {
  interface Growing extends Branch {
    readonly below: Growing[]
  }
  const top: Growing[] = []
  const open: Growing[] = []
  for (const row of rows) {
    open.splice(row.depth)
    const branch = { row, below: [] }
    const siblings = open.at(-1)?.below ?? top
    siblings.push(branch)
    open.push(branch)
  }
  return top
}

function rowsOf(branches: readonly Branch[], depth = 0): readonly BodyFieldRowBody[] {
  return branches.flatMap(({ row, below }) => [{ ...row, depth }, ...rowsOf(below, depth + 1)])
}
