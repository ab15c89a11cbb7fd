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
  const last = readImportBase(database, baseId)
  const lost = new Set(
    [...unread].filter((part) => saidMore(ROWS[part](last), ROWS[part](content))),
  )
  return lost.size === 0 ? stored() : toStored(complete(withLast(content, lost, last)))
}

interface Row {
  readonly fieldName?: string
  readonly keyName?: string
  readonly depth?: number
}

const ROWS: Readonly<Record<OperationPart, (content: DocumentBodyInput) => readonly Row[]>> = {
  parameters: ({ pathParameters, queryParameters, headers }) => [
    ...pathParameters,
    ...queryParameters,
    ...headers.filter((row) => !isContentType(row)),
  ],
  request: ({ requestFields, requestBodyRaw }) =>
    requestFields.length > 0 ? requestFields : [{ keyName: requestBodyRaw }],
  response: ({ responseFields, responseBodyRaw }) =>
    responseFields.length > 0 ? responseFields : [{ keyName: responseBodyRaw }],
  errors: ({ errorResponses }) =>
    errorResponses.flatMap(({ fields, ...error }) => [
      { ...error, keyName: String(error.statusCode) },
      ...fields.map((field) => ({ ...field, depth: field.depth + 1 })),
    ]),
}

/** Else the part has always lain in another file, and what this one says of it is newer. */
function saidMore(last: readonly Row[], now: readonly Row[]): boolean {
  const known = factsOf(now)
  return [...factsOf(last)].some((fact) => !known.has(fact))
}

/** Of which rows there is a text in which member. Of a type also which one: what isn't read looks like a text. */
function factsOf(rows: readonly Row[]): ReadonlySet<string> {
  const names: string[] = []
  const facts = rows.flatMap((row) => {
    names.length = row.depth ?? 0
    names.push(row.fieldName ?? row.keyName ?? '')
    return Object.entries(row).flatMap(([member, value]) =>
      typeof value === 'string' && value
        ? JSON.stringify([names, member, /type$/i.test(member) && value])
        : [],
    )
  })
  return new Set(facts)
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
