import { groupBy } from '../../groupBy.ts'

/** For each current row that has one, the previous row that it continues. */
export type Pairs<Row> = ReadonlyMap<Row, Row>

/** Rows without a key have no partner by it. */
type KeyOf<Row> = (row: Row) => string | null

/** Rows of one key are paired in order. What the first key leaves over is tried with the next. */
export function pairRows<Row extends object>(
  previousRows: readonly Row[],
  currentRows: readonly Row[],
  keys: readonly KeyOf<Row>[],
): Pairs<Row> {
  const pairs = new Map<Row, Row>()
  for (const keyOf of keys) {
    const taken = new Set(pairs.values())
    // Backwards, so that the first row of a key lies on top.
    const free = previousRows.filter((row) => !taken.has(row)).reverse()
    const open: ReadonlyMap<string | null, Row[]> = groupBy(free, keyOf)
    for (const row of currentRows) {
      const key = pairs.has(row) ? null : keyOf(row)
      const partner = key === null ? undefined : open.get(key)?.pop()
      if (partner) pairs.set(row, partner)
    }
  }
  return pairs
}
