import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import type { Point } from '../page/drawing.ts'
import type { TextStyle } from '../page/fonts.ts'
import { type Alignment, drawText } from './shapes.ts'
import { wrapAtMost } from './wrapText.ts'

const SMALLEST_WORD_SIZE = 6
/** Of a font's size: from the baseline to the middle of a capital letter. */
const HALF_CAPITAL = 0.35

/** A type, a method or a page number: in two pieces it would read as two values. */
export function isShortWord(text: string): boolean {
  return /^\S{1,10}$/u.test(text)
}

/** A text in a place that is made for one line: smaller where it must be, then on two small lines. */
export function drawLabel(
  report: PdfReportRenderer,
  label: string,
  { x, y, width }: Point & { readonly width: number },
  style: TextStyle,
  alignment: Alignment = 'left',
): void {
  const text = label.trim().replace(/\s+/g, ' ')
  const smallest = isShortWord(text) ? SMALLEST_WORD_SIZE : Math.round(0.7 * style.size)
  const small = shrinkToFit(report, text, width, style, smallest)
  const lines = wrapAtMost(report, 2, text, width, small)
  const lineHeight = 1.1 * small.size
  const baseline = y - HALF_CAPITAL * (style.size - small.size)
  const first = baseline - ((lines.length - 1) * lineHeight) / 2
  for (const [index, line] of lines.entries()) {
    drawText(report, line, x, first + index * lineHeight, small, alignment)
  }
}

function shrinkToFit(
  report: PdfReportRenderer,
  text: string,
  width: number,
  style: TextStyle,
  smallest: number,
): TextStyle {
  let fitting = style
  while (fitting.size > smallest && report.measure(text, fitting) > width) {
    fitting = { ...fitting, size: fitting.size - 1 }
  }
  return fitting
}
