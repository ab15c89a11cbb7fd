import type { CSSProperties } from 'react'
import { splitEnumValues } from '../../../contract/api/enumValues.ts'
import { type ColumnContent, columnRoom, textWidth } from './columnRoom.ts'
import { cellText, fieldColumnTitle } from './fieldColumns.ts'
import { type FieldColumn, fieldValuesOf } from './fieldValues.ts'
import type { PlacedRow } from './visibleRows.ts'

/** All in pixels. */
const BRANCH_MARK = 16
const CHIP_PADDING = 10
const CHIP_GAP = 4
const CHIP_LETTER = 6.3

export const COLUMN_TRAITS: Partial<Record<FieldColumn, Partial<ColumnContent>>> = {
  name: { longestWord: 160 },
  desc: { isProse: true, letterWidth: 6.3 },
  type: { letterWidth: 6.3 },
  length: { letterWidth: 8.1 },
  example: { isOftenLong: true },
  enumValues: { letterWidth: CHIP_LETTER },
}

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
      return [{ text, depth, beside: hasChildren || depth > 0 ? BRANCH_MARK : 0 }]
    })
  const rowsOfChips = fields.map(({ values }) => {
    const chips = splitEnumValues(values.enumValues)
    return textWidth(chips.join(''), CHIP_LETTER) + chips.length * (CHIP_PADDING + CHIP_GAP)
  })
  return columnRoom(
    columns.map((column) => ({
      heading: fieldColumnTitle(column),
      texts: textsOf(column),
      ...COLUMN_TRAITS[column],
      ...(column === 'enumValues' && { longestRow: Math.max(0, ...rowsOfChips) }),
    })),
  )
}
