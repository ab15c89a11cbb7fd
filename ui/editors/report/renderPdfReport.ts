import { brandOf } from './frame/branding.ts'
import { drawFooters } from './frame/footer.ts'
import { PdfReportRenderer, type ReportSetting } from './frame/PdfReportRenderer.ts'
import { createGuideReader } from './guide/guideReader.ts'
import { drawContents } from './opening/contents.ts'
import { drawCover } from './opening/cover.ts'
import { drawDocumentGroups, groupDocumentsByCategory } from './opening/documentGroups.ts'
import type { Size } from './page/drawing.ts'
import type { TextMeasurer } from './page/fonts.ts'
import { type PdfExportRequest, reportKindOf } from './request.ts'

const MOST_PASSES = 6

/**
 * Lays the report out until its contents name the pages on which its documents begin. It never
 * waits, so all of it is in one language.
 */
export function renderPdfReport(
  request: PdfExportRequest,
  logo: Size | null,
  measure: TextMeasurer,
): PdfReportRenderer {
  const setting: ReportSetting = {
    kind: reportKindOf(request.details),
    brand: brandOf(request, logo),
    measure,
    readGuide: createGuideReader(),
  }
  const groups = groupDocumentsByCategory(request.details)
  // The documents look the same wherever they begin, so only the opening takes several passes.
  const body = new PdfReportRenderer(setting)
  const startsBehindCover = drawDocumentGroups(body, groups)
  let printed: readonly number[] = []
  for (let pass = 1; ; pass += 1) {
    const report = renderPdfReportPass(request, setting, groups.flat(), printed)
    const startPages = startsBehindCover.map((start) => start + report.pages.length - 1)
    if (pass === MOST_PASSES || startPages.join() === printed.join()) {
      report.append(body)
      drawFooters(report)
      return report
    }
    printed = startPages
  }
}

/** Only the cover and the contents depend on the pass before. */
function renderPdfReportPass(
  request: PdfExportRequest,
  setting: ReportSetting,
  details: PdfExportRequest['details'],
  printedStartPages: readonly number[],
): PdfReportRenderer {
  const report = new PdfReportRenderer(setting)
  drawCover(report, request)
  drawContents(report, details, printedStartPages)
  return report
}
