import type { RowKind } from '../../contract/merge/rows/kinds.ts'
import { mergeOrders } from '../../contract/merge/rows/order.ts'
import { pairRows } from '../../contract/merge/rows/pairRows.ts'

/** The rows of this file, each with what the last one knows of it, and among them those that may lie in another. */
export function rowsAfter<Row extends object>(
  last: readonly Row[],
  now: readonly Row[],
  keys: RowKind<Row>['keys'],
  fill: (last: Row, now: Row) => Row,
  mayBeHidden: (row: Row) => boolean = () => false,
): readonly Row[] {
  const partners = pairRows(last, now, keys)
  const stillThere = new Map<Row, Row>()
  const rows = now.map((row) => {
    const before = partners.get(row)
    if (!before) return row
    const after = fill(before, row)
    stillThere.set(before, after)
    return after
  })
  const known = last.flatMap((row) => stillThere.get(row) ?? (mayBeHidden(row) ? row : []))
  return known.length === stillThere.size
    ? rows
    : mergeOrders({ mine: rows, theirs: known }, 'theirs')
}

/** What a row says, and else what the last file said of it. */
export function filled<Row extends object>(last: Row, now: Row): Row {
  // What isn't read looks like a text.
  const said = Object.entries(now).filter(
    ([name, value]) => value !== (/type$/i.test(name) ? 'STRING' : ''),
  )
  return { ...last, ...Object.fromEntries(said) }
}
