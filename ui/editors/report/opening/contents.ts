import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import { translate } from '../../../core/language/translate.ts'
import { parseInterfaceContent } from '../../../model/interface/content.ts'
import { drawSectionTitle } from '../blocks/paragraph.ts'
import { drawTable, NUMBER_LABEL } from '../blocks/table.ts'
import { displayValue, reportCategoryPathText } from '../blocks/textValues.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import type { PdfReportKind } from '../request.ts'

/** `details` and `startPages` are in the order in which the documents are drawn. */
export function drawContents(
  report: PdfReportRenderer,
  details: readonly PublishedDocumentDetail[],
  startPages: readonly number[],
): void {
  const entries = details.map((detail, index) => entryOf(detail, index, startPages[index]))
  const hasCategories = new Set(entries.map(({ category }) => category)).size > 1
  const layouts = report.kind === 'TEXT' ? TEXT_COLUMNS : OTHER_COLUMNS
  const shares = hasCategories ? layouts.severalCategories : layouts.oneCategory
  const columns = Object.entries(shares) as [keyof Entry, number][]
  const labels = labelsOf(report.kind)
  report.addPage()
  drawSectionTitle(report, translate('목차'))
  drawTable(
    report,
    columns.map(([name, share]) => [labels[name], share]),
    entries.map((entry) => columns.map(([name]) => entry[name])),
  )
}

type Entry = Readonly<Record<'number' | 'category' | 'type' | 'title' | 'target' | 'start', string>>

type ColumnShares = Record<
  'severalCategories' | 'oneCategory',
  Partial<Record<keyof Entry, number>>
>

const TEXT_COLUMNS: ColumnShares = {
  severalCategories: { number: 0.09, category: 0.31, title: 0.42, start: 0.18 },
  oneCategory: { number: 0.1, title: 0.62, start: 0.28 },
}

const OTHER_COLUMNS: ColumnShares = {
  severalCategories: {
    number: 0.09,
    category: 0.22,
    type: 0.1,
    title: 0.24,
    target: 0.25,
    start: 0.1,
  },
  oneCategory: { number: 0.09, type: 0.11, title: 0.3, target: 0.35, start: 0.15 },
}

function labelsOf(kind: PdfReportKind): Entry {
  const soleTarget = kind === 'INTERFACE' ? 'Method / I/F Pattern' : 'Endpoint'
  return {
    number: NUMBER_LABEL,
    category: translate('카테고리'),
    type: translate('유형'),
    title: translate('문서명'),
    target: kind === 'MIXED' ? translate('Endpoint / 연동') : soleTarget,
    start: translate('시작'),
  }
}

function entryOf(detail: PublishedDocumentDetail, index: number, startPage?: number): Entry {
  return {
    number: String(index + 1),
    category: reportCategoryPathText(detail.categoryPath),
    title: detail.title,
    start: `p.${startPage ?? '0000'}`,
    ...typeAndTarget(detail),
  }
}

function typeAndTarget(detail: PublishedDocumentDetail): Pick<Entry, 'type' | 'target'> {
  switch (detail.documentType) {
    case 'API':
      return { type: detail.method ?? '', target: detail.endpoint ?? '' }
    case 'TEXT':
      return { type: 'TEXT', target: translate('일반 문서') }
    case 'INTERFACE': {
      const { method, pattern } = parseInterfaceContent(detail.content).metadata
      const target = `${method} · ${displayValue(pattern, translate('Pattern 미지정'))}`
      return { type: 'I/F', target }
    }
  }
}
