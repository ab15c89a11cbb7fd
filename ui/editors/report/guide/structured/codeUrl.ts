/*
 * Draws a guide section made of a title box, a description, a code sample and a spelt-out link,
 * one below the other at the cursor. Each part moves the cursor on for the next, so the order of
 * the calls is the order on paper. Parts without text are left out, except the title, which has a
 * default.
 */
import { translate } from '../../../../core/language/translate.ts'
import { drawLabel } from '../../blocks/label.ts'
import { drawFlowingLines } from '../../blocks/paragraph.ts'
import { drawBox } from '../../blocks/shapes.ts'
import { wrapLines } from '../../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../../frame/PdfReportRenderer.ts'
import { sans, type TextStyle } from '../../page/fonts.ts'
import { childOf, type Span, textOf } from '../guideNodes.ts'
import { drawGuidePreBlock } from '../preBlock.ts'
import { linkOf, linkTextOf } from './cardParts.ts'

export function drawStructuredCodeUrl(
  report: PdfReportRenderer,
  section: Element,
  span: Span,
): void {
  // An empty text also skips the space after it, so an absent part leaves no gap.
  const drawLines = (text: string, style: TextStyle, lineHeight: number, spaceAfter: number) => {
    if (!text) return
    drawFlowingLines(report, wrapLines(report, text, span.width, style), span.x, lineHeight, style)
    report.y += spaceAfter
  }
  const [title, code, link] = [childOf(section, 'h3'), childOf(section, 'pre'), linkOf(section)]
  report.keepWithNext(() => drawTitleBox(report, textOf(title) || translate('코드 및 URL'), span))
  drawLines(textOf(section, [title, code, link]), sans(14, 600, 'muted'), 29, 12)
  // A section without a code element passes an empty string, for which no block is drawn.
  drawGuidePreBlock(report, code?.textContent ?? '', span)
  drawLines(linkTextOf(link), sans(12, 800, 'accent'), 25, 8)
}

function drawTitleBox(report: PdfReportRenderer, title: string, span: Span): void {
  // Has to come before `report.y` is read, since making space may move the cursor to another page.
  // The box is 76 high and the cursor moves 110, which leaves 34 below it.
  report.ensureSpace(92)
  const area = { ...span, y: report.y, height: 76 }
  const place = { x: span.x + 20, y: report.y + 47, width: span.width - 40 }
  drawBox(report, area, { fill: 'panelStrong', outline: 'line', radius: 12 })
  drawLabel(report, title, place, sans(17, 900, 'text'))
  report.y += 110
}
