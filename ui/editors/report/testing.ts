import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import type { PdfReportRenderer } from './frame/PdfReportRenderer.ts'
import type { Area, Box, ReportPage, Size, Text } from './page/drawing.ts'
import type { TextMeasurer } from './page/fonts.ts'
import { MARGIN } from './page/pageFormat.ts'
import { renderPdfReport } from './renderPdfReport.ts'
import type { PdfExportRequest } from './request.ts'

/** As wide as the widest real fonts; as there, Korean, monospace and bold take more room. */
export const countingMeasurer: TextMeasurer = (text, { size, family, weight }) => {
  const latin = family === 'mono' ? 0.66 : 0.5 + weight / 8000
  let width = 0
  for (const character of text) width += size * (character > '\u2fff' ? 1 : latin)
  return width
}

export function aRequest(
  details: readonly PublishedDocumentDetail[],
  values: Partial<PdfExportRequest> = {},
): PdfExportRequest {
  const names = { workspaceName: 'Shop', label: 'Orders', categoryPath: [] }
  return { sourceType: 'CATEGORY', ...names, details, ...values }
}

export function layOut(request: PdfExportRequest, logo: Size | null = null): PdfReportRenderer {
  return renderPdfReport(request, logo, countingMeasurer)
}

export function textsOn(...pages: readonly (ReportPage | undefined)[]): string[] {
  return pages.flatMap((page) => (page ? textDrawingsOn(page) : [])).map(({ text }) => text)
}

export function textDrawingsOn(page: ReportPage): Text[] {
  return page.drawings.filter((drawing) => drawing.kind === 'text')
}

export function boxesOn(page: ReportPage): Box[] {
  return page.drawings.filter((drawing) => drawing.kind === 'box')
}

/** Every text that leaves its page, crosses the edge of a box or touches another text. */
export function misplacedTexts({ pages, width, format }: PdfReportRenderer): string[] {
  const content = { x: MARGIN, y: 0, width, height: format.height - 64 }
  const footer = { ...content, y: content.height, height: 64 }
  return pages.flatMap((page, index) => {
    const texts = textDrawingsOn(page).map((text) => ({ ...text, ...inkOf(text) }))
    // Without the tinted band, on which the headers lie.
    const boxes = boxesOn(page).filter(({ x }) => x > 0)
    return texts
      .filter(
        (text) =>
          !(holds(content, text) || holds(footer, text)) ||
          boxes.some((box) => touch(box, text) && !holds(box, text)) ||
          texts.some((other) => other !== text && touch(other, text)),
      )
      .map(({ text }) => `page ${index + 1}: ${text}`)
  })
}

/** A little smaller than it is, so that neighbours and rounding do not count. */
function inkOf({ text, x, y, style }: Text): Area {
  const height = 0.7 * style.size
  return { x: x + 0.01, y: y - height, width: countingMeasurer(text, style) - 0.02, height }
}

function touch(a: Area, b: Area): boolean {
  return a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height
}

function holds(outer: Area, inner: Area): boolean {
  return (
    inner.x >= outer.x &&
    inner.y >= outer.y &&
    inner.x + inner.width <= outer.x + outer.width &&
    inner.y + inner.height <= outer.y + outer.height
  )
}
