import { translate } from '../../../core/language/translate.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { mono, sans, type TextStyle } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import { drawLabel, isShortWord } from './label.ts'
import { drawBox, drawText, drawTextLines, fullWidth } from './shapes.ts'
import { truncateText } from './textValues.ts'
import { wrapAtMost } from './wrapText.ts'

/** The label as it is drawn, and the column's share of the width. */
export type TableColumn = readonly [label: string, share: number]

export const NUMBER_LABEL = 'No.'

const HEAD_HEIGHT = 78
const LINE_HEIGHT = 38
/** What a single word leaves free on its right, where the inset would make it smaller. */
const WORD_GAP = 8

/** Rows are never split, and each page of the table begins with its head. */
export function drawTable(
  report: PdfReportRenderer,
  columns: readonly TableColumn[],
  rows: readonly (readonly string[])[],
  emptyText = translate('등록된 항목이 없습니다.'),
): void {
  if (rows.length === 0) {
    drawEmptyTable(report, emptyText)
    return
  }
  const placed = placeColumns(report, columns)
  for (const [index, row] of rows.entries()) {
    const cells = placed.map((column, at) => layoutCell(report, column, row[at] ?? ''))
    const mostLines = cells.reduce((most, { lines }) => Math.max(most, lines.length), 0)
    const height = Math.max(94, LINE_HEIGHT * mostLines + 48)
    if (index === 0 || !report.fits(height)) {
      report.ensureSpace(HEAD_HEIGHT + height)
      drawHead(report, placed)
    }
    drawBox(report, fullWidth(report, height), { fill: 'paper', outline: 'softLine' })
    for (const cell of cells) drawCell(report, cell)
    report.y += height
  }
  report.y += 28
}

interface PlacedColumn {
  readonly label: string
  /** Of its texts. */
  readonly x: number
  readonly width: number
  readonly wordWidth: number
  readonly style: TextStyle
}

interface Cell {
  readonly column: PlacedColumn
  readonly lines: readonly string[]
  readonly isWord: boolean
}

function placeColumns(report: PdfReportRenderer, columns: readonly TableColumn[]): PlacedColumn[] {
  let left = MARGIN
  return columns.map(([label, share], index) => {
    const width = report.width * share
    // A guide's table may have columns narrower than two insets.
    const inset = Math.min(label === NUMBER_LABEL ? 14 : 22, width / 4)
    const x = left + inset
    left += width
    return {
      label,
      x,
      width: width - 2 * inset,
      wordWidth: width - inset - Math.min(inset, WORD_GAP),
      style: index === 0 ? sans(18, 800, 'text') : (index === 2 ? mono : sans)(18, 600, 'muted'),
    }
  })
}

function layoutCell(report: PdfReportRenderer, column: PlacedColumn, value: string): Cell {
  const isNumber = column.label === NUMBER_LABEL
  const text = truncateText(value, isNumber ? 4 : 420)
  const isWord = isNumber || isShortWord(text)
  const lines = isWord ? [text] : wrapAtMost(report, 6, text, column.width, column.style)
  return { column, lines, isWord }
}

function drawCell(report: PdfReportRenderer, { column, lines, isWord }: Cell): void {
  const { x, wordWidth, style } = column
  const y = report.y + 56
  if (isWord) drawLabel(report, lines.join(''), { x, y, width: wordWidth }, style)
  else drawTextLines(report, lines, x, y, LINE_HEIGHT, style)
}

function drawHead(report: PdfReportRenderer, columns: readonly PlacedColumn[]): void {
  drawBox(report, fullWidth(report, HEAD_HEIGHT), { fill: 'panelStrong', outline: 'line' })
  for (const { label, x, wordWidth } of columns) {
    drawLabel(report, label, { x, y: report.y + 50, width: wordWidth }, sans(17, 900, 'text'))
  }
  report.y += HEAD_HEIGHT
}

function drawEmptyTable(report: PdfReportRenderer, text: string): void {
  report.ensureSpace(82)
  drawBox(report, fullWidth(report, 74), { fill: 'panel', radius: 10 })
  drawText(report, text, MARGIN + 22, report.y + 48, sans(18, 700, 'faint'))
  report.y += 102
}
