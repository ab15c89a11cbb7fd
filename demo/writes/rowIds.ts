import type { Id } from '../../contract/api/common.ts'
import type { DocumentBody, DocumentBodyInput } from '../../contract/api/documents.ts'
import type { HeaderRow, HeaderRowBody } from '../../contract/api/rows.ts'

/** A row keeps the id of its place, so that it doesn't look changed. */
export function withRowIds(sent: DocumentBodyInput, before?: DocumentBody): DocumentBody {
  const { title, description, documentType, content, method, endpoint } = sent
  const { requestBodyFormat, requestBodyRaw, responseBodyFormat, responseBodyRaw } = sent
  const [PATH, QUERY] = [{ location: 'PATH' }, { location: 'QUERY' }] as const
  const [REQUEST, RESPONSE] = [{ section: 'REQUEST' }, { section: 'RESPONSE' }] as const
  const errors = sent.errorResponses.map((response, index) => ({
    ...response,
    fields: identified(response.fields, 7_000_000, before?.errorResponses[index]?.fields, RESPONSE),
  }))
  return {
    title,
    description,
    documentType,
    content,
    method: documentType === 'API' ? method : null,
    endpoint: documentType === 'API' ? endpoint : null,
    pathParameters: identified(sent.pathParameters, 1_000_000, before?.pathParameters, PATH),
    queryParameters: identified(sent.queryParameters, 2_000_000, before?.queryParameters, QUERY),
    headers: identified(sent.headers, 3_000_000, before?.headers, {}),
    requestBodyFormat,
    requestBodyRaw,
    requestFields: identified(sent.requestFields, 4_000_000, before?.requestFields, REQUEST),
    responseBodyFormat,
    responseBodyRaw,
    responseFields: identified(sent.responseFields, 5_000_000, before?.responseFields, RESPONSE),
    errorResponses: identified(errors, 6_000_000, before?.errorResponses, {}),
  }
}

/** For a category or a draft of one. */
export function headersOf(ownerId: Id, rows: readonly HeaderRowBody[]): readonly HeaderRow[] {
  return identified(rows, ownerId * 100, [], {})
}

function identified<Row, Kind>(
  rows: readonly Row[],
  firstId: Id,
  before: readonly { readonly id: Id }[] | undefined,
  kind: Kind,
) {
  return rows.map((row, index) => ({ ...row, ...kind, id: before?.[index]?.id ?? firstId + index }))
}
