import type { DocumentBody } from '../../../../contract/api/documents.ts'
import type {
  BodyFieldRow,
  BodyFieldRowBody,
  BodyFormat,
  ErrorResponse,
  HeaderRow,
  ParameterRow,
} from '../../../../contract/api/rows.ts'
import { translate } from '../../../core/language/translate.ts'
import { nothingLeft } from '../../../core/nothingLeft.ts'
import { drawCodeBlock } from '../blocks/codeBlock.ts'
import { drawSectionTitle } from '../blocks/paragraph.ts'
import { drawBox, drawText, drawTextLines, fullWidth } from '../blocks/shapes.ts'
import { drawTable, type TableColumn } from '../blocks/table.ts'
import { displayValue, indentedName, requiredLabel } from '../blocks/textValues.ts'
import { wrapAtMost } from '../blocks/wrapText.ts'
import type { PdfReportRenderer } from '../frame/PdfReportRenderer.ts'
import { sans } from '../page/fonts.ts'
import { MARGIN } from '../page/pageFormat.ts'

/** Without what stands at the head of every document, and what only the other types have. */
type Sections = Omit<
  DocumentBody,
  'title' | 'documentType' | 'method' | 'endpoint' | 'description' | 'content'
>

/** Each only if it has content. */
export function drawApiSections(report: PdfReportRenderer, sections: Sections): void {
  const {
    pathParameters,
    queryParameters,
    headers,
    requestBodyFormat,
    requestFields,
    requestBodyRaw,
    responseBodyFormat,
    responseFields,
    responseBodyRaw,
    errorResponses,
    ...others
  } = sections
  nothingLeft(others)
  drawParameters(report, translate('경로 파라미터'), pathParameters)
  drawParameters(report, translate('쿼리 파라미터'), queryParameters)
  drawHeaders(report, headers)
  drawBodySection(report, translate('요청 본문'), {
    format: requestBodyFormat,
    fields: requestFields,
    raw: requestBodyRaw,
  })
  drawBodySection(report, translate('응답 본문'), {
    format: responseBodyFormat,
    fields: responseFields,
    raw: responseBodyRaw,
  })
  drawErrorResponses(report, errorResponses)
}

function drawParameters(
  report: PdfReportRenderer,
  title: string,
  rows: readonly ParameterRow[],
): void {
  if (rows.length === 0) return
  drawSectionTitle(report, title)
  drawTable(
    report,
    columns(['이름', 0.22], ['타입', 0.13], ['필수', 0.1], ['예시/기본/Enum', 0.25], ['설명', 0.3]),
    rows.map(parameterCells),
  )
}

function parameterCells(row: Omit<ParameterRow, 'id' | 'location' | 'sortOrder'>): string[] {
  const { keyName, dataType, required, description, ...details } = row
  const { exampleValue, defaultValue, enumValues, ...others } = details
  nothingLeft(others)
  return [
    keyName,
    dataType,
    requiredLabel(required),
    exampleCell({ exampleValue, defaultValue, enumValues, length: '' }),
    displayValue(description),
  ]
}

function drawHeaders(report: PdfReportRenderer, rows: readonly HeaderRow[]): void {
  if (rows.length === 0) return
  drawSectionTitle(report, translate('요청 헤더'))
  drawTable(
    report,
    columns(['헤더', 0.28], ['값 예시', 0.32], ['설명', 0.4]),
    rows.map(headerCells),
  )
}

function headerCells(row: Omit<HeaderRow, 'id' | 'sortOrder'>): string[] {
  const { keyName, valueExample, description, ...others } = row
  nothingLeft(others)
  return [keyName, displayValue(valueExample), displayValue(description)]
}

interface Body {
  readonly format: BodyFormat
  readonly fields: readonly BodyFieldRow[]
  readonly raw: string
}

function drawBodySection(report: PdfReportRenderer, title: string, body: Body): void {
  const { format, fields } = body
  // As stored: the comments of an XML body are the only place where a report has its descriptions.
  const code = format === 'NONE' ? '' : body.raw.trim()
  if (fields.length === 0 && !code) return
  drawSectionTitle(report, `${title} · ${format}`)
  if (fields.length === 0) {
    drawCodeBlock(report, code)
    return
  }
  drawTable(
    report,
    columns(
      ['필드', 0.25],
      ['타입', 0.12],
      ['필수', 0.1],
      ['예시/기본/Enum', 0.25],
      ['설명', 0.28],
    ),
    fields.map((field) => [
      ...fieldCells(field),
      exampleCell(field),
      displayValue(field.description),
    ]),
  )
}

function drawErrorResponses(report: PdfReportRenderer, responses: readonly ErrorResponse[]): void {
  if (responses.length === 0) return
  drawSectionTitle(report, translate('오류 응답::many'))
  for (const response of responses) drawErrorResponse(report, response)
}

function drawErrorResponse(report: PdfReportRenderer, response: ErrorResponse): void {
  const { fields, bodyRaw, ...heading } = response
  const code = bodyRaw.trim()
  if (fields.length === 0 && !code) {
    drawErrorBanner(report, heading)
    return
  }
  report.keepWithNext(() => drawErrorBanner(report, heading))
  if (fields.length === 0) {
    drawCodeBlock(report, code)
    return
  }
  drawTable(
    report,
    columns(['필드', 0.28], ['타입', 0.14], ['필수', 0.1], ['설명', 0.48]),
    fields.map((field) => [...fieldCells(field), displayValue(field.description)]),
  )
}

/** Its body stands below. */
type ErrorHeading = Omit<ErrorResponse, 'id' | 'sortOrder' | 'fields' | 'bodyRaw'>

function drawErrorBanner(report: PdfReportRenderer, response: ErrorHeading): void {
  const { statusCode, title, description, ...others } = response
  nothingLeft(others)
  const x = MARGIN + 18
  const width = report.width - 40
  const style = sans(14, 600, 'muted')
  const lines = wrapAtMost(report, 2, displayValue(description), width, style)
  report.ensureSpace(120)
  // With two lines all begins higher, or the second would lie below the box.
  const [titleY, textY] = lines.length > 1 ? [30, 57] : [40, 72]
  const headingStyle = sans(17, 900, 'warning')
  const wholeHeading = `${statusCode ?? 'ERROR'} · ${displayValue(title, translate('오류 응답'))}`
  const [heading = ''] = wrapAtMost(report, 1, wholeHeading, width, headingStyle)
  drawBox(report, fullWidth(report, 96), { fill: 'warningSoft', outline: '#fed7aa' })
  drawText(report, heading, x, report.y + titleY, headingStyle)
  drawTextLines(report, lines, x, report.y + textY, 28, style)
  report.y += 116
}

function columns(...korean: readonly TableColumn[]): TableColumn[] {
  return korean.map(([label, share]) => [translate(label), share])
}

function fieldCells({ fieldName, depth, type, required }: BodyFieldRow): string[] {
  return [indentedName(fieldName, depth), type, requiredLabel(required)]
}

/** What a row says without a column of its own. */
type Details = Omit<
  BodyFieldRowBody,
  'fieldName' | 'type' | 'required' | 'description' | 'depth' | 'sortOrder'
>

function exampleCell(row: Details): string {
  const lines: Readonly<Record<keyof Details, string>> = {
    exampleValue: row.exampleValue && translate('예: {0}', { 0: row.exampleValue }),
    defaultValue: row.defaultValue && translate('기본: {0}', { 0: row.defaultValue }),
    enumValues: row.enumValues && `Enum: ${row.enumValues}`,
    length: row.length && translate('길이: {0}', { 0: row.length }),
  }
  return Object.values(lines).filter(Boolean).join('\n') || '-'
}
