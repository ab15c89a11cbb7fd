import type { GuideTrailEntry } from '../../../../contract/api/categories.ts'
import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import { translate } from '../../../core/language/translate.ts'
import { drawBarredBox, drawText, drawTextLines, fullWidth } from '../blocks/shapes.ts'
import { wrapAtMost } from '../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { drawCategoryGuidePageHeader, type Position } from '../frame/pageHeaders.ts'
import { drawGuideHtml } from '../guide/guideBlocks.ts'
import type { Guide } from '../guide/guideReader.ts'
import { sans } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'

interface ReportCategoryGuide {
  readonly label: string
  readonly guide: Guide
}

/** For each category, the texts of its guide that the report has already. */
export type DrawnGuides = Map<string, Set<string>>

/** The guides that are not among `drawn`, and are from now on. */
export function collectCategoryGuides(
  report: PdfReportRenderer,
  details: readonly PublishedDocumentDetail[],
  drawn: DrawnGuides,
): ReportCategoryGuide[] {
  return details.flatMap(categoryGuidesOf).flatMap((entry) => {
    const guide = report.readGuide(entry.guideContent, 'category')
    const category = `${entry.categoryId}:${entry.categoryPath.join('>')}`
    const texts = drawn.get(category) ?? new Set()
    if (!guide.html || texts.has(guide.html)) return []
    drawn.set(category, texts.add(guide.html))
    return [{ label: categoryGuideLabel(entry), guide }]
  })
}

export function drawCategoryGuides(
  report: PdfReportRenderer,
  guides: readonly ReportCategoryGuide[],
): void {
  for (const [index, { label, guide }] of guides.entries()) {
    const position = { number: index + 1, total: guides.length }
    report.addPage()
    drawCategoryGuidePageHeader(report, position)
    drawCategoryGuideIntro(report, label, position)
    drawGuideHtml(report, guide)
  }
}

type CategoryGuide = Omit<GuideTrailEntry, 'sortOrder'>

function categoryGuidesOf(detail: PublishedDocumentDetail): readonly CategoryGuide[] {
  const { categoryGuides, categoryPath, guideContent } = detail
  if (categoryGuides.length > 0) return categoryGuides
  const categoryName = categoryPath.at(-1) ?? '현재 카테고리'
  return [{ categoryId: -1, categoryName, categoryPath, guideContent }]
}

function categoryGuideLabel({ categoryPath, categoryName }: CategoryGuide): string {
  return categoryPath.join(' > ') || categoryName || translate('카테고리 안내')
}

function drawCategoryGuideIntro(
  report: PdfReportRenderer,
  label: string,
  position: Position,
): void {
  const style = sans(20, 900, 'text')
  const lines = wrapAtMost(report, 3, label, report.width - 44, style)
  const height = 92 + 38 * lines.length
  const counter = translate('카테고리 안내 {0} / {1}', { 0: position.number, 1: position.total })
  drawBarredBox(report, fullWidth(report, height), 'panel', 5)
  drawText(report, counter, MARGIN + 22, report.y + 30, sans(13, 900, 'faint'))
  drawTextLines(report, lines, MARGIN + 22, report.y + 72, 38, style)
  report.y += height + 34
}
