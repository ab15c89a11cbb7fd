import type { DocumentBodyInput } from '../../contract/api/documents.ts'
import { jsonExample } from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, ErrorResponseBody, HeaderRowBody } from '../../contract/api/rows.ts'
import { errorResponseKey } from '../../contract/merge/rows/keys.ts'
import { FIELDS, HEADERS, PARAMETERS, type RowKind } from '../../contract/merge/rows/kinds.ts'
import { mergeOrders } from '../../contract/merge/rows/order.ts'
import { pairRows } from '../../contract/merge/rows/pairRows.ts'
import { complete } from '../content/complete.ts'
import { type StoredContent, toStored } from '../content/stored.ts'
import type { Reader } from '../database/database.ts'
import { type ImportBase, readImportBase } from '../documents/importBases.ts'
import type { Unread, UnreadFields, UnreadKind } from './analysis.ts'
import { MAP_ROW, MOST_FIELDS } from './fields.ts'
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
  const isUnread = ({ keyName }: Named) => parameters.has(keyName)
  const fill = <Row extends Named>(before: Row, row: Row) =>
    isUnread(row) ? filled(before, row) : row
  const fillHeader = (before: HeaderRowBody, row: HeaderRowBody) => {
    const isToFillIn = isUnread(row) && row.valueExample === `{${row.keyName}}`
    return fill(before, isToFillIn ? { ...row, valueExample: before.valueExample } : row)
  }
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
    headers: rowsAfter(last.headers, now.headers, HEADERS.keys, fillHeader, (header) =>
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
  lastRows: readonly BodyFieldRowBody[],
  rows: readonly BodyFieldRowBody[],
  unread: UnreadFields,
): readonly BodyFieldRowBody[] {
  // There is room now for some that the last file had to leave out. Nobody can tell them from new ones.
  const isFull = lastRows.length >= MOST_FIELDS
  const after = (
    last: readonly Branch[],
    now: readonly Branch[],
    kind: UnreadKind | undefined,
  ): readonly Branch[] => {
    const known = pairRows(last, now, FIELD_KEYS)
    const isOtherSchema = kind === 'NEXT_SCHEMA' && known.size < last.length / 2
    if (isOtherSchema || (kind === 'SAMPLE' && last.some(isDescribed))) return last
    const isPartial = kind === 'PART' || kind === 'SAMPLE'
    const fill = (before: Branch, { row, below }: Branch): Branch => {
      const own = unread.get(row)
      const inner = own ?? (isPartial ? 'PART' : undefined)
      return {
        row: inner ? fieldAfter(before, row, own, isPartial) : row,
        below: after(before.below, below, inner),
      }
    }
    const shown = isFull ? now.filter((branch) => known.has(branch)) : now
    return rowsAfter(last, shown, FIELD_KEYS, fill, () => isPartial)
  }
  return rowsOf(after(branchesOf(lastRows), branchesOf(rows), unread.get(rows)))
}

const FIELD_KEYS = FIELDS.keys.map(
  (keyOf) =>
    ({ row }: Branch) =>
      keyOf(row),
)

function fieldAfter(
  before: Branch,
  row: BodyFieldRowBody,
  kind: UnreadKind | undefined,
  isPartial: boolean,
): BodyFieldRowBody {
  const last = before.row
  const required = row.required || (isPartial && last.required)
  const isSample = kind === 'SAMPLE' && isDescribed(before)
  const type = isSample ? last.type : row.type
  // Items that aren't read look like none.
  const exampleValue = isSample || row.exampleValue === '[]' ? '' : row.exampleValue
  return filled(last, { ...row, type, exampleValue, required })
}

/** No sample says so much. */
function isDescribed({ row, below }: Branch): boolean {
  const { fieldName, required, description, enumValues, defaultValue, length } = row
  const hasText = description + enumValues + defaultValue + length !== ''
  return required || hasText || fieldName === MAP_ROW || below.some(isDescribed)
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
  // What isn't read looks like a text.
  const said = Object.entries(now).filter(
    ([name, value]) => value !== (/type$/i.test(name) ? 'STRING' : ''),
  )
  return { ...last, ...Object.fromEntries(said) }
}
