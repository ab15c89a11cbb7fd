import type { HeaderTemplateBody } from '../../contract/api/documents.ts'
import { joinEnumValues, splitEnumValues } from '../../contract/api/enumValues.ts'
import { keyedHeaders } from '../../contract/api/keyedHeaders.ts'
import type {
  BodyFieldRow,
  BodyFieldRowBody,
  BodyFormat,
  ErrorResponse,
  ErrorResponseBody,
  FieldType,
  HeaderRow,
  HeaderRowBody,
  ParameterRow,
  ParameterRowBody,
  ParameterType,
} from '../../contract/api/rows.ts'
import { isParameterType, takesExample } from './records.ts'
import { makeRowId } from './rowId.ts'
import { parseXmlNodesOrEmpty, storedXmlText } from './xml/storedXml.ts'
import type { XmlNode } from './xml/xmlNode.ts'

export interface ParameterEditRow {
  readonly id: string
  readonly key: string
  readonly type: ParameterType
  readonly required: boolean
  /** The example. */
  readonly value: string
  readonly defaultValue: string
  readonly enumValues: string
  readonly description: string
}

export interface HeaderEditRow {
  readonly id: string
  readonly key: string
  readonly value: string
  readonly description: string
}

/** A flat list of these is a tree: children follow their parent one deeper. */
export interface FieldEditRow {
  readonly id: string
  readonly depth: number
  readonly name: string
  readonly type: FieldType
  readonly required: boolean
  readonly desc: string
  readonly example: string
  readonly defaultValue: string
  readonly enumValues: string
  readonly length: string
}

export interface ErrorResponseEditRow {
  readonly id: string
  readonly statusCode: string
  readonly title: string
  readonly description: string
  readonly fields: readonly FieldEditRow[]
  readonly xmlNodes: readonly XmlNode[]
}

/** A row as it was stored: older ones lack some members. */
type Stored<Row extends { readonly id: number }> = Pick<Row, 'id'> & {
  readonly [Member in keyof Row]?: Row[Member] | null
}

export function toParamEditRows(rows: readonly Stored<ParameterRow>[]): ParameterEditRow[] {
  return rows.map((row) => ({
    id: String(row.id),
    key: row.keyName ?? '',
    type: isParameterType(row.dataType) ? row.dataType : 'STRING',
    required: row.required ?? false,
    value: row.exampleValue ?? '',
    defaultValue: row.defaultValue ?? '',
    enumValues: normalizeEnumText(row.enumValues),
    description: row.description ?? '',
  }))
}

export function toHeaderEditRows(rows: readonly Stored<HeaderRow>[]): HeaderEditRow[] {
  return rows.map((row) => ({
    id: String(row.id),
    key: row.keyName ?? '',
    value: row.valueExample ?? '',
    description: row.description ?? '',
  }))
}

/** The rows of a header template as new rows of a document. */
export function copyHeaderRowsAsEditRows(rows: readonly Stored<HeaderRow>[]): HeaderEditRow[] {
  return toHeaderEditRows(rows).map((row) => ({ ...row, id: makeRowId('header') }))
}

export function toFieldEditRows(rows: readonly Stored<BodyFieldRow>[]): FieldEditRow[] {
  return rows.map((row, index) => {
    const type = row.type ?? 'STRING'
    return {
      id: String(row.id),
      depth: row.depth ?? 0,
      name: row.fieldName ?? '',
      type,
      required: row.required ?? false,
      desc: row.description ?? '',
      example: hasOwnExample(rows, index) ? (row.exampleValue ?? '') : '',
      defaultValue: row.defaultValue ?? '',
      enumValues: normalizeEnumText(row.enumValues),
      length: row.length ?? '',
    }
  })
}

export function toErrorResponseEditRows(
  responses: readonly Stored<ErrorResponse>[],
): ErrorResponseEditRow[] {
  return responses.map((response) => ({
    id: String(response.id),
    statusCode: String(response.statusCode ?? ''),
    title: response.title ?? '',
    description: response.description ?? '',
    fields: toFieldEditRows(response.fields ?? []),
    xmlNodes: parseXmlNodesOrEmpty(response.bodyRaw),
  }))
}

/** Keeps rows without a name: their place in the list is the author's. */
export function toParameterPayload(rows: readonly ParameterEditRow[]): ParameterRowBody[] {
  return rows.map((row, sortOrder) => ({
    keyName: row.key.trim(),
    dataType: row.type,
    required: row.required,
    exampleValue: row.value.trim(),
    defaultValue: row.defaultValue.trim(),
    enumValues: normalizeEnumText(row.enumValues),
    description: row.description.trim(),
    sortOrder,
  }))
}

/** Drops rows in which nothing is written. */
export function toHeaderPayload(rows: readonly HeaderEditRow[]): HeaderRowBody[] {
  return rows
    .map(({ key, value, description }) => ({
      keyName: key.trim(),
      valueExample: value.trim(),
      description: description.trim(),
    }))
    .filter((row) => Object.values(row).some(Boolean))
    .map((row, sortOrder) => ({ ...row, sortOrder }))
}

/** The rows that count as headers, trimmed. */
export function cleanHeaderEditRows(rows: readonly HeaderEditRow[]): HeaderEditRow[] {
  return rows
    .map((row) => ({
      id: row.id,
      key: row.key.trim(),
      value: row.value.trim(),
      description: row.description.trim(),
    }))
    .filter(({ key }) => key !== '')
}

export function buildHeaderTemplatePayload(
  name: string,
  headers: readonly HeaderEditRow[],
): HeaderTemplateBody {
  return { name: name.trim(), headers: keyedHeaders(toHeaderPayload(headers)) }
}

/** Keeps rows without a name: their children hang on them. */
export function toFieldPayload(rows: readonly FieldEditRow[]): BodyFieldRowBody[] {
  return rows.map((row, sortOrder) => ({
    fieldName: row.name.trim(),
    type: row.type,
    required: row.required,
    exampleValue: hasOwnExample(rows, sortOrder) ? row.example.trim() : '',
    defaultValue: row.defaultValue.trim(),
    enumValues: normalizeEnumText(row.enumValues),
    description: row.desc.trim(),
    length: row.length.trim(),
    depth: row.depth,
    sortOrder,
  }))
}

function hasOwnExample(
  rows: readonly Stored<BodyFieldRow>[] | readonly FieldEditRow[],
  index: number,
) {
  const row = rows[index]
  return takesExample(row?.type, (rows[index + 1]?.depth ?? 0) > (row?.depth ?? 0))
}

/** Error responses have the format of the response body. */
export function toErrorResponsePayload(
  rows: readonly ErrorResponseEditRow[],
  format: BodyFormat,
): ErrorResponseBody[] {
  return rows.map((row, sortOrder) => ({
    ...readStatus(row),
    description: row.description.trim(),
    sortOrder,
    fields: format === 'JSON' ? toFieldPayload(row.fields) : [],
    bodyRaw: format === 'XML' ? storedXmlText(row.xmlNodes) : '',
  }))
}

/** By itself: the "4" of "4XX" is none. */
const STATUS_CODE = /^\d{1,9}(?!\S)/

/** False for what would be stored before the title. */
export function isStatusCode(text: string): boolean {
  return text.trim() === '' || STATUS_CODE.test(text.trim())
}

/** What is no number stands before the title, as it does after an import: "4XX: Client errors". */
function readStatus(row: ErrorResponseEditRow): Pick<ErrorResponseBody, 'statusCode' | 'title'> {
  const [typed, title] = [row.statusCode.trim(), row.title.trim()]
  const code = STATUS_CODE.exec(typed)?.[0] ?? ''
  const words = typed.slice(code.length).trim()
  return {
    statusCode: code === '' ? null : Number(code),
    title: joinWords(words, title),
  }
}

/** One alone if it has all that the other says. */
function joinWords(words: string, title: string): string {
  if (hasWords(title, words)) return title
  if (hasWords(words, title)) return words
  return [words, title].filter(Boolean).join(': ')
}

function hasWords(text: string, sought: string): boolean {
  const wordsOf = (some: string) => some.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [some]
  return ` ${wordsOf(text).join(' ')} `.includes(` ${wordsOf(sought).join(' ')} `)
}

function normalizeEnumText(text: string | null | undefined): string {
  return joinEnumValues(splitEnumValues(text))
}
