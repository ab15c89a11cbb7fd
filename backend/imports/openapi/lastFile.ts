import type { DocumentBodyInput } from '../../../contract/api/documents.ts'
import type { BodyFieldRowBody, BodyFormat } from '../../../contract/api/rows.ts'
import { pairRows } from '../../../contract/merge/rows/pairRows.ts'
import { type Body, type FoundError, NO_BODY } from '../bodies.ts'
import type { Branch, Field } from '../fields.ts'
import { isContentType } from '../headers.ts'
import { withDeprecation } from './deprecation.ts'

// What a file leaves in another one stays as the last file gave it.

/** The rows of a JSON body. */
export interface LastRows {
  readonly rows: readonly BodyFieldRowBody[]
  /** The example of the whole body lies in another file. */
  readonly isExampleUnread: boolean
}

/** In the order of the last file, with those that only this one gives at the end. */
export function withLast<Row extends object>(
  rows: readonly Row[],
  last: readonly Row[],
  nameOf: (row: Row) => string,
): readonly Row[] {
  const continued = pairRows(rows, last, [nameOf])
  const known = new Set(continued.values())
  return [...last.map((row) => continued.get(row) ?? row), ...rows.filter((row) => !known.has(row))]
}

const DEPRECATED = { deprecated: true }

/** What this file says of something that lies in another one. Either may call it deprecated. */
export function newerText(text: string, last: string): string {
  if (text === withDeprecation(DEPRECATED, '')) return withDeprecation(DEPRECATED, last)
  return last.endsWith(text) ? last : text
}

/** A field whose schema lies in another file. This one may still describe it. */
export function withLastField(field: Field, last: Field): Field {
  return {
    ...field,
    type: last.type,
    exampleValue: last.exampleValue,
    defaultValue: field.defaultValue || last.defaultValue,
    enumValues: field.enumValues || last.enumValues,
    description: newerText(field.description, last.description),
    length: field.length || last.length,
  }
}

/** Rows as the schema gave them. */
export function rowBranches(rows: readonly BodyFieldRowBody[], depth = 0): readonly Branch[] {
  return rows.flatMap((field, index) => {
    if (field.depth !== depth) return []
    const below = rows.slice(index + 1)
    const end = below.findIndex((row) => row.depth <= depth)
    return { field, below: () => rowBranches(below.slice(0, end < 0 ? undefined : end), depth + 1) }
  })
}

export function lastRequest(last: DocumentBodyInput): Body {
  const header = last.headers.find(isContentType)
  const body = bodyOf(last.requestBodyFormat, last.requestFields, last.requestBodyRaw)
  return { ...body, type: header?.valueExample ?? null }
}

export function lastResponse(last: DocumentBodyInput): Body {
  return bodyOf(last.responseBodyFormat, last.responseFields, last.responseBodyRaw)
}

/** `many` is what it stands for when it has no code. */
export function lastError(
  last: DocumentBodyInput,
  statusCode: number | null,
  many: string,
): FoundError | undefined {
  const error = last.errorResponses.find(
    (one) => one.statusCode === statusCode && standsFor(many, one.title),
  )
  if (!error) return undefined
  const { title, description, fields, bodyRaw } = error
  const format = fields.length > 0 || bodyRaw ? last.responseBodyFormat : 'NONE'
  return { statusCode, title, description, body: bodyOf(format, fields, bodyRaw) }
}

/** Whether the title of an error says so: "default", or "4XX". */
export function standsFor(many: string, title: string): boolean {
  return many === '' || new RegExp(`^${many}\\b`, 'i').test(title)
}

function bodyOf(format: BodyFormat, fields: Body['fields'], raw: string): Body {
  return { ...NO_BODY, format, fields, xml: format === 'XML' ? raw : '' }
}
