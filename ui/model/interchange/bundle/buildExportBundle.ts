import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import type {
  BodyFieldRow,
  ErrorResponse,
  HeaderRow,
  HttpMethod,
  ParameterRow,
} from '../../../../contract/api/rows.ts'
import { compareInKorean } from '../../../core/display/koreanOrder.ts'
import { translate } from '../../../core/language/translate.ts'
import { categoryPathKey } from './categoryPaths.ts'
import {
  blankToNull,
  EXPORT_FORMAT_ID,
  EXPORT_FORMAT_VERSION,
  type ExportBundle,
  type ExportCategory,
  type ExportDocument,
  type ExportErrorResponse,
  type ExportField,
  type ExportHeader,
  type ExportParameter,
  type ExportSourceType,
} from './exportBundle.ts'

/** The format has no place for guide documents and interface specifications. */
export interface ApiDocumentDetail extends PublishedDocumentDetail {
  readonly method: HttpMethod
  readonly endpoint: string
}

export function isApiDocumentDetail(detail: PublishedDocumentDetail): detail is ApiDocumentDetail {
  return detail.method !== null && detail.endpoint !== null
}

interface ExportRequest {
  readonly sourceType: ExportSourceType
  readonly workspaceName: string
  /** The title of the document or the path of the category. */
  readonly label: string
  readonly categoryPath?: readonly string[]
  readonly details: readonly ApiDocumentDetail[]
}

export function buildExportBundle({
  sourceType,
  workspaceName,
  label,
  categoryPath = [],
  details,
}: ExportRequest): ExportBundle {
  return {
    format: EXPORT_FORMAT_ID,
    version: EXPORT_FORMAT_VERSION,
    exportedAt: new Date().toISOString(),
    source: {
      type: sourceType,
      workspaceName: workspaceName.trim() || 'Quorvane',
      label: label.trim() || translate('Quorvane 내보내기'),
      categoryPath: [...categoryPath],
      documentCount: details.length,
    },
    categories: exportCategories(details.filter(isInCategory)),
    uncategorizedDocuments: details.filter((detail) => !isInCategory(detail)).map(toExportDocument),
  }
}

function isInCategory({ categoryPath }: ApiDocumentDetail): boolean {
  return categoryPath.length > 0
}

/** One entry for each path; its settings are those that its first document carries. */
function exportCategories(details: readonly ApiDocumentDetail[]): ExportCategory[] {
  const categories = new Map<string, ExportCategory & { readonly documents: ExportDocument[] }>()
  for (const detail of details) {
    const key = categoryPathKey(detail.categoryPath)
    const document = toExportDocument(detail)
    const category = categories.get(key)
    if (category) {
      category.documents.push(document)
    } else {
      categories.set(key, {
        path: [...detail.categoryPath],
        baseUrl: blankToNull(detail.baseUrl),
        guideContent: blankToNull(detail.guideContent),
        headers: exportHeaders(detail.categoryHeaders),
        documents: [document],
      })
    }
  }
  return [...categories.values()]
}

function toExportDocument(detail: ApiDocumentDetail): ExportDocument {
  return {
    title: detail.title,
    description: blankToNull(detail.description),
    method: detail.method,
    endpoint: detail.endpoint,
    status: detail.status,
    pathParameters: exportParameters(detail.pathParameters),
    queryParameters: exportParameters(detail.queryParameters),
    headers: exportHeaders(detail.headers),
    requestBodyFormat: detail.requestBodyFormat,
    requestBodyRaw: blankToNull(detail.requestBodyRaw),
    requestFields: exportFields(detail.requestFields),
    responseBodyFormat: detail.responseBodyFormat,
    responseBodyRaw: blankToNull(detail.responseBodyRaw),
    responseFields: exportFields(detail.responseFields),
    errorResponses: detail.errorResponses.toSorted(compareSortOrder).map(exportErrorResponse),
    publishedAt: detail.publishedAt ?? null,
    versionNumber: detail.versionNumber ?? null,
  }
}

function exportParameters(rows: readonly ParameterRow[]): ExportParameter[] {
  return rows.toSorted(compareKeyNames).map((row) => ({
    keyName: row.keyName,
    dataType: row.dataType,
    required: row.required,
    exampleValue: blankToNull(row.exampleValue),
    defaultValue: blankToNull(row.defaultValue),
    enumValues: blankToNull(row.enumValues),
    description: blankToNull(row.description),
    sortOrder: row.sortOrder,
  }))
}

function exportHeaders(rows: readonly HeaderRow[]): ExportHeader[] {
  return rows.toSorted(compareKeyNames).map((row) => ({
    keyName: row.keyName,
    valueExample: blankToNull(row.valueExample),
    description: blankToNull(row.description),
    sortOrder: row.sortOrder,
  }))
}

function exportFields(rows: readonly BodyFieldRow[]): ExportField[] {
  return rows.toSorted(compareFieldNames).map((row) => ({
    fieldName: row.fieldName,
    type: row.type,
    required: row.required,
    exampleValue: blankToNull(row.exampleValue),
    defaultValue: blankToNull(row.defaultValue),
    enumValues: blankToNull(row.enumValues),
    description: blankToNull(row.description),
    length: blankToNull(row.length),
    depth: row.depth,
    sortOrder: row.sortOrder,
  }))
}

function exportErrorResponse(response: ErrorResponse): ExportErrorResponse {
  return {
    statusCode: response.statusCode,
    title: blankToNull(response.title),
    description: blankToNull(response.description),
    sortOrder: response.sortOrder,
    fields: exportFields(response.fields),
    bodyRaw: blankToNull(response.bodyRaw),
  }
}

interface Sorted {
  readonly sortOrder: number
}

function compareSortOrder(a: Sorted, b: Sorted): number {
  return a.sortOrder - b.sortOrder
}

function compareKeyNames(
  a: Sorted & { readonly keyName: string },
  b: Sorted & { readonly keyName: string },
): number {
  return compareSortOrder(a, b) || compareInKorean(a.keyName, b.keyName)
}

function compareFieldNames(
  a: Sorted & { readonly fieldName: string },
  b: Sorted & { readonly fieldName: string },
): number {
  return compareSortOrder(a, b) || compareInKorean(a.fieldName, b.fieldName)
}
