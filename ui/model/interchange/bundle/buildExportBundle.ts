/*
 * Builds the bundle that an export writes, from the details of published documents. Documents with
 * a category are grouped by placeDocuments and then converted category by category, while those
 * without one go into a list of their own. Both ways end in the same conversion, which copies
 * named properties, puts rows in a fixed order and turns blank optional texts into null. The input
 * is left as it was, because sorting is done on copies.
 */
import type {
  CategoryPreview,
  PublishedDocumentDetail,
} from '../../../../contract/api/published.ts'
import type {
  BodyFieldRow,
  ErrorResponse,
  HeaderRow,
  HttpMethod,
  ParameterRow,
} from '../../../../contract/api/rows.ts'
import { compareInKorean } from '../../../core/display/koreanOrder.ts'
import { translate } from '../../../core/language/translate.ts'
import { byListPosition } from '../../records.ts'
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
import { categoryIdOf, type PlacedCategory, placeDocuments } from './placeDocuments.ts'

/** The format has no place for guide documents and interface specifications. */
export interface ApiDocumentDetail extends PublishedDocumentDetail {
  /**
   * Both are narrowed from nullable, so the conversion can copy them without a check.
   */
  readonly method: HttpMethod
  readonly endpoint: string
}

/**
 * Callers need this guard to get from published details to what the export accepts. One null among
 * the two is enough to rule a detail out.
 */
export function isApiDocumentDetail(detail: PublishedDocumentDetail): detail is ApiDocumentDetail {
  return detail.method !== null && detail.endpoint !== null
}

interface ExportRequest {
  readonly sourceType: ExportSourceType
  readonly workspaceName: string
  /** The title of the document or the path of the category. */
  readonly label: string
  /**
   * Goes into the source information and also to placeDocuments, along with the previews.
   */
  readonly categoryPath: readonly string[]
  readonly details: readonly ApiDocumentDetail[]
  /** Of the exported category and those below it that hold none of the documents themselves. */
  readonly previews: readonly CategoryPreview[]
}

/**
 * The time of export is read at the call, so two bundles of the same documents differ in it. The
 * document count covers all details, with or without a category. Names are trimmed, and a blank
 * one gets a fallback, as the bundle has to name its source.
 */
export function buildExportBundle({
  sourceType,
  workspaceName,
  label,
  categoryPath,
  details,
  previews,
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
    categories: placeDocuments(details, previews, categoryPath).map(toExportCategory),
    uncategorizedDocuments: details
      .filter((detail) => categoryIdOf(detail) === null)
      .toSorted(byListPosition)
      .map(toExportDocument),
  }
}

/**
 * A category may come without settings. It then gets a null base URL and an empty header list, so
 * both properties are still there.
 */
function toExportCategory(category: PlacedCategory<ApiDocumentDetail>): ExportCategory {
  const { path, guideContent, settings, documents } = category
  return {
    path,
    baseUrl: blankToNull(settings?.baseUrl),
    guideContent: blankToNull(guideContent),
    headers: exportHeaders(settings?.categoryHeaders ?? []),
    documents: documents.map(toExportDocument),
  }
}

/**
 * Properties are copied one by one because a spread would carry ids and the category's own data
 * into the file. The last two fall back to null, since JSON.stringify leaves out a property that
 * is undefined.
 */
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

/**
 * Serves the headers of documents and of categories alike, so both have the same order and the
 * same treatment of blanks.
 */
function exportHeaders(rows: readonly HeaderRow[]): ExportHeader[] {
  return rows.toSorted(compareKeyNames).map((row) => ({
    keyName: row.keyName,
    valueExample: blankToNull(row.valueExample),
    description: blankToNull(row.description),
    sortOrder: row.sortOrder,
  }))
}

/**
 * Used for requests, responses and error responses. The list stays flat: depth is copied as a
 * number and no tree is built from it.
 */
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

/**
 * Its fields go through the same sorting as those of a body. The responses themselves are sorted
 * by the caller, by place alone.
 */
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

/**
 * Ascending: places 0 and 1 give -1, which keeps the first in front. Equal places give 0, and the
 * stable sort then leaves the rows in their given order.
 */
function compareSortOrder(a: Sorted, b: Sorted): number {
  return a.sortOrder - b.sortOrder
}

/**
 * A difference of 0 is falsy, so the name decides only between equal places. Rows c at 1, b at 0
 * and a at 0 come out as a, b, c.
 */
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
