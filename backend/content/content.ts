import { z } from 'zod'
import {
  DOCUMENT_TYPES,
  type DocumentBody,
  type DocumentBodyInput,
  EMPTY_DOCUMENT,
} from '../../contract/api/documents.ts'
import {
  BODY_FORMATS,
  type BodyFieldRow,
  type BodyFieldRowBody,
  FIELD_TYPES,
  type HeaderRow,
  type HeaderRowBody,
  HTTP_METHODS,
  PARAMETER_TYPES,
  type ParameterRow,
  type ParameterRowBody,
} from '../../contract/api/rows.ts'
import { failure } from '../base/errors.ts'
import { id, rows, unread } from '../http/input.ts'
import { complete } from './complete.ts'
import { isTooLarge } from './size.ts'

const text = z
  .string()
  .nullish()
  .transform((value) => value ?? '')
const flag = z
  .boolean()
  .nullish()
  .transform((value) => value ?? false)
const bodyFormat = z.enum(BODY_FORMATS).default('NONE')

/** Rows are numbered by their place in the list. */
const row = { sortOrder: unread }

const parameterRow = z.object({
  keyName: text,
  // Imported files may carry any type name.
  dataType: z.custom<string | null>().optional().pipe(z.enum(PARAMETER_TYPES).catch('STRING')),
  required: flag,
  exampleValue: text,
  defaultValue: text,
  enumValues: text,
  description: text,
  ...row,
})

const headerRow = z.object({ keyName: text, valueExample: text, description: text, ...row })

const fieldRow = z.object({
  fieldName: text,
  type: z.enum(FIELD_TYPES),
  required: flag,
  exampleValue: text,
  defaultValue: text,
  enumValues: text,
  description: text,
  length: text,
  depth: z.number().int().min(0).max(100),
  ...row,
})

const rowsOf = <Row extends z.ZodType>(row: Row) => z.array(row).default([])

const errorResponse = z.object({
  statusCode: z.number().int().nullable().default(null),
  title: text,
  description: text,
  fields: rowsOf(fieldRow),
  bodyRaw: text,
  ...row,
})

/** Header rows as a client sends them: empty ones are dropped, the others numbered. */
export const headerRows = rows(headerRow)
  .default([])
  .transform((sent): readonly HeaderRowBody[] =>
    numbered(
      sent.filter((row) => (row.keyName + row.valueExample + row.description).trim() !== ''),
    ),
  )

/**
 * The content of a document, made complete and consistent with its type. It has no limits of its own: what
 * is stored has to stay readable.
 */
export const documentContent = z
  .object({
    title: text,
    description: text,
    documentType: z.enum(DOCUMENT_TYPES).default('API'),
    content: text,
    method: z.enum(HTTP_METHODS).nullish(),
    endpoint: z.string().nullish(),
    pathParameters: rowsOf(parameterRow),
    queryParameters: rowsOf(parameterRow),
    headers: rowsOf(headerRow),
    requestBodyFormat: bodyFormat,
    requestBodyRaw: text,
    requestFields: rowsOf(fieldRow),
    responseBodyFormat: bodyFormat,
    responseBodyRaw: text,
    responseFields: rowsOf(fieldRow),
    errorResponses: rowsOf(errorResponse),
  })
  .transform(complete)

const place = z
  .object({
    categoryId: id.nullable().default(null),
    expectedLatestVersionNumber: id.nullable().default(null),
    status: unread,
    sortOrder: unread,
  })
  .transform(({ categoryId, expectedLatestVersionNumber }) => ({
    categoryId,
    expectedLatestVersionNumber,
  }))

const contentInPlace = z.intersection(documentContent, place)

/** A content with where it belongs and the version that its author began with. */
export const documentPayload = z
  .custom<z.input<typeof contentInPlace>>((sent) => {
    if (isTooLarge(sent)) throw failure('TOO_LARGE')
    return true
  })
  .pipe(contentInPlace)
  .transform(({ categoryId, expectedLatestVersionNumber, ...content }) => ({
    categoryId,
    expectedLatestVersionNumber,
    content,
  }))

/** What a new API document begins with. */
export const EMPTY_API: DocumentBodyInput = {
  ...EMPTY_DOCUMENT,
  documentType: 'API',
  method: 'GET',
  endpoint: '/new-endpoint',
}

export function numbered<Row extends object>(
  rows: readonly Row[],
): readonly (Row & { readonly sortOrder: number })[] {
  return rows.map((row, sortOrder) => ({ ...row, sortOrder }))
}

/**
 * Row ids are made from the position: readers compare two versions by their JSON texts, and an id of
 * its own for each stored row would make every pair of versions differ.
 */
export function withRowIds(content: DocumentBodyInput): DocumentBody {
  return {
    ...content,
    pathParameters: parameters(content.pathParameters, 'PATH', 100_000),
    queryParameters: parameters(content.queryParameters, 'QUERY', 200_000),
    headers: headersWithIds(content.headers, 300_000),
    requestFields: fields(content.requestFields, 'REQUEST', 400_000),
    responseFields: fields(content.responseFields, 'RESPONSE', 500_000),
    errorResponses: content.errorResponses.map((response, index) => ({
      id: 600_000 + index,
      ...response,
      fields: fields(response.fields, 'RESPONSE', 700_000),
    })),
  }
}

export function headersWithIds(rows: readonly HeaderRowBody[], first: number): HeaderRow[] {
  return rows.map((row, index) => ({ id: first + index, ...row }))
}

function parameters(
  rows: readonly ParameterRowBody[],
  location: ParameterRow['location'],
  first: number,
): ParameterRow[] {
  return rows.map((row, index) => ({ id: first + index, location, ...row }))
}

function fields(
  rows: readonly BodyFieldRowBody[],
  section: BodyFieldRow['section'],
  first: number,
): BodyFieldRow[] {
  return rows.map((row, index) => ({ id: first + index, section, ...row }))
}
