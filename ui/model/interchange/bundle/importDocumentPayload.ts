import type { DocumentPayload } from '../../../../contract/api/documents.ts'
import type {
  BodyFieldRowBody,
  BodyFormat,
  HeaderRowBody,
  ParameterRowBody,
} from '../../../../contract/api/rows.ts'
import { translate } from '../../../core/language/translate.ts'
import { fieldRowsToJson } from '../../bodyFields.ts'
import type { ExportDocument, ExportField, ExportHeader, ExportParameter } from './exportBundle.ts'

/** The document of an export as a new one. Rows keep the order of the file, not its numbers; headers depend on the place. */
export function importDocumentPayload(
  document: ExportDocument,
  place: Pick<DocumentPayload, 'categoryId' | 'sortOrder' | 'headers'>,
): DocumentPayload {
  const { requestBodyFormat, responseBodyFormat } = document
  const requestFields = fieldRows(requestBodyFormat, document.requestFields)
  return {
    ...place,
    title: document.title.trim() || translate('제목 없는 문서'),
    description: document.description ?? '',
    documentType: 'API',
    content: '',
    method: document.method,
    endpoint: document.endpoint.trim() || '/new-endpoint',
    status: document.status,
    expectedLatestVersionNumber: null,
    pathParameters: document.pathParameters.map(importParameterRow),
    queryParameters: document.queryParameters.map(importParameterRow),
    requestBodyFormat,
    // As the editor stores it.
    requestBodyRaw:
      requestBodyFormat === 'JSON'
        ? fieldRowsToJson(requestFields).pretty
        : rawText(requestBodyFormat, document.requestBodyRaw),
    requestFields,
    responseBodyFormat,
    responseBodyRaw: rawText(responseBodyFormat, document.responseBodyRaw),
    responseFields: fieldRows(responseBodyFormat, document.responseFields),
    errorResponses: document.errorResponses.map((response, sortOrder) => ({
      statusCode: response.statusCode,
      title: response.title ?? '',
      description: response.description ?? '',
      sortOrder,
      fields: fieldRows(responseBodyFormat, response.fields),
      bodyRaw: rawText(responseBodyFormat, response.bodyRaw),
    })),
  }
}

export function importHeaderRow(row: ExportHeader, sortOrder: number): HeaderRowBody {
  return {
    keyName: row.keyName.trim(),
    valueExample: row.valueExample ?? '',
    description: row.description ?? '',
    sortOrder,
  }
}

function importParameterRow(row: ExportParameter, sortOrder: number): ParameterRowBody {
  return {
    keyName: row.keyName.trim(),
    dataType: row.dataType,
    required: row.required,
    exampleValue: row.exampleValue ?? '',
    defaultValue: row.defaultValue ?? '',
    enumValues: row.enumValues ?? '',
    description: row.description ?? '',
    sortOrder,
  }
}

function importFieldRow(row: ExportField, sortOrder: number): BodyFieldRowBody {
  return {
    fieldName: row.fieldName.trim(),
    type: row.type,
    required: row.required,
    exampleValue: row.exampleValue ?? '',
    defaultValue: row.defaultValue ?? '',
    enumValues: row.enumValues ?? '',
    description: row.description ?? '',
    length: row.length ?? '',
    depth: row.depth,
    sortOrder,
  }
}

function fieldRows(format: BodyFormat, fields: readonly ExportField[]): BodyFieldRowBody[] {
  return format === 'JSON' ? fields.map(importFieldRow) : []
}

function rawText(format: BodyFormat, text: string | null): string {
  return format === 'XML' ? (text ?? '') : ''
}
