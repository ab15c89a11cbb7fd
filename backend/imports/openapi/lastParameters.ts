import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import type { ParameterRowBody } from '../../../contract/api/rows.ts'
import { pairRows } from '../../../contract/merge/rows/pairRows.ts'
import { numbered } from '../../content/content.ts'
import { type Header, isContentType } from '../headers.ts'
import { newerText, withLast } from './lastFile.ts'
import type { Parameters } from './parameters.ts'

// Parameters that a file leaves in another one stay as the last file gave them.

/** What an operation declares. */
interface Declared {
  readonly names: readonly string[]
  /** Those of them whose schema lies in another file, or a part of it. */
  readonly unread: readonly string[]
  /** Some lie there as a whole, so that nobody knows their names. */
  readonly hasOthers: boolean
}

export function withLastParameters(
  { pathParameters, queryParameters, headers }: Parameters,
  last: DocumentBodyInput,
  declared: Declared,
): Pick<Parameters, 'pathParameters' | 'queryParameters' | 'headers'> {
  const isUnread = ({ keyName }: Header) => declared.unread.includes(keyName)
  const known = completed(headers, last.headers, (row, before) =>
    isUnread(row) ? withLastHeader(row, before) : row,
  )
  // The body says whether it is a form.
  const isOfForm = (row: Header) => isContentType(row) && /form-/i.test(row.valueExample)
  const lastHeaders = last.headers.filter((row) => !isOfForm(row))
  return {
    pathParameters: completed(pathParameters, last.pathParameters, (row, before) =>
      withLastParameter(row, before, declared),
    ),
    queryParameters: numbered(completeQuery(queryParameters, last.queryParameters, declared)),
    headers: declared.hasOthers ? withLast(known, lastHeaders, nameOf) : known,
  }
}

function completeQuery(
  rows: readonly ParameterRowBody[],
  lastRows: readonly ParameterRowBody[],
  declared: Declared,
): readonly ParameterRowBody[] {
  const isMember = ({ keyName }: ParameterRowBody) => isMemberOf(declared.unread, keyName)
  // Of an object of which nothing is known, the last file had the members.
  const isObject = ({ keyName }: ParameterRowBody) =>
    declared.unread.includes(keyName) && lastRows.some((row) => isMemberOf([keyName], row.keyName))
  const known = completed(
    rows.filter((row) => !isObject(row)),
    lastRows,
    (row, before) => withLastParameter(row, before, declared),
  )
  const isKept = (row: ParameterRowBody) => declared.hasOthers || isMember(row)
  if (!lastRows.some(isKept)) return known
  const names = known.map(nameOf)
  const last = lastRows.filter((row) => isKept(row) || names.includes(row.keyName))
  return withLast(known, last, nameOf)
}

const nameOf = ({ keyName }: ParameterRowBody | Header) => keyName

/** As "created[gte]" is one of "created". */
const isMemberOf = (objects: readonly string[], name: string) =>
  objects.some((object) => name.startsWith(`${object}[`))

function completed<Row extends ParameterRowBody | Header>(
  rows: readonly Row[],
  lastRows: readonly Row[],
  complete: (row: Row, last: Row) => Row,
): readonly Row[] {
  const pairs = pairRows(lastRows, rows, [nameOf])
  return rows.map((row) => {
    const last = pairs.get(row)
    return last ? complete(row, last) : row
  })
}

function withLastParameter(
  row: ParameterRowBody,
  last: ParameterRowBody,
  { names, unread, hasOthers }: Declared,
): ParameterRowBody {
  const { keyName, required } = row
  if (!names.includes(keyName)) {
    const isDeep = keyName.includes('[')
    const isUnread = isDeep ? isMemberOf(unread, keyName) : hasOthers || unread.length > 0
    return isUnread ? { ...last, required } : row
  }
  if (!unread.includes(keyName)) return row
  return {
    ...row,
    dataType: last.dataType,
    exampleValue: row.exampleValue || last.exampleValue,
    defaultValue: row.defaultValue || last.defaultValue,
    enumValues: row.enumValues || last.enumValues,
    description: newerText(row.description, last.description),
  }
}

function withLastHeader(row: Header, last: Header): Header {
  const isMadeUp = row.valueExample === `{${row.keyName}}`
  return {
    ...row,
    valueExample: (isMadeUp ? '' : row.valueExample) || last.valueExample,
    description: newerText(row.description, last.description),
  }
}
