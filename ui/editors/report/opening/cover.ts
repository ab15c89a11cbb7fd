import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { translate } from '../../../core/language/translate.ts'
import { drawLabel } from '../blocks/label.ts'
import { drawBarredBox, drawBox, drawRule, drawText, drawTextLines } from '../blocks/shapes.ts'
import { formatReportDateTime, reportCategoryPathText, truncateText } from '../blocks/textValues.ts'
import { wrapAtMost } from '../blocks/wrapText.ts'
import {
  drawCustomerLogo,
  drawLogoMark,
  drawProductName,
  drawWordmark,
  POWERED_BY,
} from '../frame/branding.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { REPORT_TEXTS } from '../frame/reportTexts.ts'
import { sans } from '../page/fonts.ts'
import { MARGIN, PORTRAIT } from '../page/pageFormat.ts'
import type { PdfExportRequest } from '../request.ts'

const UPRIGHT = {
  title: { y: 320, barHeight: 190, size: 46, lineHeight: 74, remarksBelow: 250 },
  summary: { y: 760, rowHeight: 72, baseline: 44, size: 16, sourceBelow: 58 },
  invitation: { below: 94, height: 108, baseline: 44 },
}

type CoverLayout = typeof UPRIGHT

const SIDEWAYS: CoverLayout = {
  title: { y: 270, barHeight: 152, size: 42, lineHeight: 62, remarksBelow: 174 },
  summary: { y: 560, rowHeight: 52, baseline: 34, size: 14, sourceBelow: 42 },
  invitation: { below: 66, height: 84, baseline: 35 },
}

export function drawCover(report: PdfReportRenderer, request: PdfExportRequest): void {
  const layout = report.format === PORTRAIT ? UPRIGHT : SIDEWAYS
  const time = formatReportDateTime(Date.now())
  drawCoverHead(report, time)
  drawTitleBlock(report, layout.title, request)
  const tableEnd = drawCoverSummary(report, layout.summary, request, time)
  if (report.brand.namesProduct) drawInvitation(report, layout.invitation, tableEnd)
}

function drawCoverHead(report: PdfReportRenderer, time: string): void {
  const { brand } = report
  const texts = REPORT_TEXTS[report.kind]
  const right = MARGIN + report.width
  const kindStyle = sans(11, 900, 'accentStrong')
  const taglineStyle = sans(11, 900, 'faint')
  if (brand.owner === 'customer') {
    const x = drawCustomerLogo(report, MARGIN, 126, { width: 190, height: 68, gap: 22 })
    const width = right - report.measure(texts.kindLine, kindStyle) - 24 - x
    drawLabel(report, truncateText(brand.name, 32), { x, y: 133, width }, sans(24, 900, 'dark'))
    drawText(report, translate(texts.sharedAs), x, 158, taglineStyle)
    if (brand.namesProduct) drawText(report, POWERED_BY, x, 178, sans(9, 700, 'faint'))
  } else {
    drawLogoMark(report, { x: MARGIN, y: 92, width: 122, height: 70 })
    drawWordmark(report, MARGIN + 150, 138, 27)
    drawText(report, translate(texts.coverTagline), MARGIN + 152, 158, taglineStyle)
  }
  drawText(report, texts.kindLine, right, 126, kindStyle, 'right')
  drawText(report, time, right, 148, sans(10, 700, 'faint'), 'right')
  drawRule(report, MARGIN, 210, report.width, 'line')
}

function drawTitleBlock(
  report: PdfReportRenderer,
  { y, barHeight, size, lineHeight, remarksBelow }: CoverLayout['title'],
  { label, sourceType }: PdfExportRequest,
): void {
  const x = MARGIN + 32
  const style = sans(size, 900, 'text')
  const bar = { x: MARGIN, y: y - 52, width: 7, height: barHeight }
  const scope = sourceType === 'CATEGORY' ? 'CATEGORY DOCUMENT EXPORT' : 'SINGLE DOCUMENT EXPORT'
  const purpose = translate('승인된 공유 문서를 기준으로 생성한 외부 전달용 명세 문서입니다.')
  const lines = wrapAtMost(report, 3, label, report.width - 96, style)
  drawBox(report, bar, { fill: 'accent', radius: 4 })
  drawTextLines(report, lines, x, y, lineHeight, style)
  drawText(report, scope, x, y + remarksBelow, sans(13, 900, 'accentStrong'))
  drawText(report, purpose, x, y + remarksBelow + 36, sans(15, 700, 'muted'))
}

/** Answers where its table ends. */
function drawCoverSummary(
  report: PdfReportRenderer,
  { y, rowHeight, baseline, size, sourceBelow }: CoverLayout['summary'],
  request: PdfExportRequest,
  time: string,
): number {
  const { brand, width } = report
  const rows = summaryRows(request, time)
  const style = sans(size, 800, 'text')
  const top = y + 46
  const end = top + rows.length * rowHeight
  drawText(report, translate('문서 정보'), MARGIN, y, sans(18, 900, 'text'))
  drawRule(report, MARGIN, top, width, 'line')
  drawRule(report, MARGIN, end, width, 'line')
  for (const [index, [label, value]] of rows.entries()) {
    const rowTop = top + index * rowHeight
    const lines = wrapAtMost(report, 2, value, width - 224, style)
    const labelPlace = { x: MARGIN + 18, y: rowTop + baseline, width: 164 }
    drawRule(report, MARGIN, rowTop + rowHeight, width, 'softLine')
    drawLabel(report, label, labelPlace, sans(12, 900, 'faint'))
    // Two lines begin higher, or the second would lie on the rule.
    drawTextLines(report, lines, MARGIN + 190, labelPlace.y - 15 * (lines.length - 1), 30, style)
  }
  const source =
    brand.owner === 'customer'
      ? translate('{0}에서 선택한 배포 문서를 기준으로 생성되었습니다.', { 0: brand.name })
      : translate('Quorvane에서 선택한 배포 문서를 기준으로 생성되었습니다.')
  drawLabel(report, source, { x: MARGIN, y: end + sourceBelow, width }, sans(14, 700, 'muted'))
  return end
}

function summaryRows({ sourceType, details, categoryPath }: PdfExportRequest, time: string) {
  const category =
    categoryPath.length > 0 ? reportCategoryPathText(categoryPath) : translate('전체/미분류')
  return [
    [translate('문서 유형'), translate(sourceType === 'CATEGORY' ? '카테고리 문서' : '단일 문서')],
    [translate('문서 수'), translate('{0}건', { 0: details.length })],
    [translate('기준 카테고리'), category],
    [translate('생성 시각'), time],
  ] as const
}

function drawInvitation(
  report: PdfReportRenderer,
  { below, height, baseline }: CoverLayout['invitation'],
  tableEnd: number,
): void {
  const top = tableEnd + below
  const x = MARGIN + 24
  const style = sans(17, 800, 'text')
  drawBarredBox(report, { x: MARGIN, y: top, width: report.width, height }, 'accentSoft', 6)
  const nameEnd = drawProductName(report, 'Quor', x, top + baseline, { ...style, colour: 'dark' })
  // A Korean particle clings to the name.
  const blank = getCurrentAppLanguage() === 'ko' ? '' : ' '
  const text = blank + translate(REPORT_TEXTS[report.kind].invitation)
  const width = report.width - 48 - (nameEnd - x)
  const [first = '', second = ''] = wrapAtMost(report, 2, text, width, style)
  drawText(report, first, nameEnd, top + baseline, style)
  drawText(report, second, x, top + baseline + 30, style)
}
