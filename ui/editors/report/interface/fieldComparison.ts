/*
 * Compares the fields an interface sends with those it gets back, in two columns that run on over
 * several pages. Mappings without content on the column's side are dropped, and the others are
 * laid out into rows of known height before any page is drawn. Each page then takes whole rows off
 * the front of its column until the next no longer fits. Row positions are relative, so a row can
 * land on whichever page has room.
 */
import { translate } from '../../../core/language/translate.ts'
import type { InterfaceField, InterfaceMappingRow } from '../../../model/interface/content.ts'
import { type PanelLine, stackRuns, type TextRun } from '../blocks/panel.ts'
import { drawRule, drawText } from '../blocks/shapes.ts'
import { displayValue, indentedName, requiredLabel } from '../blocks/textValues.ts'
import { wrapAtMost } from '../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { mono, sans, type TextStyle } from '../page/fonts.ts'
import {
  type ComparisonColumn,
  comparisonColumnWidth,
  drawComparisonPages,
  RESPONSE_COLOUR,
  type Side,
} from './comparisonPages.ts'

/** The fields that are sent beside those that come back, from a new page on. */
export function drawInterfaceFieldComparison(
  report: PdfReportRenderer,
  requestMappings: readonly InterfaceMappingRow[],
  responseMappings: readonly InterfaceMappingRow[],
): void {
  report.addPage()
  drawComparisonPages(
    report,
    { first: translate('요청·응답 데이터'), continued: translate('요청·응답 데이터 이어짐') },
    [
      fieldColumn(report, 'request', requestMappings),
      fieldColumn(report, 'response', responseMappings),
    ],
  )
}

/**
 * `field` decides which half of a mapping a column reads: the request shows the source, the
 * response the target.
 */
const SIDES = {
  request: { title: '요청 데이터 · 송신 필드', field: 'source', metaColour: 'accentStrong' },
  response: { title: '처리 결과 응답 · 수신 필드', field: 'target', metaColour: RESPONSE_COLOUR },
} as const

const INSET = 14

/** The `x` of a line counts from the left of its column. */
interface Row {
  readonly height: number
  readonly lines: readonly PanelLine[]
}

function fieldColumn(
  report: PdfReportRenderer,
  side: Side,
  mappings: readonly InterfaceMappingRow[],
): ComparisonColumn {
  const { title, field } = SIDES[side]
  // Measured once up front, so that filling a page only has to compare heights.
  const remaining = populatedInterfaceMappings(mappings, field).map((mapping) =>
    layoutInterfaceComparisonRow(report, textsOf(mapping[field], mapping.depth), side),
  )
  const notice =
    remaining.length === 0 ? '등록된 필드가 없습니다.' : '이전 페이지에서 필드 명세가 끝났습니다.'

  const fill = (x: number, top: number) => {
    if (remaining.length === 0) drawNotice(report, translate(notice), x, top)
    let y = top
    // A row is never split and must end 12 above the bottom. With rows of 82, a top of 100 and a
    // bottom of 300, two end at 182 and 264, but the third would end at 346, past 288, and waits
    // for the next page.
    for (let row = remaining[0]; row && y + row.height <= report.bottom - 12; row = remaining[0]) {
      drawInterfaceComparisonRow(report, row, x, y)
      y += row.height
      // Shortens the very array that drawComparisonPages checks to see whether the column is done.
      remaining.shift()
    }
  }
  // Also worked out before the first fill, so the header repeats the full number on every page
  // rather than what is left.
  const countText = translate('{0}개 필드', { 0: remaining.length })
  return { side, title: translate(title), countText, remaining, fill }
}

function drawNotice(report: PdfReportRenderer, text: string, x: number, top: number): void {
  drawText(report, text, x + INSET, top + 38, sans(11, 700, 'faint'))
  drawRule(report, x, top + 68, comparisonColumnWidth(report), 'softLine')
}

function drawInterfaceComparisonRow(
  report: PdfReportRenderer,
  { lines, height }: Row,
  x: number,
  top: number,
): void {
  // The lines carry offsets within the row, which become page positions only here.
  for (const line of lines) drawText(report, line.text, x + line.x, top + line.y, line.style)
  drawRule(report, x, top + height, comparisonColumnWidth(report), 'softLine')
}

/** Those that say something on the given side. */
function populatedInterfaceMappings(
  mappings: readonly InterfaceMappingRow[],
  side: 'source' | 'target',
): readonly InterfaceMappingRow[] {
  // A mapping that has only a type, a length or a key mark on this side counts as empty and gets
  // no row.
  return mappings.filter(({ [side]: { name, description, example } }) =>
    (name + description + example).trim(),
  )
}

type RowTexts = Readonly<Record<'name' | 'meta' | 'description' | 'example', string>>

function textsOf(field: InterfaceField, depth: number): RowTexts {
  // Blank lengths and unset keys come out as an empty string or false, which the filter below
  // removes together with their separator.
  const meta = [
    displayValue(field.type),
    field.length.trim() && translate('길이 {0}', { 0: field.length }),
    requiredLabel(field.required),
    field.primaryKey && 'PK',
  ]
  return {
    name: indentedName(displayValue(field.name), depth),
    meta: meta.filter(Boolean).join(' · '),
    description: displayValue(field.description),
    example: field.example.trim() && translate('예시  {0}', { 0: field.example }),
  }
}

function layoutInterfaceComparisonRow(report: PdfReportRenderer, texts: RowTexts, side: Side): Row {
  // Both layouts return the same kind of row, so the filling code need not know which was used.
  const layout = report.kind === 'INTERFACE' ? layoutCompactRow : layoutTallRow
  return layout(report, texts, side)
}

/** On a page that lies sideways the description stands beside the name. */
function layoutCompactRow(report: PdfReportRenderer, texts: RowTexts, side: Side): Row {
  const inner = comparisonColumnWidth(report) - 2 * INSET
  // Of an inner width of 400 the name gets 172; after a gap of 18 the description has the
  // remaining 210.
  const nameWidth = 0.43 * inner
  const left = runsIn(report, INSET, nameWidth)
  const right = runsIn(report, INSET + nameWidth + 18, inner - nameWidth - 18)
  const naming = stackRuns(23, [
    left(texts.name, sans(11, 900, 'text'), 20, 1),
    left(texts.meta, sans(9, 800, SIDES[side].metaColour), 16, 1),
  ])
  const meaning = stackRuns(23, [
    right(texts.description, sans(10, 600, 'muted'), 18, 2),
    right(texts.example, mono(9, 700, 'faint'), 16, 1),
  ])
  // The two stacks stand side by side, so the taller one sets the height, and never below 64.
  return {
    height: Math.max(64, Math.max(naming.height, meaning.height) + 24),
    lines: [...naming.lines, ...meaning.lines],
  }
}

function layoutTallRow(report: PdfReportRenderer, texts: RowTexts, side: Side): Row {
  const run = runsIn(report, INSET, comparisonColumnWidth(report) - 2 * INSET)
  // All four texts share one stack over the full width. The cap on lines for each also limits how
  // tall a row can grow, which matters because rows are not split.
  const { lines, height } = stackRuns(28, [
    run(texts.name, sans(12, 900, 'text'), 23, 2),
    run(texts.meta, sans(10, 800, SIDES[side].metaColour), 19, 2),
    run(texts.description, sans(11, 600, 'muted'), 20, 2),
    run(texts.example, mono(10, 700, 'faint'), 19, 2),
  ])
  return { height: Math.max(82, height + 28), lines }
}

/**
 * Fixes the place and width of a column of text, so that the layouts name only what differs from
 * run to run. An empty text yields no lines.
 */
function runsIn(report: PdfReportRenderer, x: number, width: number) {
  return (text: string, style: TextStyle, lineHeight: number, mostLines: number): TextRun => {
    const lines = text ? wrapAtMost(report, mostLines, text, width, style) : []
    return { spaceBefore: 0, lines, x, lineHeight, style }
  }
}
