import { type Pairs, pairRows } from '../../../contract/merge/rows/pairRows.ts'
import type { DiffKind } from './alignment.ts'

export interface DiffRow<Row> {
  readonly id: string
  readonly kind: DiffKind
  readonly row: Row
  /** Of a changed row: its other state, which stands beside it. */
  readonly counterpart?: Row
  /** Of an unchanged row: whether it stood at another index. */
  readonly hasMoved?: boolean
}

type KeyOf<Row> = (row: Row) => string
type Equal<Row> = (previous: Row, current: Row) => boolean

/**
 * Rows are paired by key wherever they stand, so another order alone marks nothing. A changed row
 * is its old state before its new one; rows that are gone stand together at the end.
 */
export function diffKeyedRows<Row extends object>(
  previousRows: readonly Row[],
  currentRows: readonly Row[],
  keyOf: KeyOf<Row>,
  equal: Equal<Row>,
): DiffRow<Row>[] {
  const pairs = pairRows(previousRows, currentRows, [keyOf])
  return diffPairedRows(previousRows, currentRows, pairs, keyOf, equal)
}

export function diffPairedRows<Row extends object>(
  previousRows: readonly Row[],
  currentRows: readonly Row[],
  pairs: Pairs<Row>,
  keyOf: KeyOf<Row>,
  equal: Equal<Row>,
): DiffRow<Row>[] {
  const kept = currentRows.flatMap((row, index): DiffRow<Row>[] => {
    const idAs = (word: string) => `${keyOf(row)}-${word}-${index}`
    const old = pairs.get(row)
    if (!old) return [{ id: idAs('added'), kind: 'added', row }]
    if (equal(old, row)) {
      return [{ id: idAs('same'), kind: 'unchanged', row, hasMoved: old !== previousRows[index] }]
    }
    return [
      { id: idAs('removed'), kind: 'removed', row: old, counterpart: row },
      { id: idAs('added'), kind: 'added', row, counterpart: old },
    ]
  })
  const taken = new Set(pairs.values())
  const gone = previousRows.flatMap((row, index): DiffRow<Row>[] =>
    taken.has(row) ? [] : [{ id: `${keyOf(row)}-removed-tail-${index}`, kind: 'removed', row }],
  )
  return [...kept, ...gone]
}

/** Whether anything differs, be it only the order, which marks no row. */
export function haveDifferences(entries: readonly DiffRow<object>[]): boolean {
  return entries.some(({ kind, hasMoved }) => kind !== 'unchanged' || hasMoved)
}
