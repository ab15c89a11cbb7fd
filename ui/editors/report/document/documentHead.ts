import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import { translate } from '../../../core/language/translate.ts'
import { nothingLeft } from '../../../core/nothingLeft.ts'
import { parseInterfaceContent } from '../../../model/interface/content.ts'
import type { LeadTexts } from '../../reading/readingDocument.ts'
import { drawInfoBox } from '../blocks/infoBox.ts'
import { drawLabel } from '../blocks/label.ts'
import { drawParagraph, drawSectionTitle } from '../blocks/paragraph.ts'
import { drawBarredBox, drawBox, drawText, drawTextLines, fullWidth } from '../blocks/shapes.ts'
import { formatReportDateTime, reportCategoryPathText, truncateText } from '../blocks/textValues.ts'
import { wrapAtMost } from '../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { drawDocumentBrandHeader, type Position } from '../frame/pageHeaders.ts'
import { mono, sans, type TextStyle } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import { type Colour, methodColours } from '../page/palette.ts'

/** At the top of a fresh page, which holds all of it but a long description. */
export function drawDocumentHead(
  report: PdfReportRenderer,
  detail: PublishedDocumentDetail,
  position: Position,
): void {
  const { description, ...others }: LeadTexts = detail
  nothingLeft(others)
  const counter = `DOCUMENT ${position.number} / ${position.total}`
  drawDocumentBrandHeader(report, position, detail.documentType)
  drawText(report, counter, MARGIN, report.y, sans(17, 900, 'faint'))
  drawBadge(report, detail)
  drawTitle(report, detail.title)
  drawCategoryPath(report, detail.categoryPath)
  drawDocumentMetaLine(report, [
    [translate('외부 제공 버전'), `v${detail.versionNumber}`],
    [translate('반영 시각::published'), formatReportDateTime(detail.publishedAt)],
  ])
  if (detail.documentType === 'API') {
    drawInfoBox(report, [[translate('요청 주소'), fullRequestUrl(detail)]], mono)
  }
  if (description.trim()) {
    drawSectionTitle(report, translate('설명'))
    drawParagraph(report, description, 19, 'muted', 8)
  }
}

function drawBadge(report: PdfReportRenderer, detail: PublishedDocumentDetail): void {
  const { text, width, fill, style } = badgeOf(detail)
  const place = { x: MARGIN + width / 2, y: report.y + 47, width: width - 8 }
  drawBox(report, { x: MARGIN, y: report.y + 24, width, height: 34 }, { fill, radius: 7 })
  drawLabel(report, text, place, style, 'center')
}

interface DocumentBadge {
  readonly text: string
  readonly width: number
  readonly fill: Colour
  readonly style: TextStyle
}

function badgeOf({ documentType, content, method }: PublishedDocumentDetail): DocumentBadge {
  switch (documentType) {
    case 'TEXT': {
      const style = sans(15, 900, 'vane')
      return { text: translate('일반 문서'), width: 94, fill: 'vaneSoft', style }
    }
    case 'INTERFACE':
      return methodBadge(parseInterfaceContent(content).metadata.method)
    case 'API':
      return methodBadge(method ?? '')
  }
}

function methodBadge(text: string): DocumentBadge {
  const colours = methodColours(text)
  return { text, width: 86, fill: colours.background, style: sans(17, 900, colours.text) }
}

function drawTitle(report: PdfReportRenderer, title: string): void {
  const style = sans(30, 900, 'text')
  const lines = wrapAtMost(report, 2, title, report.width - 110, style)
  drawTextLines(report, lines, MARGIN + 110, report.y + 50, 42, style)
  report.y += Math.max(96, 42 * lines.length + 48)
}

function drawCategoryPath(report: PdfReportRenderer, path: readonly string[]): void {
  const style = sans(16, 800, 'text')
  const lines = wrapAtMost(report, 4, reportCategoryPathText(path), report.width - 40, style)
  const height = 77 + 34 * lines.length
  drawBarredBox(report, fullWidth(report, height), 'panel', 5)
  drawText(report, translate('카테고리 경로'), MARGIN + 20, report.y + 28, sans(13, 900, 'faint'))
  drawTextLines(report, lines, MARGIN + 20, report.y + 61, 34, style)
  report.y += height + 24
}

function drawDocumentMetaLine(
  report: PdfReportRenderer,
  pairs: readonly (readonly [label: string, value: string])[],
): void {
  const labelStyle = sans(13, 900, 'faint')
  const valueStyle = sans(14, 800, 'text')
  let x = MARGIN
  let y = report.y + 6
  for (const [label, wholeValue] of pairs) {
    const value = truncateText(wholeValue, 48)
    const valueOffset = report.measure(label, labelStyle) + 10
    const width = valueOffset + report.measure(value, valueStyle)
    if (x > MARGIN && x + width > MARGIN + report.width) {
      x = MARGIN
      y += 48
    }
    if (x > MARGIN)
      drawBox(report, { x: x - 13, y: y - 18, width: 1, height: 26 }, { fill: 'line' })
    drawText(report, label, x, y, labelStyle)
    drawText(report, value, x + valueOffset, y, valueStyle)
    x += width + 26
  }
  report.y = y + 42
}

function fullRequestUrl({ baseUrl, endpoint }: PublishedDocumentDetail): string {
  return (baseUrl ?? '').trim() + (endpoint ?? '').trim()
}
