import { useMemo } from 'react'
import type { FieldRowProps } from './FieldRow.tsx'
import { fieldColumns } from './fieldColumns.ts'
import type { FieldTableRow } from './fieldValues.ts'
import { useFolding } from './useFolding.ts'
import { type PlacedRow, placeRows, visibleRows } from './visibleRows.ts'

interface ColumnChoice {
  readonly includeExamples?: boolean
  readonly includeLength?: boolean
}

/** What a field table shows, read or edited: its columns, and the rows that no folded branch hides. */
export function useFieldRows(
  rows: readonly FieldTableRow[],
  { includeExamples = true, includeLength = true }: ColumnChoice,
) {
  const columns = useMemo(
    () => fieldColumns(includeLength, includeExamples),
    [includeLength, includeExamples],
  )
  const placedRows = useMemo(() => placeRows(rows), [rows])
  const { foldedIds, toggle } = useFolding(placedRows)
  const shownRows = useMemo(() => visibleRows(placedRows, foldedIds), [placedRows, foldedIds])
  const propsOf = (row: PlacedRow): Omit<FieldRowProps, 'place'> => ({
    ...row,
    columns,
    isFolded: foldedIds.has(row.id),
    onToggle: toggle,
  })
  return { columns, placedRows, shownRows, propsOf }
}
