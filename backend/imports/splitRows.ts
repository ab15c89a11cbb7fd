import type { BodyFieldRowBody } from '../../contract/api/rows.ts'
import { FIELDS, type RowKind } from '../../contract/merge/rows/kinds.ts'
import { mergeOrders } from '../../contract/merge/rows/order.ts'
import { pairRows } from '../../contract/merge/rows/pairRows.ts'
import type { UnreadFields } from './analysis.ts'

/** The rows of this file, each with what the last one knows of it, and with those that may lie in another. */
export function rowsAfter<Row extends object>(
  last: readonly Row[],
  now: readonly Row[],
  keys: RowKind<Row>['keys'],
  fill: (last: Row, now: Row) => Row,
  isPartial: boolean,
): readonly Row[] {
  const partners = pairRows(last, now, keys)
  const filledOf = new Map<Row, Row>()
  const rows = now.map((row) => {
    const before = partners.get(row)
    if (!before) return row
    const after = fill(before, row)
    filledOf.set(before, after)
    return after
  })
  if (!isPartial) return rows
  return mergeOrders({ mine: rows, theirs: last.map((row) => filledOf.get(row) ?? row) }, 'theirs')
}

/** What a row says, and else what the last file said of it. */
export function filled<Row extends object>(last: Row, now: Row): Row {
  // What isn't read looks like a text, and a list of it like an empty one.
  const unread: Readonly<Record<string, string>> = {
    type: 'STRING',
    dataType: 'STRING',
    exampleValue: '[]',
  }
  const said = Object.entries(now).filter(([name, value]) => value !== '' && value !== unread[name])
  return { ...last, ...Object.fromEntries(said) }
}

/** A field with those below it. */
interface Branch {
  readonly row: BodyFieldRowBody
  readonly below: readonly Branch[]
}

const FIELD_KEYS = FIELDS.keys.map(
  (keyOf) =>
    ({ row }: Branch) =>
      keyOf(row),
)

/** The fields of a body, of which some lie in another file and stay as the last one gave them. */
export function fieldsAfter(
  last: readonly BodyFieldRowBody[],
  now: readonly BodyFieldRowBody[],
  unread: UnreadFields,
): readonly BodyFieldRowBody[] {
  const after = (last: readonly Branch[], now: readonly Branch[], isPartial: boolean) =>
    rowsAfter(
      last,
      now,
      FIELD_KEYS,
      (before, { row, below }): Branch => {
        const isUnread = isPartial || unread.has(row)
        const required = row.required || (isPartial && before.row.required)
        return {
          row: isUnread ? filled(before.row, { ...row, required }) : row,
          below: after(before.below, below, isUnread),
        }
      },
      isPartial,
    )
  const isPartial = now.length === 0 || unread.has(now)
  return rowsOf(after(branchesOf(last), branchesOf(now), isPartial))
}

function branchesOf(rows: readonly BodyFieldRowBody[]): readonly Branch[] {
  const starts = rows.flatMap((row, index) => (row.depth === rows[0]?.depth ? [index] : []))
  return starts.flatMap((start, index) => {
    const [row, ...below] = rows.slice(start, starts[index + 1])
    return row ? [{ row, below: branchesOf(below) }] : []
  })
}

function rowsOf(branches: readonly Branch[], depth = 0): readonly BodyFieldRowBody[] {
  return branches.flatMap(({ row, below }) => [{ ...row, depth }, ...rowsOf(below, depth + 1)])
}
