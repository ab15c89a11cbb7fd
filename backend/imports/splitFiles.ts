import { type DocumentBodyInput, EMPTY_DOCUMENT } from '../../contract/api/documents.ts'
import { mergeDocument } from '../../contract/merge/mergeDocument.ts'
import { complete } from '../content/complete.ts'
import { type StoredContent, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readImportBase } from '../documents/importBases.ts'
import type { OperationPart } from './analysis.ts'
import type { SavedOperation } from './file.ts'
import { isContentType } from './headers.ts'

const NOTHING: DocumentBodyInput = { ...EMPTY_DOCUMENT, documentType: 'API' }

/** What an operation leaves in another file stays as the last file gave it. */
export function storedAfterLast(
  database: Reader,
  { content, unread, stored }: SavedOperation,
  { baseId }: ImportBase,
): StoredContent {
  if (!unread?.size || baseId === null) return stored()
  return toStored(complete(withLast(content, unread, readImportBase(database, baseId))))
}

/** Lists also take the rows that only this file gives. A body doesn't: the other file may hide some of its fields. */
function withLast(
  content: DocumentBodyInput,
  unread: ReadonlySet<OperationPart>,
  last: DocumentBodyInput,
): DocumentBodyInput {
  const { requestBodyFormat, requestBodyRaw, requestFields } = last
  const { responseBodyFormat, responseBodyRaw, responseFields, errorResponses } = last
  const hasRequest = unread.has('request') && requestBodyFormat !== 'NONE'
  // Errors may have given it their format.
  const hasResponse = unread.has('response') && responseFields.length + responseBodyRaw.length > 0
  const bodies = {
    ...(hasRequest && { requestBodyFormat, requestBodyRaw, requestFields }),
    ...(hasResponse && { responseBodyFormat, responseBodyRaw, responseFields }),
  }
  const { pathParameters, queryParameters } = unread.has('parameters') ? last : NOTHING
  const kept = {
    ...NOTHING,
    pathParameters,
    queryParameters,
    headers: last.headers.filter((row) =>
      unread.has(isContentType(row) ? 'request' : 'parameters'),
    ),
    ...(unread.has('errors') && { responseBodyFormat, errorResponses }),
    ...bodies,
  }
  return mergeDocument(NOTHING, kept, { ...content, ...bodies }, 'ALL').content
}
