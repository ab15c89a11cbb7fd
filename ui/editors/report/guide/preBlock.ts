/*
 * Draws a code sample as monospaced lines in a framed box. The text is trimmed, cut and wrapped
 * first, then handed to drawPanel, which gets a callback for the frame.
 */
import { drawPanel, stackRuns } from '../blocks/panel.ts'
import { drawBox, PANEL } from '../blocks/shapes.ts'
import { truncateText } from '../blocks/textValues.ts'
import { keepLines, wrapLines } from '../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { mono } from '../page/fonts.ts'
import type { Span } from './guideNodes.ts'

export function drawGuidePreBlock(report: PdfReportRenderer, code: string, span: Span): void {
  // Without blank lines around it. The first line keeps its indentation, as the others do.
  const text = truncateText(code.replace(/^\s*\n/, '').trimEnd(), 2200)
  // Code of nothing but whitespace ends here, so no empty box is drawn and the cursor stays put.
  if (!text) return
  const style = mono(14, 600, 'text')
  // Leaves 16 on either side, to match the `x` of the lines: a span of 600 wraps at 568.
  const width = span.width - 32
  const lines = keepLines(report, 38, wrapLines(report, text, width, style), width, style)
  const content = stackRuns(30, [{ spaceBefore: 0, lines, x: span.x + 16, lineHeight: 30, style }])
  drawPanel(report, {
    height: content.height + 28,
    gap: 18,
    lines: content.lines,
    drawFrame: (height) => drawBox(report, { ...span, y: report.y, height }, PANEL),
  })
}
