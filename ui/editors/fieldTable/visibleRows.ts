import type { TreeRow } from '../../model/rowTree.ts'
import type { FieldTableRow } from './fieldValues.ts'

/** A row with its place in the tree. */
export interface PlacedRow extends TreeRow {
  readonly row: FieldTableRow
  readonly hasChildren: boolean
}

/** Rows as a save sends them have no id: their position stands for it. */
export function placeRows(rows: readonly FieldTableRow[]): PlacedRow[] {
  return rows.map((row, index) => ({
    row,
    id: String('id' in row ? row.id : index),
    depth: depthOf(row),
    hasChildren: depthOf(rows[index + 1]) > depthOf(row),
  }))
}

/** A folded row hides its subtree and nothing after it. */
export function visibleRows<Row extends TreeRow>(
  rows: readonly Row[],
  foldedIds: ReadonlySet<string>,
): readonly Row[] {
  let hidingDepth = Infinity
  return rows.filter(({ id, depth }) => {
    if (depth > hidingDepth) return false
    hidingDepth = foldedIds.has(id) ? depth : Infinity
    return true
  })
}

/** The folded rows without those that would hide a row which came since `before`. */
export function unfoldAroundNewRows(
  foldedIds: ReadonlySet<string>,
  before: readonly TreeRow[],
  rows: readonly TreeRow[],
): ReadonlySet<string> {
  const knownIds = new Set(before.map(({ id }) => id))
  const stillFolded = new Set(foldedIds)
  let openAbove = 0
  for (const { id, depth } of rows.toReversed()) {
    if (depth < openAbove) stillFolded.delete(id)
    if (depth < openAbove || !knownIds.has(id)) openAbove = depth
  }
  return stillFolded.size === foldedIds.size ? foldedIds : stillFolded
}

function depthOf(row: FieldTableRow | undefined): number {
  return row && 'depth' in row ? row.depth : 0
}
