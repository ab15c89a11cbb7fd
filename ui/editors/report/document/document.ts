import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import { translate } from '../../../core/language/translate.ts'
import { parseInterfaceContent } from '../../../model/interface/content.ts'
import { drawParagraph, drawSectionTitle } from '../blocks/paragraph.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { drawDocumentContinuationHeader, type Position } from '../frame/pageHeaders.ts'
import { drawGuideHtml } from '../guide/guideBlocks.ts'
import { drawInterfaceDocument } from '../interface/specification.ts'
import { drawApiSections } from './apiSections.ts'
import { drawDocumentHead } from './documentHead.ts'

/** Begins a new page, and answers its number. */
export function drawDocument(
  report: PdfReportRenderer,
  detail: PublishedDocumentDetail,
  position: Position,
): number {
  const continued = (label: string, drawBody: () => void) =>
    report.withContinuationHeader(
      () => drawDocumentContinuationHeader(report, position, detail.title, label),
      drawBody,
    )

  report.addPage()
  const startPage = report.pages.length
  drawDocumentHead(report, detail, position)
  switch (detail.documentType) {
    case 'API':
      drawApiSections(report, detail)
      return startPage
    case 'TEXT':
      continued(translate('일반 문서 이어짐'), () => drawTextBody(report, detail.content))
      return startPage
    case 'INTERFACE':
      continued(translate('인터페이스 명세 이어짐'), () =>
        drawInterfaceDocument(report, parseInterfaceContent(detail.content)),
      )
      return startPage
  }
}

function drawTextBody(report: PdfReportRenderer, content: string): void {
  const guide = report.readGuide(content, 'document')
  drawSectionTitle(report, translate('본문'))
  if (guide.html) drawGuideHtml(report, guide)
  else drawParagraph(report, translate('등록된 본문이 없습니다.'), 17, 'faint')
}
