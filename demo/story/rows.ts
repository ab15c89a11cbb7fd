/** Short forms for the rows of the story; each is numbered by its place. */

import type { Id } from '../../contract/api/common.ts'
import type { BodyFieldRow, FieldType, HeaderRow } from '../../contract/api/rows.ts'

type Header = readonly [id: Id, keyName: string, valueExample: string, description: string]

export type Field = readonly [
  id: Id,
  fieldName: string,
  type: FieldType,
  exampleValue: string,
  description: string,
  unusual?: Partial<Pick<BodyFieldRow, 'required' | 'depth'>>,
]

export function headerRows(...headers: readonly Header[]): readonly HeaderRow[] {
  return headers.map(([id, keyName, valueExample, description], sortOrder) => ({
    id,
    keyName,
    valueExample,
    description,
    sortOrder,
  }))
}

export function fieldRows(
  section: BodyFieldRow['section'],
  fields: readonly Field[],
): readonly BodyFieldRow[] {
  return fields.map(([id, fieldName, type, exampleValue, description, unusual], sortOrder) => ({
    id,
    section,
    fieldName,
    type,
    required: true,
    exampleValue,
    defaultValue: '',
    enumValues: '',
    description,
    length: '',
    depth: 0,
    sortOrder,
    ...unusual,
  }))
}

export function prettyJson(value: unknown): string {
  return JSON.stringify(value, null, 2)
}
