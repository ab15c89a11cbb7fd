import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { mono, type TextStyle } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import { drawBox, drawTextLines, fullWidth, PANEL } from './shapes.ts'
import { ELLIPSIS, truncateText } from './textValues.ts'
import { wrapLines } from './wrapText.ts'

const LINE_HEIGHT = 30
const PADDING = 38
const GAP = 16

/** Has a box of its own on each page. */
export function drawCodeBlock(report: PdfReportRenderer, text: string): void {
  const style = mono(15, 600, 'text')
  const remaining = prepareCodeLines(report, text, report.width - 36, style)
  report.ensureSpace(PADDING + 3 * LINE_HEIGHT + GAP)
  while (remaining.length > 0) {
    const room = report.bottom - report.y - GAP - PADDING
    const lines = remaining.splice(0, Math.max(1, Math.floor(room / LINE_HEIGHT)))
    const height = LINE_HEIGHT * lines.length + PADDING
    drawBox(report, fullWidth(report, height), PANEL)
    drawTextLines(report, lines, MARGIN + 18, report.y + 32, LINE_HEIGHT, style)
    report.y += height + GAP
    if (remaining.length > 0) report.addPage()
  }
}

export function prepareCodeLines(
  report: PdfReportRenderer,
  text: string,
  width: number,
  style: TextStyle,
): string[] {
  const whole = text.trim()
  const shown = truncateText(whole, 2800)
  const lines = wrapLines(report, shown, width, style)
  return shown === whole ? lines : [...lines, ELLIPSIS]
}
