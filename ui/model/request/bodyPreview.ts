import type { BodyFieldRowBody, BodyFormat } from '../../../contract/api/rows.ts'
import { fieldRowsToJson, type JsonExample } from '../bodyFields.ts'
import { withoutXmlNotes } from '../xml/notes.ts'

/** The example of a stored body. XML is stored with its descriptions, so nothing else may be shown or sent as one. */
export function bodyPreview(
  format: BodyFormat,
  rawText: string | null,
  fields: readonly BodyFieldRowBody[],
): JsonExample {
  switch (format) {
    case 'JSON':
      return fieldRowsToJson(fields)
    case 'XML': {
      const pretty = withoutXmlNotes(rawText ?? '').trim()
      return { hasField: pretty !== '', pretty }
    }
    case 'NONE':
      return { hasField: false, pretty: '' }
  }
}
