import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans, type TextStyle } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import type { Colour } from '../page/palette.ts'
import { drawBox, drawText } from './shapes.ts'
import { ELLIPSIS } from './textValues.ts'
import { wrapText } from './wrapText.ts'

export function drawSectionTitle(report: PdfReportRenderer, title: string): void {
  report.keepWithNext(() => {
    report.ensureSpace(98)
    report.y += 36
    drawText(report, title, MARGIN, report.y, sans(23, 900, 'text'))
    drawBox(report, { x: MARGIN, y: report.y + 14, width: 36, height: 2 }, { fill: 'subtle' })
    report.y += 62
  })
}

export function drawParagraph(
  report: PdfReportRenderer,
  text: string,
  size: number,
  colour: Colour,
  mostLines = Number.POSITIVE_INFINITY,
): void {
  const style = sans(size, 500, colour)
  const lines = wrapText(report, text, report.width, style)
  const shown = lines.length > mostLines ? [...lines.slice(0, mostLines), ELLIPSIS] : lines
  drawFlowingLines(report, shown, MARGIN, Math.round(1.45 * style.size), style)
  report.y += 24
}

/** Lines at the cursor that go on over as many pages as they need. */
export function drawFlowingLines(
  report: PdfReportRenderer,
  lines: readonly string[],
  x: number,
  lineHeight: number,
  style: TextStyle,
): void {
  for (const line of lines) {
    report.ensureSpace(lineHeight + 4)
    drawText(report, line, x, report.y, style)
    report.y += lineHeight
  }
}
