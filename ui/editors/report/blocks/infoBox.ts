import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import { drawLabel } from './label.ts'
import { drawBox, drawTextLines, fullWidth, PANEL } from './shapes.ts'
import { ELLIPSIS } from './textValues.ts'
import { wrapText } from './wrapText.ts'

const LINE_HEIGHT = 32
const ROW_GAP = 18

export function drawInfoBox(
  report: PdfReportRenderer,
  rows: readonly (readonly [label: string, value: string])[],
  valueFont = sans,
): void {
  const style = valueFont(16, 700, 'text')
  const laidOut = rows.map(([label, value]) => {
    const all = wrapText(report, value, report.width - 222, style)
    const lines = all.length > 4 ? [...all.slice(0, 3), ELLIPSIS] : all
    return { label, lines, step: Math.max(48, LINE_HEIGHT * lines.length) + ROW_GAP }
  })
  const height = laidOut.reduce((sum, { step }) => sum + step, 48 + 28 - ROW_GAP)
  report.ensureSpace(height + 34)
  drawBox(report, fullWidth(report, height), { ...PANEL, radius: 14 })
  let y = report.y + 48
  for (const { label, lines, step } of laidOut) {
    drawLabel(report, label, { x: MARGIN + 20, y, width: 168 }, sans(13, 900, 'faint'))
    drawTextLines(report, lines, MARGIN + 198, y, LINE_HEIGHT, style)
    y += step
  }
  report.y += height + 34
}
