import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import { groupBy } from '../../../../contract/groupBy.ts'
import { translate } from '../../../core/language/translate.ts'
import { drawDocument } from '../document/document.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { collectCategoryGuides, type DrawnGuides, drawCategoryGuides } from './categoryGuides.ts'

/** The documents of one category. */
type Group = readonly PublishedDocumentDetail[]

/** In the order in which each category first appears. */
export function groupDocumentsByCategory(details: Group): Group[] {
  const groups = groupBy(
    details,
    ({ categoryPath }) => categoryPath.join('\u001f') || translate('미분류'),
  )
  return [...groups.values()]
}

/** Each group after the guides that no earlier one had. Answers the first page of every document. */
export function drawDocumentGroups(report: PdfReportRenderer, groups: readonly Group[]): number[] {
  const total = groups.flat().length
  const drawn: DrawnGuides = new Map()
  const startPages: number[] = []
  for (const group of groups) {
    drawCategoryGuides(report, collectCategoryGuides(report, group, drawn))
    for (const detail of group) {
      startPages.push(drawDocument(report, detail, { number: startPages.length + 1, total }))
    }
  }
  return startPages
}
