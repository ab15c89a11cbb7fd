import type { CSSProperties } from 'react'
import { splitEnumValues } from '../../../contract/api/enumValues.ts'
import { type ColumnContent, columnRoom } from './columnRoom.ts'
import { cellText, fieldColumnTitle } from './fieldColumns.ts'
import { type FieldColumn, fieldValuesOf } from './fieldValues.ts'
import { DEEPEST_INDENT } from './indent.ts'
import type { PlacedRow } from './visibleRows.ts'

export const COLUMN_TRAITS: Partial<Record<FieldColumn, Partial<ColumnContent>>> = {
  name: { longestWord: 160 },
  desc: { isProse: true, letterWidth: 6.3 },
  type: { letterWidth: 6.3 },
  length: { letterWidth: 8.1 },
  example: { isOftenLong: true },
  enumValues: { letterWidth: 6.3 },
}

const INDENT = 20
/** The icon of a branch. */
const MARK = 16
const CHIP_PADDING = 10

/** For the columns of a table of fields that are read. */
export function fieldRoom(
  rows: readonly PlacedRow[],
  columns: readonly FieldColumn[],
): CSSProperties {
  const fields = rows.map((row) => ({ ...row, values: fieldValuesOf(row.row) }))
  const textsOf = (column: FieldColumn) =>
    fields.flatMap(({ values, depth, hasChildren }) => {
      const text = cellText(column, values, hasChildren)
      if (!text) return []
      if (column === 'enumValues') {
        return splitEnumValues(text).map((value) => ({ text: value, beside: CHIP_PADDING }))
      }
      if (column !== 'name') return [{ text }]
      const mark = hasChildren || depth > 0 ? MARK : 0
      return [{ text, beside: Math.min(depth, DEEPEST_INDENT) * INDENT + mark }]
    })
  return columnRoom(
    columns.map((column) => ({
      heading: fieldColumnTitle(column),
      texts: textsOf(column),
      ...COLUMN_TRAITS[column],
    })),
  )
}
