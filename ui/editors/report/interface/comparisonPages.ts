/*
 * Lays out a request and a response column side by side over as many pages as the longer one
 * needs. The caller supplies columns that know how to fill a page, and the loop here draws their
 * headers, asks each to fill the rest and starts another page while either has something left.
 * Progress is tracked solely through each column's `remaining`, which `fill` shortens in place.
 */
import { drawLabel } from '../blocks/label.ts'
import { drawSectionTitle } from '../blocks/paragraph.ts'
import { drawBox, drawText } from '../blocks/shapes.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { mono, sans } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'

export type Side = keyof typeof SIDES

/** One of the two columns, with what it has not shown yet. */
export interface ComparisonColumn {
  readonly side: Side
  readonly title: string
  readonly countText: string
  /**
   * Must stay the same array throughout: the loop reads its length after `fill` has taken entries
   * out, so replacing it would go unnoticed.
   */
  readonly remaining: readonly unknown[]
  /** Takes from `remaining` what the page holds below `top`. */
  fill(x: number, top: number): void
}

export const RESPONSE_COLOUR = '#087a55'

const GAP = 24
const HEADER_HEIGHT = 76

const SIDES = {
  request: { column: 0, tag: 'REQUEST', text: 'accent', background: 'accentSoft' },
  response: { column: 1, tag: 'RESPONSE', text: RESPONSE_COLOUR, background: '#e8f7f0' },
} as const

export function comparisonColumnWidth(report: PdfReportRenderer): number {
  return (report.width - GAP) / 2
}

/** From the cursor on, page after page, until both columns are done. Ends with a full page. */
export function drawComparisonPages(
  report: PdfReportRenderer,
  titles: { readonly first: string; readonly continued: string },
  columns: readonly ComparisonColumn[],
): void {
  drawSectionTitle(report, titles.first)
  // Ends only if `fill` makes progress, so a column with entries left must take at least one on a
  // fresh page.
  for (;;) {
    for (const column of columns) {
      // With a report width of 600 a column is 288 wide, and the response column starts 312 to the
      // right of the margin.
      const x = MARGIN + SIDES[column.side].column * (comparisonColumnWidth(report) + GAP)
      drawInterfaceComparisonColumnHeader(report, x, column)
      column.fill(x, report.y + HEADER_HEIGHT)
    }
    // Checked after drawing, so two empty columns still get one page with their headers and
    // notices.
    if (columns.every(({ remaining }) => remaining.length === 0)) break
    report.addPage()
    drawText(report, titles.continued, MARGIN, report.y + 14, sans(15, 900, 'faint'))
    report.y += 48
  }
  report.y = report.bottom
}

function drawInterfaceComparisonColumnHeader(
  report: PdfReportRenderer,
  x: number,
  { side, title, countText }: ComparisonColumn,
): void {
  const { y } = report
  const { tag, text, background } = SIDES[side]
  const width = comparisonColumnWidth(report)
  const countStyle = sans(10, 800, 'faint')
  // What is left between the tag and the count: in a column of 288 with a count 40 wide, 288 - 108
  // - 14 - 40 - 12 = 114.
  const titleWidth = width - 108 - 14 - report.measure(countText, countStyle) - 12
  drawBox(report, { x, y, width, height: HEADER_HEIGHT }, { fill: 'panelStrong' })
  drawBox(report, { x: x + 14, y: y + 18, width: 82, height: 32 }, { fill: background, radius: 7 })
  drawText(report, tag, x + 55, y + 40, mono(10, 900, text), 'center')
  drawLabel(report, title, { x: x + 108, y: y + 40, width: titleWidth }, sans(14, 900, 'text'))
  drawText(report, countText, x + width - 14, y + 40, countStyle, 'right')
}
