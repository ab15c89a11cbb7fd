import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import type { ErrorResponseBody, HeaderRowBody, ParameterRowBody } from '../../contract/api/rows.ts'
import { errorResponseKey } from '../../contract/merge/rows/keys.ts'
import { HEADERS, PARAMETERS } from '../../contract/merge/rows/kinds.ts'
import { pairRows } from '../../contract/merge/rows/pairRows.ts'
import { complete } from '../content/complete.ts'
import { type StoredContent, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readImportBase } from '../documents/importBases.ts'
import type { Unread } from './analysis.ts'
import type { SavedOperation } from './file.ts'
import { isContentType } from './headers.ts'
import { isUsual } from './openapi/bodies.ts'
import { fieldsAfter } from './splitFields.ts'
import { filled, rowsAfter } from './splitRows.ts'

/**
 * What an operation leaves in another file stays as the last file gave it. Whatever stands in this one is newer, and
 * what is gone from it is gone.
 */
export function storedAfterLast(
  database: Reader,
  { content, unread, stored }: SavedOperation,
  { baseId }: ImportBase,
): StoredContent {
  if (!unread?.parts.size || baseId === null) return stored()
  const last = readImportBase(database, baseId)
  return toStored(
    complete({
      ...content,
      ...parametersAfter(last, content, unread),
      ...requestAfter(last, content, unread),
      ...responsesAfter(last, content, unread),
    }),
  )
}

type After<Name extends keyof DocumentBodyInput> = (
  last: DocumentBodyInput,
  now: DocumentBodyInput,
  unread: Unread,
) => Pick<DocumentBodyInput, Name>

const parametersAfter: After<'pathParameters' | 'queryParameters' | 'headers'> = (
  last,
  now,
  { parts, parameters },
) => {
  const isUnread = ({ keyName }: Named) => parameters.has(keyName)
  const fill = <Row extends Named>(before: Row, row: Row) =>
    isUnread(row) ? filled(before, row) : row
  const fillHeader = (before: HeaderRowBody, row: HeaderRowBody) => {
    const isToFillIn = isUnread(row) && row.valueExample === `{${row.keyName}}`
    return fill(before, isToFillIn ? { ...row, valueExample: before.valueExample } : row)
  }
  const mayHide = parts.has('parameters')

  const known = pairRows(last.queryParameters, now.queryParameters, PARAMETER_KEYS)
  // An object is sent by its members, which only its schema names.
  const objects = now.queryParameters.filter(
    (row) => isUnread(row) && isValueUnknown(known.get(row) ?? row),
  )
  const isShown = (row: ParameterRowBody) =>
    !objects.includes(row) || !last.queryParameters.some((one) => isMember(one, row))
  return {
    pathParameters: rowsAfter(last.pathParameters, now.pathParameters, PARAMETER_KEYS, fill),
    queryParameters: rowsAfter(
      last.queryParameters,
      now.queryParameters.filter(isShown),
      PARAMETER_KEYS,
      fill,
      () => mayHide || objects.length > 0,
    ),
    headers: rowsAfter(last.headers, now.headers, HEADER_KEYS, fillHeader, (header) =>
      // Its body gives a request the header for an unusual type.
      isContentType(header) && header.valueExample && !isUsual(header.valueExample)
        ? isWithoutBody(now, parts)
        : mayHide,
    ),
  }
}

interface Named {
  readonly keyName: string
}

/** Some APIs have two names that differ only in their case. */
const nameOf = ({ keyName }: Named) => keyName || null
const PARAMETER_KEYS = [nameOf, ...PARAMETERS.keys]
const HEADER_KEYS = [nameOf, ...HEADERS.keys]

const isValueUnknown = ({ dataType, exampleValue, defaultValue, enumValues }: ParameterRowBody) =>
  dataType === 'STRING' && exampleValue + defaultValue + enumValues === ''

const isMember = (row: Named, object: Named) => row.keyName.startsWith(`${object.keyName}[`)

const isWithoutBody = (now: DocumentBodyInput, parts: Unread['parts']) =>
  parts.has('request') && now.requestBodyFormat === 'NONE'

const requestAfter: After<'requestBodyFormat' | 'requestBodyRaw' | 'requestFields'> = (
  last,
  now,
  { parts, fields },
) => {
  const { requestBodyFormat, requestBodyRaw, requestFields } = isWithoutBody(now, parts)
    ? last
    : now
  const body = { requestBodyFormat, requestBodyRaw, requestFields }
  if (!parts.has('request') || requestFields === last.requestFields) return body
  if (requestBodyFormat !== last.requestBodyFormat) return body
  if (requestBodyFormat === 'XML') {
    return { ...body, requestBodyRaw: xmlAfter(last.requestBodyRaw, requestBodyRaw) }
  }
  const merged = fieldsAfter(last.requestFields, requestFields, fields)
  return { ...body, requestFields: merged, requestBodyRaw: jsonExample(merged) }
}

const responsesAfter: After<
  'responseBodyFormat' | 'responseBodyRaw' | 'responseFields' | 'errorResponses'
> = (last, now, { parts, fields }) => {
  const hasBody = ({ responseFields, responseBodyRaw }: DocumentBodyInput) =>
    responseFields.length > 0 || responseBodyRaw !== ''
  const isLeftOut = parts.has('response') && !hasBody(now) && hasBody(last)
  const isSilent = now.responseBodyFormat === 'NONE' && parts.has('errors')
  const { responseBodyFormat } = isLeftOut || isSilent ? last : now
  const { responseFields, responseBodyRaw } = isLeftOut ? last : now
  const isSameFormat = responseBodyFormat === last.responseBodyFormat
  const isMerged = parts.has('response') && isSameFormat && !isLeftOut
  const errors = pairRows(last.errorResponses, now.errorResponses, [errorKey, errorResponseKey])
  return {
    responseBodyFormat,
    responseFields: isMerged
      ? fieldsAfter(last.responseFields, responseFields, fields)
      : responseFields,
    responseBodyRaw: isMerged ? xmlAfter(last.responseBodyRaw, responseBodyRaw) : responseBodyRaw,
    errorResponses: now.errorResponses.map((error) => {
      const before = errors.get(error)
      if (!before || !parts.has('errors')) return error
      if (isUnsaid(error)) return before
      if (!isSameFormat) return error
      return {
        ...error,
        fields: fieldsAfter(before.fields, error.fields, fields),
        bodyRaw: xmlAfter(before.bodyRaw, error.bodyRaw),
      }
    }),
  }
}

/** What stands for several codes names them in its title. */
const CODES = /^(default|\dxx)\b/i

const errorKey = (error: ErrorResponseBody) =>
  error.statusCode === null
    ? (CODES.exec(error.title)?.[0].toLowerCase() ?? null)
    : errorResponseKey(error)

const isUnsaid = ({ title, description, fields, bodyRaw }: ErrorResponseBody) =>
  !title.replace(CODES, '') && !description && fields.length === 0 && !bodyRaw

/** Of a text nobody knows which part comes from where. */
function xmlAfter(last: string, now: string): string {
  const names = new Set(elementsOf(now))
  return elementsOf(last).every((name) => names.has(name)) ? now : last
}

const elementsOf = (xml: string): readonly string[] => xml.match(/<[^\s/>!?]+/g) ?? []
