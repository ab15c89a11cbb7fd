import { fieldSubtreeEnd } from '../rowTree.ts'

/** A mapping, or a header: those have no depth, and make a tree of one level. */
export interface ListRow {
  readonly id: string
  readonly depth?: number
}

/** Where a row stands, and where its descendants end. */
export function subtreeRange(rows: readonly ListRow[], id: string) {
  const start = rows.findIndex((row) => row.id === id)
  const depths = rows.map(({ depth = 0 }) => ({ depth }))
  return { start, end: fieldSubtreeEnd(depths, start) }
}

/** Puts the new row after another one and its descendants, on the same level. */
export function withSibling(rows: readonly ListRow[], id: string, row: ListRow): ListRow[] {
  const { start, end } = subtreeRange(rows, id)
  const depth = rows[start]?.depth
  return rows.toSpliced(end, 0, depth ? { ...row, depth } : row)
}

export function withFirstChild(rows: readonly ListRow[], id: string, row: ListRow): ListRow[] {
  const { start } = subtreeRange(rows, id)
  return rows.toSpliced(start + 1, 0, { ...row, depth: (rows[start]?.depth ?? 0) + 1 })
}

export function withoutSubtree(rows: readonly ListRow[], id: string): readonly ListRow[] {
  const { start, end } = subtreeRange(rows, id)
  return start < 0 ? rows : rows.toSpliced(start, end - start)
}
