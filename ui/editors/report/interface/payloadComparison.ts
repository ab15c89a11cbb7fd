/*
 * Sets the request and response samples beside each other as boxes of code. Each sample is cut
 * into lines that fit the column, and every page takes as many from the front as it has room for.
 * When one sample is shorter, its column shows a notice while the other goes on.
 */
import { translate } from '../../../core/language/translate.ts'
import { prepareCodeLines } from '../blocks/codeBlock.ts'
import { drawBox, drawTextLines, PANEL } from '../blocks/shapes.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { mono, type TextStyle } from '../page/fonts.ts'
import { CONTENT_TOP } from '../page/pageFormat.ts'
import {
  type ComparisonColumn,
  comparisonColumnWidth,
  drawComparisonPages,
  type Side,
} from './comparisonPages.ts'

const LINE_HEIGHT = 21

/** The two samples side by side, from a new page on. */
export function drawInterfacePayloadComparison(
  report: PdfReportRenderer,
  requestSample: string,
  responseSample: string,
): void {
  report.addPage()
  // Moves the start down to at least 170 below the content top, and never up. It affects the first
  // page alone.
  report.y = Math.max(report.y, CONTENT_TOP + 170)
  drawComparisonPages(
    report,
    { first: translate('Payload 샘플'), continued: translate('Payload 샘플 이어짐') },
    [
      payloadColumn(report, 'request', translate('요청 Payload'), requestSample),
      payloadColumn(report, 'response', translate('응답 Payload'), responseSample),
    ],
  )
}

function payloadColumn(
  report: PdfReportRenderer,
  side: Side,
  title: string,
  sample: string,
): ComparisonColumn {
  const width = comparisonColumnWidth(report)
  const style = mono(10, 600, 'text')
  // A blank sample becomes a sentence of its own, so the notice about earlier pages cannot appear
  // in its place on the first page.
  const text = sample.trim() || translate('등록된 샘플이 없습니다.')
  const remaining = prepareCodeLines(report, text, width - 32, style)

  const fill = (x: number, top: number) => {
    const y = top + 12
    // From a top of 100 to a bottom of 800, `y` is 112 and (800 - 112 - 34) / 21 gives 31 lines.
    // At least one is taken even where none fits, so each page makes progress.
    const count = Math.max(1, Math.floor((report.bottom - y - 34) / LINE_HEIGHT))
    // Removes the lines from the array that drawComparisonPages watches.
    const taken = remaining.splice(0, count)
    const lines = taken.length > 0 ? taken : [translate('이전 페이지에서 샘플이 끝났습니다.')]
    drawInterfacePayloadCode(report, lines, x, y, style)
  }
  return { side, title, countText: translate('JSON 샘플'), remaining, fill }
}

function drawInterfacePayloadCode(
  report: PdfReportRenderer,
  lines: readonly string[],
  x: number,
  y: number,
  style: TextStyle,
): void {
  const width = comparisonColumnWidth(report)
  drawBox(report, { x, y, width, height: LINE_HEIGHT * lines.length + 32 }, PANEL)
  drawTextLines(report, lines, x + 16, y + 24, LINE_HEIGHT, style)
}
