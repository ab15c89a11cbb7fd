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
  let printed: readonly number[] = []
  for (let pass = 1; ; pass += 1) {
    const { report, startPages } = renderPdfReportPass(request, setting, printed)
    if (pass === MOST_PASSES || startPages.join() === printed.join()) return report
    printed = startPages
  }
}

function renderPdfReportPass(
  request: PdfExportRequest,
  setting: ReportSetting,
  printedStartPages: readonly number[],
) {
  const report = new PdfReportRenderer(setting)
  const groups = groupDocumentsByCategory(request.details)
  drawCover(report, request)
  drawContents(report, groups.flat(), printedStartPages)
  const startPages = drawDocumentGroups(report, groups)
  drawFooters(report)
  return { report, startPages }
}
