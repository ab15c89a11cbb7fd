import { takesExample } from '../../model/records.ts'
import { fieldValuesOf } from './fieldValues.ts'
import type { PlacedRow } from './visibleRows.ts'

/** The next row, up or down, whose cell in this column can be edited. */
export function rowBeside(
  rows: readonly PlacedRow[],
  rowId: string,
  column: string,
  step: 1 | -1,
): string | undefined {
  const place = rows.findIndex(({ id }) => id === rowId)
  const ahead = step > 0 ? rows.slice(place + 1) : rows.slice(0, place).reverse()
  return ahead.find(
    ({ row, hasChildren }) =>
      column !== 'example' || takesExample(fieldValuesOf(row).type, hasChildren),
  )?.id
}
