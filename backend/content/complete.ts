import { type DocumentBodyInput, NO_API } from '../../contract/api/documents.ts'
import type {
  BodyFieldRowBody,
  ErrorResponseBody,
  HeaderRowBody,
  ParameterRowBody,
} from '../../contract/api/rows.ts'

/** A content that may leave out whatever says nothing. Rows are numbered by their place in the list. */
type Sparse = Partial<Omit<DocumentBodyInput, keyof SparseRows>> & SparseRows

interface SparseRows {
  readonly pathParameters?: readonly SparseParameter[]
  readonly queryParameters?: readonly SparseParameter[]
  readonly headers?: readonly SparseHeader[]
  readonly requestFields?: readonly SparseField[]
  readonly responseFields?: readonly SparseField[]
  readonly errorResponses?: readonly SparseRow<ErrorResponseBody<SparseField>>[]
}

type SparseRow<Row> = Partial<Omit<Row, 'sortOrder'>>
type SparseParameter = SparseRow<ParameterRowBody>
type SparseHeader = SparseRow<HeaderRowBody>
type SparseField = SparseRow<BodyFieldRowBody>

/**
 * A content with all its members, and only with those that its type has. It checks nothing, and takes a tenth of the
 * time of a check: every document that is read or imported comes by here.
 */
export function complete(content: Sparse): DocumentBodyInput {
  const { title = '', description = '', documentType = 'API' } = content
  if (documentType !== 'API') {
    return { title, description, documentType, content: content.content ?? '', ...NO_API }
  }
  const { requestBodyFormat = 'NONE', responseBodyFormat = 'NONE' } = content
  const json = responseBodyFormat === 'JSON'
  const xml = responseBodyFormat === 'XML'
  return {
    title,
    description,
    documentType,
    content: '',
    method: content.method ?? 'GET',
    endpoint: content.endpoint ?? '',
    pathParameters: (content.pathParameters ?? []).map(completeParameter),
    queryParameters: (content.queryParameters ?? []).map(completeParameter),
    headers: (content.headers ?? []).map(completeHeader),
    requestBodyFormat,
    requestBodyRaw: (requestBodyFormat !== 'NONE' && content.requestBodyRaw) || '',
    requestFields:
      requestBodyFormat === 'JSON' ? (content.requestFields ?? []).map(completeField) : [],
    responseBodyFormat,
    responseBodyRaw: (xml && content.responseBodyRaw) || '',
    responseFields: json ? (content.responseFields ?? []).map(completeField) : [],
    errorResponses: (content.errorResponses ?? []).map((response, sortOrder) => ({
      statusCode: response.statusCode ?? null,
      title: response.title ?? '',
      description: response.description ?? '',
      fields: json ? (response.fields ?? []).map(completeField) : [],
      bodyRaw: (xml && response.bodyRaw) || '',
      sortOrder,
    })),
  }
}

// Contents are compared as texts, so every row has its members in this order. Each is named, because copying them all
// takes several times as long.

function completeParameter(row: SparseParameter, sortOrder: number): ParameterRowBody {
  return {
    keyName: row.keyName ?? '',
    dataType: row.dataType ?? 'STRING',
    required: row.required ?? false,
    exampleValue: row.exampleValue ?? '',
    defaultValue: row.defaultValue ?? '',
    enumValues: row.enumValues ?? '',
    description: row.description ?? '',
    sortOrder,
  }
}

function completeHeader(row: SparseHeader, sortOrder: number): HeaderRowBody {
  return {
    keyName: row.keyName ?? '',
    valueExample: row.valueExample ?? '',
    description: row.description ?? '',
    sortOrder,
  }
}

function completeField(row: SparseField, sortOrder: number): BodyFieldRowBody {
  return {
    fieldName: row.fieldName ?? '',
    type: row.type ?? 'STRING',
    required: row.required ?? false,
    exampleValue: row.exampleValue ?? '',
    defaultValue: row.defaultValue ?? '',
    enumValues: row.enumValues ?? '',
    description: row.description ?? '',
    length: row.length ?? '',
    depth: row.depth ?? 0,
    sortOrder,
  }
}
