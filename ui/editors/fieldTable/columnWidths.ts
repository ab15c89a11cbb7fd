import { cellText, fieldColumnTitle } from './fieldColumns.ts'
import { type FieldColumn, fieldValuesOf } from './fieldValues.ts'
import { DEEPEST_INDENT } from './indent.ts'
import type { PlacedRow } from './visibleRows.ts'

const PADDING = 16
const CHIP_PADDING = 10
const HEADING_LETTER = 6.1
const CODE_LETTER = 6.9
const FIGURE = 7.6
/** A column's needs follow from the beginnings of its texts. */
const BEGINNING = 90

/** In pixels. All columns at their least fit into the narrowest table that has columns, in English, too. */
const LEAST: Partial<Record<FieldColumn, number>> = {
  name: 110,
  desc: 110,
  type: 62,
  // Five figures: a number that wraps is another number.
  length: 54,
  example: 80,
  enumValues: 80,
}

/** A longer text wraps before it takes more room from the others. */
const MOST: Partial<Record<FieldColumn, number>> = { name: 260, desc: 600 }
const MOST_OF_OTHERS = 120

/** Up to here a column gets what its texts need before the others share the rest. */
const SHORT = 90

/**
 * The grid columns of a table that is read. They follow from its texts, not from what the browser has
 * laid out, so that rows out of sight need no layout and still stand in line.
 */
export function columnWidths(rows: readonly PlacedRow[], columns: readonly FieldColumn[]): string {
  return columns
    .map((column) => {
      const heading = headingWidth(column)
      const need = neededWidth(rows, column)
      const least = Math.min(LEAST[column] ?? heading, need)
      const sharesRest = need > SHORT || column === 'name' || (column === 'desc' && need > heading)
      return `minmax(${least}px, ${need}${sharesRest ? 'fr' : 'px'})`
    })
    .join(' ')
}

function neededWidth(rows: readonly PlacedRow[], column: FieldColumn): number {
  if (column === 'type') return LEAST.type ?? 0
  const most = MOST[column] ?? MOST_OF_OTHERS
  let need = headingWidth(column)
  for (const { row, depth, hasChildren } of rows) {
    if (need >= most) return most
    const text = cellText(column, fieldValuesOf(row), hasChildren)
    const indent = column === 'name' ? 20 * Math.min(depth, DEEPEST_INDENT) + 20 : 0
    if (!text) continue
    const letter = column === 'length' ? FIGURE : CODE_LETTER
    const around = indent + PADDING + (column === 'enumValues' ? CHIP_PADDING : 0)
    need = Math.max(need, textWidth(text.slice(0, BEGINNING), letter) + around)
  }
  return Math.min(need, most)
}

function headingWidth(column: FieldColumn): number {
  return textWidth(fieldColumnTitle(column), HEADING_LETTER) + PADDING
}

/** Roughly. */
function textWidth(text: string, letterWidth: number): number {
  const wideLetters = text.match(/[m\u1100-\uffff]/g)?.length ?? 0
  return Math.ceil((text.length + wideLetters * 0.65) * letterWidth)
}
