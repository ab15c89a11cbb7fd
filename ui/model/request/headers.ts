import type { BodyFormat, HeaderRowBody } from '../../../contract/api/rows.ts'
import { cleanHeaderEditRows, type HeaderEditRow } from '../rows.ts'
import { isContentType } from './formBody.ts'

/** `override`: the document's header stands in place of the category's. */
export type HeaderSource = 'category' | 'document' | 'override'

export interface AppliedHeader extends HeaderEditRow {
  readonly source: HeaderSource
}

/** What a request is sent with, and where each header came from. */
export function resolveAppliedHeaders(
  categoryHeaders: readonly HeaderEditRow[],
  documentHeaders: readonly HeaderEditRow[],
): AppliedHeader[] {
  const fromCategory = cleanHeaderEditRows(categoryHeaders)
  const fromDocument = cleanHeaderEditRows(documentHeaders)
  const categoryKeys = new Set(fromCategory.map(headerKey))
  const documentKeys = new Set(fromDocument.map(headerKey))
  return mergeHeaderRows(fromCategory, fromDocument).map((row) => {
    const key = headerKey(row)
    if (!documentKeys.has(key)) return { ...row, source: 'category' }
    return { ...row, source: categoryKeys.has(key) ? 'override' : 'document' }
  })
}

/** Both lists by key, whatever its case; a later row takes the place of an earlier one. */
export function mergeHeaderRows(
  first: readonly HeaderEditRow[],
  second: readonly HeaderEditRow[],
): HeaderEditRow[] {
  const merged = new Map<string, HeaderEditRow>()
  for (const row of [...first, ...second]) merged.set(headerKey(row), row)
  return [...merged.values()]
}

/** All headers of a request. The type of a JSON or XML body needs no row, and nothing is accepted without it. */
export function requestHeaders(
  rows: readonly HeaderRowBody[],
  bodyFormat: BodyFormat,
): readonly Omit<HeaderEditRow, 'id'>[] {
  const headers = rows
    .map(({ keyName, valueExample, description }) => ({
      key: keyName.trim(),
      value: valueExample.trim(),
      description,
    }))
    .filter(({ key }) => key !== '')
  if (bodyFormat === 'NONE') return headers
  const telling = headers.filter((header) => !isContentType(header) || header.value !== '')
  if (telling.some(isContentType)) return telling
  return [...telling, { key: 'Content-Type', value: BODY_TYPES[bodyFormat], description: '' }]
}

export const BODY_TYPES = { JSON: 'application/json', XML: 'application/xml' }

function headerKey(row: HeaderEditRow): string {
  return row.key.toLowerCase()
}
