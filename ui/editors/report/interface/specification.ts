/*
 * Draws an interface specification from start to end: general information, the two systems, the
 * header tables, the field comparison and the payload samples. All parts write to one report and
 * go on from its cursor, so the order of the calls is the order of the document. The tables flow
 * on after each other, while the two comparisons each begin on a new page.
 */
import { translate } from '../../../core/language/translate.ts'
import type {
  InterfaceHeaderRow,
  InterfaceMetadata,
  InterfaceSpecContent,
  InterfaceSystem,
} from '../../../model/interface/content.ts'
import { drawInfoBox } from '../blocks/infoBox.ts'
import { drawParagraph, drawSectionTitle } from '../blocks/paragraph.ts'
import { drawTable } from '../blocks/table.ts'
import { displayValue, requiredLabel } from '../blocks/textValues.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { drawInterfaceFieldComparison } from './fieldComparison.ts'
import { drawInterfacePayloadComparison } from './payloadComparison.ts'

export function drawInterfaceDocument(report: PdfReportRenderer, spec: InterfaceSpecContent): void {
  drawGeneralInformation(report, spec.metadata)
  drawSystems(report, spec.sourceSystem, spec.targetSystem)

  const rule = translate('수신 시스템이 정의하고 송신 시스템이 요청 시 적용하는 헤더입니다.')
  drawSectionTitle(report, translate('요청 헤더 규칙'))
  // Keeps the explanation from being parted from the table it introduces.
  report.keepWithNext(() => drawParagraph(report, rule, 16, 'muted'))
  drawHeaderTable(report, spec.requestHeaders)
  // The response headers are optional and vanish with their title when no row is filled. The
  // request headers appear in any case, with a sentence in place of rows if need be.
  if (spec.responseHeaders.some(isFilled)) {
    drawSectionTitle(report, translate('응답 헤더'))
    drawHeaderTable(report, spec.responseHeaders)
  }

  drawInterfaceFieldComparison(report, spec.requestMappings, spec.responseMappings)
  drawInterfacePayloadComparison(report, spec.requestSample, spec.responseSample)
}

function drawGeneralInformation(report: PdfReportRenderer, metadata: InterfaceMetadata): void {
  // Each half goes through displayValue separately, so one blank value does not affect how the
  // other is shown.
  const pair = (first: string, second: string) => `${displayValue(first)} / ${displayValue(second)}`
  drawSectionTitle(report, translate('기본 정보'))
  drawInfoBox(report, [
    [translate('Interface ID / 명세명'), pair(metadata.interfaceId, metadata.interfaceName)],
    [translate('업무 / Method'), pair(metadata.businessDomain, metadata.method)],
    ['I/F Pattern', displayValue(metadata.pattern)],
    ['Event', pair(metadata.eventType, metadata.eventMode)],
    [translate('실행 주기'), displayValue(metadata.schedule)],
  ])
}

function drawSystems(
  report: PdfReportRenderer,
  source: InterfaceSystem,
  target: InterfaceSystem,
): void {
  // The order here must match the column titles below, after the first column, which names the
  // direction. A system property added here needs a title and a width too.
  const cellsOf = ({ name, protocol, adapter, objectType, operation, owner }: InterfaceSystem) =>
    [name, protocol, adapter, objectType, operation, owner].map((value) => displayValue(value))
  drawSectionTitle(report, translate('연동 시스템'))
  // The second entry of each column is its share of the width; the seven add up to 1, so widening
  // one means narrowing another.
  drawTable(
    report,
    [
      [translate('구분'), 0.09],
      [translate('시스템명'), 0.2],
      ['Protocol', 0.12],
      ['Adapter', 0.11],
      ['Object Type', 0.13],
      ['Operation', 0.2],
      [translate('담당자'), 0.15],
    ],
    [
      [translate('송신'), ...cellsOf(source)],
      [translate('수신'), ...cellsOf(target)],
    ],
  )
}

/**
 * Serves both kinds of header. The sentence for an empty table speaks of request headers only,
 * which holds because the response table is drawn just when it has a filled row.
 */
function drawHeaderTable(report: PdfReportRenderer, headers: readonly InterfaceHeaderRow[]): void {
  drawTable(
    report,
    [
      [translate('헤더'), 0.25],
      [translate('값'), 0.26],
      [translate('필수'), 0.1],
      [translate('설명'), 0.39],
    ],
    headers
      .filter(isFilled)
      .map(({ name, value, required, description }) => [
        name,
        displayValue(value),
        requiredLabel(required),
        displayValue(description),
      ]),
    translate('등록된 요청 헤더가 없습니다.'),
  )
}

/**
 * The required mark alone does not fill a row, so one with nothing typed into it is left out.
 */
function isFilled({ name, value, description }: InterfaceHeaderRow): boolean {
  return (name + value + description).trim() !== ''
}
