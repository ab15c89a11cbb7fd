import type { FieldType } from '../../contract/api/rows.ts'
import { keepList } from './keepList.ts'
import { isContainerFieldType } from './records.ts'

/** A row of a flat list that is a tree: children follow their parent one deeper. */
export interface TreeRow {
  readonly id: string
  readonly depth: number
}

interface FieldTreeRow extends TreeRow {
  readonly type: FieldType
}

export type DropSide = 'before' | 'after'

/** The index after the row's last descendant. */
export function fieldSubtreeEnd(rows: readonly Pick<TreeRow, 'depth'>[], index: number): number {
  const depth = rows[index]?.depth ?? 0
  let end = index + 1
  for (let row = rows[end]; row && row.depth > depth; row = rows[end]) end += 1
  return end
}

/** The nearest earlier row one level up, or -1. */
export function fieldParentIndex(rows: readonly Pick<TreeRow, 'depth'>[], index: number): number {
  const depth = rows[index]?.depth ?? 0
  return depth === 0 ? -1 : rows.findLastIndex((row, at) => at < index && row.depth === depth - 1)
}

export function descendantsOf<Row extends TreeRow>(
  rows: readonly Row[],
  id: string,
): readonly Row[] {
  const index = indexOfRow(rows, id)
  return rows.slice(index + 1, fieldSubtreeEnd(rows, index))
}

/** Takes out the row with its descendants. */
export function removeFieldRow<Row extends TreeRow>(
  rows: readonly Row[],
  id: string,
): readonly Row[] {
  const index = indexOfRow(rows, id)
  return index < 0 ? rows : rows.toSpliced(index, fieldSubtreeEnd(rows, index) - index)
}

/** Adds the row as the target's last child when that is a container, else as its next sibling. */
export function insertFieldRow<Row extends FieldTreeRow>(
  rows: readonly Row[],
  targetId: string | null | undefined,
  row: Row,
): readonly Row[] {
  const index = indexOfRow(rows, targetId)
  const target = rows[index]
  if (!target) return [...rows, row]
  const depth = target.depth + (isContainerFieldType(target.type) ? 1 : 0)
  return rows.toSpliced(fieldSubtreeEnd(rows, index), 0, { ...row, depth })
}

/** Changes one row; the others stay the very same. */
export function patchRow<Row extends Pick<TreeRow, 'id'>>(
  rows: readonly Row[],
  id: string,
  patch: NoInfer<Partial<Row>>,
): readonly Row[] {
  return rows.map((row) => (row.id === id ? { ...row, ...patch } : row))
}

/** Adds the row right after the target, in a list without levels. */
export function insertRowAfter<Row extends Pick<TreeRow, 'id'>>(
  rows: readonly Row[],
  targetId: string,
  row: Row,
): readonly Row[] {
  const index = indexOfRow(rows, targetId)
  return rows.toSpliced(index < 0 ? rows.length : index + 1, 0, row)
}

/** Moves the row beside the target, in a list without levels. */
export function moveRow<Row extends Pick<TreeRow, 'id'>>(
  rows: readonly Row[],
  movingId: string,
  targetId: string,
  side: DropSide,
): readonly Row[] {
  const moving = rows[indexOfRow(rows, movingId)]
  if (!moving || movingId === targetId || indexOfRow(rows, targetId) < 0) return rows
  const others = rows.filter((row) => row !== moving)
  const target = indexOfRow(others, targetId)
  return keepList(rows, others.toSpliced(side === 'before' ? target : target + 1, 0, moving))
}

/** Moves the row with its descendants beside a sibling and that one's descendants. */
export function moveFieldSubtree<Row extends TreeRow>(
  rows: readonly Row[],
  movingId: string,
  targetId: string,
  side: DropSide,
): readonly Row[] {
  const start = indexOfRow(rows, movingId)
  const target = indexOfRow(rows, targetId)
  if (start < 0 || target < 0 || start === target || !areSiblings(rows, start, target)) return rows
  const subtree = rows.slice(start, fieldSubtreeEnd(rows, start))
  const others = rows.toSpliced(start, subtree.length)
  const place = indexOfRow(others, targetId)
  const index = side === 'before' ? place : fieldSubtreeEnd(others, place)
  return keepList(rows, others.toSpliced(index, 0, ...subtree))
}

function areSiblings(rows: readonly TreeRow[], first: number, second: number): boolean {
  return (
    rows[first]?.depth === rows[second]?.depth &&
    fieldParentIndex(rows, first) === fieldParentIndex(rows, second)
  )
}

function indexOfRow(rows: readonly Pick<TreeRow, 'id'>[], id: string | null | undefined): number {
  return rows.findIndex((row) => row.id === id)
}
