/*
 * Draws the bottom line of the report's pages: the customer's or the product's brand on the left,
 * the page number on the right. It goes through the pages that exist at the time of the call, so
 * it has to run after the last page is added; a later page would get no footer.
 */
import { getCurrentAppLanguage } from '../../../core/language/languageStore.ts'
import { translate } from '../../../core/language/translate.ts'
import { drawRule, drawText } from '../blocks/shapes.ts'
import { truncateText } from '../blocks/textValues.ts'
import { sans } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'
import { drawCustomerLogo, drawWordmark, POWERED_BY } from './branding.ts'
import type { PdfReportRenderer } from './PdfReportRenderer.ts'
import { REPORT_TEXTS } from './reportTexts.ts'

export function drawFooters(report: PdfReportRenderer): void {
  for (const [index, page] of report.pages.entries()) {
    // Numbers follow the order of the pages, the first being 1.
    report.onPage(page, () => drawFooter(report, index + 1))
  }
}

function drawFooter(report: PdfReportRenderer, pageNumber: number): void {
  const { brand, format } = report
  const y = format.height - 34
  drawRule(report, MARGIN, format.height - 64, report.width, 'softLine')
  if (brand.owner === 'customer') drawCustomerBrand(report, brand.name, y)
  else drawProductBrand(report, y)
  drawText(report, String(pageNumber), format.width - MARGIN, y, sans(15, 700, 'faint'), 'right')
}

function drawCustomerBrand(report: PdfReportRenderer, fullName: string, y: number): void {
  const name = truncateText(fullName, 32)
  const style = sans(14, 900, 'dark')
  const x = drawCustomerLogo(report, MARGIN, y - 0.3 * 22, { width: 170, height: 22, gap: 14 })
  drawText(report, name, x, y, style)
  if (!report.brand.namesProduct) return
  // The measured name is the cut one in its printed style, so these words stand 18 after what the
  // reader sees, however long the full name is.
  drawText(report, POWERED_BY, x + report.measure(name, style) + 18, y, sans(11, 600, 'faint'))
}

function drawProductBrand(report: PdfReportRenderer, y: number): void {
  const style = sans(13, 600, 'faint')
  const createdIn = translate('에서 생성됨')
  // Both helpers take the x where they begin and answer where they end, so nesting the calls sets
  // either order.
  const drawName = (x: number) => drawWordmark(report, x, y, 18)
  const drawWords = (x: number) => {
    drawText(report, createdIn, x, y, style)
    return x + report.measure(createdIn, style)
  }
  // Korean puts the words after the name, English before it.
  const end =
    getCurrentAppLanguage() === 'ko'
      ? drawWords(drawName(MARGIN) + 8)
      : drawName(drawWords(MARGIN) + 8)
  drawText(report, translate(REPORT_TEXTS[report.kind].footerTagline), end + 42, y, style)
}
