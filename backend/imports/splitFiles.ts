import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import type { BodyFormat, ParameterRowBody } from '../../contract/api/rows.ts'
import { nameKey } from '../../contract/merge/rows/keys.ts'
import { HEADERS, PARAMETERS } from '../../contract/merge/rows/kinds.ts'
import { complete } from '../content/complete.ts'
import { type StoredContent, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readImportBase } from '../documents/importBases.ts'
import type { Unread } from './analysis.ts'
import type { SavedOperation } from './file.ts'
import { fieldsAfter, filled, rowsAfter } from './splitRows.ts'

/** With the last file's fingerprint. It takes long, so a write finds here what was worked out before it. */
const workedOut = new WeakMap<Unread, readonly [string | null, StoredContent]>()

/**
 * What an operation leaves in another file stays as the last file gave it. Whatever stands in this one is newer, and
 * what is gone from it is gone.
 */
export function storedAfterLast(
  database: Reader,
  { content, unread, stored }: SavedOperation,
  { baseId, baseFingerprint }: ImportBase,
): StoredContent {
  if (!unread?.parts.size || baseId === null) return stored()
  if (stored().fingerprint === baseFingerprint) return stored()
  const [fingerprint, known] = workedOut.get(unread) ?? []
  if (known && fingerprint === baseFingerprint) return known
  const last = readImportBase(database, baseId)
  const { parts } = unread
  const result = toStored(
    complete({
      ...content,
      ...parametersAfter(last, content, unread),
      ...(parts.has('request') && requestAfter(last, content, unread)),
      ...(parts.has('response') && responseAfter(last, content, unread)),
      ...(parts.has('errors') && errorsAfter(last, content, unread)),
    }),
  )
  workedOut.set(unread, [baseFingerprint, result])
  return result
}

type After = (
  last: DocumentBodyInput,
  now: DocumentBodyInput,
  unread: Unread,
) => Partial<DocumentBodyInput>

const parametersAfter: After = (last, now, { parts, parameters }) => {
  const fill = <Row extends { readonly keyName: string }>(before: Row, row: Row) =>
    parameters.has(row.keyName) ? filled(before, row) : row
  const mayHide = parts.has('parameters')
  const { keys } = PARAMETERS
  const queryAfter = (isPartial: boolean) =>
    rowsAfter(last.queryParameters, now.queryParameters, keys, fill, isPartial)
  // An object is sent by its members, which only its schema names.
  const mayBeObject = ({ keyName, dataType, ...row }: ParameterRowBody) =>
    parameters.has(keyName) &&
    dataType === 'STRING' &&
    row.exampleValue + row.defaultValue + row.enumValues === ''
  // One of them may name the type of the body.
  const mayHideHeader = mayHide || (parts.has('request') && now.requestBodyFormat === 'NONE')
  return {
    pathParameters: rowsAfter(last.pathParameters, now.pathParameters, keys, fill, false),
    queryParameters: queryAfter(mayHide || queryAfter(false).some(mayBeObject)),
    headers: rowsAfter(last.headers, now.headers, HEADERS.keys, fill, mayHideHeader),
  }
}

const requestAfter: After = (last, now, { fields }) => {
  const requestBodyFormat = formatAfter(last.requestBodyFormat, now.requestBodyFormat)
  const requestFields = fieldsAfter(last.requestFields, now.requestFields, fields)
  const requestBodyRaw =
    requestBodyFormat === 'XML'
      ? xmlAfter(last.requestBodyRaw, now.requestBodyRaw)
      : jsonExample(requestFields)
  return { requestBodyFormat, requestFields, requestBodyRaw }
}

const responseAfter: After = (last, now, { fields, descriptionWithBody }) => {
  const responseFields = fieldsAfter(last.responseFields, now.responseFields, fields)
  const responseBodyRaw = xmlAfter(last.responseBodyRaw, now.responseBodyRaw)
  const hasBody = responseFields.length > 0 || responseBodyRaw !== ''
  return {
    description: hasBody ? descriptionWithBody : now.description,
    responseBodyFormat: formatAfter(last.responseBodyFormat, now.responseBodyFormat),
    responseFields,
    responseBodyRaw,
  }
}

const errorsAfter: After = (last, now, { fields }) => ({
  responseBodyFormat: formatAfter(last.responseBodyFormat, now.responseBodyFormat),
  errorResponses: rowsAfter(
    last.errorResponses,
    now.errorResponses,
    // Without a code the title begins with what it stands for.
    [({ statusCode, title }) => String(statusCode ?? nameKey(title).split(/\W/)[0])],
    (before, error) => ({
      ...filled(before, error),
      title: nameKey(before.title).startsWith(nameKey(error.title)) ? before.title : error.title,
      fields: fieldsAfter(before.fields, error.fields, fields),
      bodyRaw: xmlAfter(before.bodyRaw, error.bodyRaw),
    }),
    // Then all of them lie there.
    now.errorResponses.length === 0,
  ),
})

const formatAfter = (last: BodyFormat, now: BodyFormat) => (now === 'NONE' ? last : now)

/** Of a text nobody knows which part comes from where. */
function xmlAfter(last: string, now: string): string {
  const names = new Set(elementsOf(now))
  return elementsOf(last).every((name) => names.has(name)) ? now : last
}

const elementsOf = (xml: string): readonly string[] => xml.match(/<[^\s/>!?]+/g) ?? []
