/*
 * Draws the band at the top of a page: the brand and a kind line on the left, a subject and a
 * counter such as "2 / 5" on the right, and a rule below. The three exported functions differ only
 * in their texts and in the layout they hand to drawHeader. That draws the left side first,
 * because its end decides how much room the subject has, and finally sets report.y to where the
 * content begins.
 */
import type { DocumentType } from '../../../../contract/api/documents.ts'
import { translate } from '../../../core/language/translate.ts'
import { drawLabel } from '../blocks/label.ts'
import { drawRule, drawText } from '../blocks/shapes.ts'
import { truncateText } from '../blocks/textValues.ts'
import { sans } from '../page/fonts.ts'
import { CONTENT_TOP, CONTINUED_TOP, MARGIN } from '../page/pageFormat.ts'
import { drawCustomerLogo, drawLogoMark, drawWordmark } from './branding.ts'
import type { PdfReportRenderer } from './PdfReportRenderer.ts'
import { REPORT_TEXTS } from './reportTexts.ts'

/** The second of five documents, or of five guides. */
export interface Position {
  readonly number: number
  readonly total: number
}

export function drawDocumentBrandHeader(
  report: PdfReportRenderer,
  position: Position,
  type: DocumentType,
): void {
  const { brand } = report
  const subject =
    brand.owner === 'customer'
      ? translate('{0} 공유 문서', { 0: brand.name })
      : translate('Quorvane 공유 문서')
  drawHeader(report, DOCUMENT, { position, subject, kindLine: REPORT_TEXTS[type].kindLine })
}

export function drawDocumentContinuationHeader(
  report: PdfReportRenderer,
  position: Position,
  title: string,
  label: string,
): void {
  // The title is cut to 48 characters at most before drawHeader fits it into the room beside the
  // brand.
  drawHeader(report, CONTINUATION, { position, subject: truncateText(title, 48), kindLine: label })
}

export function drawCategoryGuidePageHeader(report: PdfReportRenderer, position: Position): void {
  const subject = translate('카테고리 안내')
  drawHeader(report, GUIDE, { position, subject, kindLine: 'CATEGORY GUIDE' })
}

/** An `x` counts from the margin, a `y` from the top of the content. */
const DOCUMENT = {
  customer: {
    logo: { width: 112, height: 40, gap: 16 },
    name: { length: 30, size: 18 },
    kindLine: { y: 27, size: 10, weight: 800 },
  },
  product: {
    mark: { width: 64, height: 36 },
    wordmark: { x: 78, y: 9, size: 22 },
    kindLine: { x: 80, y: 28, size: 11 },
  },
  counterSize: 11,
  ruleY: 52,
  height: 104,
}

/**
 * The numbers are typed as plain numbers, so the other layouts may change their values but must
 * have the same shape.
 */
type HeaderLayout = typeof DOCUMENT

/**
 * Spreading is shallow: the customer part is replaced as a whole, so it has to bring along the
 * logo and name of DOCUMENT itself.
 */
const GUIDE: HeaderLayout = {
  ...DOCUMENT,
  customer: { ...DOCUMENT.customer, kindLine: { y: 28, size: 10, weight: 900 } },
}

/**
 * Smaller than DOCUMENT throughout. Its height is a difference, so that drawHeader, which adds
 * CONTENT_TOP again, ends exactly at CONTINUED_TOP.
 */
const CONTINUATION: HeaderLayout = {
  customer: {
    logo: { width: 96, height: 34, gap: 14 },
    name: { length: 28, size: 16 },
    kindLine: { y: 26, size: 9, weight: 900 },
  },
  product: {
    mark: { width: 52, height: 29 },
    wordmark: { x: 64, y: 7, size: 19 },
    kindLine: { x: 66, y: 26, size: 10 },
  },
  counterSize: 10,
  ruleY: 50,
  height: CONTINUED_TOP - CONTENT_TOP,
}

interface HeaderTexts {
  readonly position: Position
  readonly subject: string
  readonly kindLine: string
}

function drawHeader(report: PdfReportRenderer, layout: HeaderLayout, texts: HeaderTexts): void {
  const { brand } = report
  const right = MARGIN + report.width
  const brandEnd =
    brand.owner === 'customer'
      ? drawCustomerSide(report, layout.customer, brand.name, texts.kindLine)
      : drawProductSide(report, layout.product, texts.kindLine)
  // The subject ends at the right margin and may grow to the left until 24 before the brand. With
  // the right edge at 1170 and a brand that ends at 400, it has 746.
  const subjectPlace = { x: right, y: CONTENT_TOP + 2, width: right - brandEnd - 24 }
  drawLabel(report, texts.subject, subjectPlace, sans(12, 900, 'accent'), 'right')
  const counter = `${texts.position.number} / ${texts.position.total}`
  const counterStyle = sans(layout.counterSize, 700, 'faint')
  drawText(report, counter, right, CONTENT_TOP + 24, counterStyle, 'right')
  drawRule(report, MARGIN, CONTENT_TOP + layout.ruleY, report.width, 'softLine')
  // Moves on from a fixed height, not from what was drawn, so the content begins at the same place
  // whatever the length of the texts.
  report.y = CONTENT_TOP + layout.height
}

/** Answers where the name ends. */
function drawCustomerSide(
  report: PdfReportRenderer,
  { logo, name, kindLine }: HeaderLayout['customer'],
  brandName: string,
  kind: string,
): number {
  // The logo helper answers where the text begins; the name and the kind line share that x.
  const x = drawCustomerLogo(report, MARGIN, CONTENT_TOP + 3, logo)
  const text = truncateText(brandName, name.length)
  const style = sans(name.size, 900, 'dark')
  drawText(report, text, x, CONTENT_TOP + 5, style)
  drawText(report, kind, x, CONTENT_TOP + kindLine.y, sans(kindLine.size, kindLine.weight, 'faint'))
  // Measures the cut name, not the full one. The kind line below takes no part in the result, even
  // where it is the longer of the two.
  return x + report.measure(text, style)
}

/** Answers where the wordmark ends. */
function drawProductSide(
  report: PdfReportRenderer,
  { mark, wordmark, kindLine }: HeaderLayout['product'],
  kind: string,
): number {
  const style = sans(kindLine.size, 900, 'faint')
  // The mark begins 12 above the content, while the texts beside it count from CONTENT_TOP.
  drawLogoMark(report, { x: MARGIN, y: CONTENT_TOP - 12, ...mark })
  drawText(report, kind, MARGIN + kindLine.x, CONTENT_TOP + kindLine.y, style)
  return drawWordmark(report, MARGIN + wordmark.x, CONTENT_TOP + wordmark.y, wordmark.size)
}
