import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, ErrorResponseBody } from '../../contract/api/rows.ts'
import { errorResponseKey } from '../../contract/merge/rows/keys.ts'
import { FIELDS, HEADERS, PARAMETERS, type RowKind } from '../../contract/merge/rows/kinds.ts'
import { mergeOrders } from '../../contract/merge/rows/order.ts'
import { pairRows } from '../../contract/merge/rows/pairRows.ts'
import { complete } from '../content/complete.ts'
import { type StoredContent, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readImportBase } from '../documents/importBases.ts'
import type { Unread, UnreadFields, UnreadKind } from './analysis.ts'
import type { SavedOperation } from './file.ts'
import { isContentType } from './headers.ts'
import { isUsual } from './openapi/bodies.ts'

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
  const isUnread = ({ keyName }: { readonly keyName: string }) => parameters.has(keyName)
  const fill = <Row extends { readonly keyName: string }>(before: Row, row: Row) =>
    isUnread(row) ? filled(before, row) : row
  const mayHide = parts.has('parameters')

  const known = pairRows(last.queryParameters, now.queryParameters, PARAMETERS.keys)
  const added = now.queryParameters.filter((row) => isUnread(row) && !known.has(row))
  // An object is sent by its members, which only its schema names.
  const objects = added.filter((row) => last.queryParameters.some((one) => isMember(one, row)))
  return {
    pathParameters: rowsAfter(last.pathParameters, now.pathParameters, PARAMETERS.keys, fill),
    queryParameters: rowsAfter(
      last.queryParameters,
      now.queryParameters.filter((row) => !objects.includes(row)),
      PARAMETERS.keys,
      fill,
      () => mayHide || added.length > 0,
    ),
    headers: rowsAfter(last.headers, now.headers, HEADERS.keys, fill, (header) =>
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

/** A field with those below it. */
interface Branch {
  readonly row: BodyFieldRowBody
  readonly below: readonly Branch[]
}

function fieldsAfter(
  last: readonly BodyFieldRowBody[],
  now: readonly BodyFieldRowBody[],
  unread: UnreadFields,
): readonly BodyFieldRowBody[] {
  return rowsOf(branchesAfter(branchesOf(last), branchesOf(now), unread, unread.get(now)))
}

function branchesAfter(
  last: readonly Branch[],
  now: readonly Branch[],
  unread: UnreadFields,
  kind: UnreadKind | undefined,
): readonly Branch[] {
  if (kind === 'SAMPLE' && last.some(isDescribed)) return last
  const shared = pairRows(last, now, FIELD_KEYS).size
  const isNext = kind === 'NEXT_SCHEMA'
  if (isNext && shared < last.length / 2) return last
  const isPartial = kind !== undefined && !isNext
  const fill = (before: Branch, { row, below }: Branch): Branch => {
    const own = unread.get(row)
    const inner = own ?? (isPartial ? 'PART' : undefined)
    return {
      row: inner ? fieldAfter(before, row, own, isPartial) : row,
      below: branchesAfter(before.below, below, unread, inner),
    }
  }
  return rowsAfter(last, now, FIELD_KEYS, fill, () => isPartial)
}

const FIELD_KEYS = FIELDS.keys.map(
  (keyOf) =>
    ({ row }: Branch) =>
      keyOf(row),
)

/** What isn't read looks like a text, and the items of a list like none. */
function fieldAfter(
  before: Branch,
  row: BodyFieldRowBody,
  kind: UnreadKind | undefined,
  isPartial: boolean,
): BodyFieldRowBody {
  const last = before.row
  const required = row.required || (isPartial && last.required)
  if (kind === 'SAMPLE' && isDescribed(before)) return { ...last, required }
  const type = row.type === 'STRING' ? last.type : row.type
  const exampleValue = row.exampleValue === '[]' ? '' : row.exampleValue
  return filled(last, { ...row, type, exampleValue, required })
}

/** No sample says so much. */
function isDescribed({ row, below }: Branch): boolean {
  const { required, description, enumValues, defaultValue, length } = row
  return (
    required || description + enumValues + defaultValue + length !== '' || below.some(isDescribed)
  )
}

function branchesOf(rows: readonly BodyFieldRowBody[]): readonly Branch[] {
  interface Growing extends Branch {
    readonly below: Growing[]
  }
  const top: Growing[] = []
  const open: Growing[] = []
  for (const row of rows) {
    open.splice(row.depth)
    const branch = { row, below: [] }
    const siblings = open.at(-1)?.below ?? top
    siblings.push(branch)
    open.push(branch)
  }
  return top
}

function rowsOf(branches: readonly Branch[], depth = 0): readonly BodyFieldRowBody[] {
  return branches.flatMap(({ row, below }) => [{ ...row, depth }, ...rowsOf(below, depth + 1)])
}

/** The rows of this file, each with what the last one knows of it, and among them those that may lie in another. */
function rowsAfter<Row extends object>(
  last: readonly Row[],
  now: readonly Row[],
  keys: RowKind<Row>['keys'],
  fill: (last: Row, now: Row) => Row,
  mayBeHidden: (row: Row) => boolean = () => false,
): readonly Row[] {
  const partners = pairRows(last, now, keys)
  const stillThere = new Map<Row, Row>()
  const rows = now.map((row) => {
    const before = partners.get(row)
    if (!before) return row
    const after = fill(before, row)
    stillThere.set(before, after)
    return after
  })
  const known = last.flatMap((row) => stillThere.get(row) ?? (mayBeHidden(row) ? row : []))
  return known.length === stillThere.size
    ? rows
    : mergeOrders({ mine: rows, theirs: known }, 'theirs')
}

function filled<Row extends object>(last: Row, now: Row): Row {
  const said = Object.entries(now).filter(([, value]) => value !== '')
  return { ...last, ...Object.fromEntries(said) }
}
