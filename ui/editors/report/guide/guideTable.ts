/*
 * Turns an HTML table into labels and rows of equal length for drawTable, filling up what is
 * missing; a table without cells prints nothing.
 */
import { translate } from '../../../core/language/translate.ts'
import { drawTable } from '../blocks/table.ts'
import { displayValue } from '../blocks/textValues.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { childOf, childrenOf, textOf } from './guideNodes.ts'

/** From margin to margin, whatever block holds it. */
export function drawGuideTable(report: PdfReportRenderer, table: Element): void {
  const rowElements = Array.from(table.querySelectorAll('tr'))
  const rows = rowElements
    .map((row) => childrenOf(row, 'td, th').map((cell) => displayValue(textOf(cell))))
    .filter((cells) => cells.length > 0)
  if (rows.length === 0) return
  // Counted before the header is taken off, so a header longer than the rows keeps all its labels.
  const length = rows.reduce((most, cells) => Math.max(most, cells.length), 0)
  // One th in the first row makes it the header. Such a row has a cell and passed the filter, so
  // it is the one that shift removes.
  const head = childOf(rowElements[0], 'th') && rows.shift()
  const labelOf = (index: number) =>
    head ? (head[index] ?? '') : translate('열 {0}', { 0: index + 1 })
  // A table with only a header gets one row of dashes.
  const body = rows.length > 0 ? rows : [[]]
  drawTable(
    report,
    Array.from({ length }, (_, index) => [labelOf(index), 1 / length]),
    body.map((cells) => Array.from({ length }, (_, index) => cells[index] ?? '-')),
  )
}
