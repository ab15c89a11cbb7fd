import { LIST_ROW } from '../../contract/api/jsonExample.ts'
import type { FieldEditRow } from './rows.ts'

/** The row of a body that is a list; of a list of lists the innermost. */
export function listRowOf(rows: readonly FieldEditRow[]): FieldEditRow | undefined {
  const top = onlyTopRow(rows)
  const below = top ? rows.slice(rows.indexOf(top)) : []
  const end = below.findIndex(({ name, depth }, index) => name.trim() !== LIST_ROW || depth < index)
  return below.slice(0, end < 0 ? undefined : end).at(-1)
}

/** The row below which all others lie, but for those without a name. */
export function onlyTopRow(rows: readonly FieldEditRow[]): FieldEditRow | undefined {
  const [top, ...others] = rows.filter(({ depth, name }) => depth === 0 && name.trim() !== '')
  return others.length === 0 ? top : undefined
}
