import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import type { Area, BoxLook } from '../page/drawing.ts'
import type { TextStyle } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import type { Colour } from '../page/palette.ts'

export type Alignment = 'left' | 'center' | 'right'

/** How much of a width lies left of the point that it is aligned to. */
export const SHARE_ON_LEFT: Readonly<Record<Alignment, number>> = { left: 0, center: 0.5, right: 1 }

export const PANEL: BoxLook = { fill: 'panel', outline: 'line' }

export function drawText(
  report: PdfReportRenderer,
  text: string,
  x: number,
  y: number,
  style: TextStyle,
  alignment: Alignment = 'left',
): void {
  if (!text) return
  const shift = alignment === 'left' ? 0 : report.measure(text, style) * SHARE_ON_LEFT[alignment]
  report.draw({ kind: 'text', text, x: x - shift, y, style })
}

export function drawTextLines(
  report: PdfReportRenderer,
  lines: readonly string[],
  x: number,
  y: number,
  lineHeight: number,
  style: TextStyle,
): void {
  for (const [index, line] of lines.entries()) {
    drawText(report, line, x, y + index * lineHeight, style)
  }
}

export function drawBox(report: PdfReportRenderer, area: Area, look: BoxLook): void {
  report.draw({ kind: 'box', ...area, ...look })
}

/** A rounded box with a bar on its left edge. */
export function drawBarredBox(
  report: PdfReportRenderer,
  area: Area,
  fill: Colour,
  barWidth: number,
): void {
  drawBox(report, area, { fill, radius: 14 })
  drawBox(report, { ...area, width: barWidth }, { fill: 'accent', radius: 3 })
  drawBox(report, area, { outline: 'line', radius: 14 })
}

export function drawRule(
  report: PdfReportRenderer,
  x: number,
  y: number,
  width: number,
  colour: Colour,
  lineWidth = 1,
): void {
  report.draw({ kind: 'line', x, y, width, height: 0, colour, lineWidth })
}

/** At the cursor, from margin to margin. */
export function fullWidth(report: PdfReportRenderer, height: number): Area {
  return { x: MARGIN, y: report.y, width: report.width, height }
}
