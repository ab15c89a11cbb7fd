import type { DocumentBodyInput, DocumentSearchPlace } from '../../contract/api/documents.ts'
import type { BodyFieldRowBody } from '../../contract/api/rows.ts'

/** The places of a document in the order in which a match is reported; the category's name joins in later. */
const PLACES = ['TITLE', 'CATEGORY', 'ENDPOINT', 'CONTENT', 'REQUEST', 'RESPONSE', 'ERROR'] as const

// Never part of a search term, because those are split at white space.
const SEPARATOR = '\f'

/** Everything that can be found in a document, in lower case, one part for each place. */
export function searchText(content: DocumentBodyInput): string {
  const parts: Record<Exclude<DocumentSearchPlace, 'CATEGORY'>, readonly string[]> = {
    TITLE: [content.title],
    ENDPOINT: [content.method ?? '', content.endpoint ?? ''],
    CONTENT: [content.description, ...visibleTexts(content)],
    REQUEST: [
      ...[...content.pathParameters, ...content.queryParameters].flatMap((row) => [
        row.keyName,
        row.exampleValue,
        row.description,
      ]),
      ...content.headers.flatMap((row) => [row.keyName, row.valueExample, row.description]),
      ...fieldTexts(content.requestFields),
      content.requestBodyFormat === 'XML' ? content.requestBodyRaw : '',
    ],
    RESPONSE: [...fieldTexts(content.responseFields), content.responseBodyRaw],
    ERROR: content.errorResponses.flatMap((response) => [
      String(response.statusCode ?? ''),
      response.title,
      response.description,
      ...fieldTexts(response.fields),
      response.bodyRaw,
    ]),
  }
  return PLACES.filter((place) => place !== 'CATEGORY')
    .map((place) => parts[place].filter(Boolean).join(' ').replace(/\s+/g, ' ').toLowerCase())
    .join(SEPARATOR)
}

export function searchTerms(query: string): string[] {
  return [...new Set(query.toLowerCase().split(/\s+/).filter(Boolean))]
}

/** Where a document holds the terms: the first place with all of them, else the first with any. */
export function findPlace(
  stored: string,
  categoryName: string,
  terms: readonly string[],
): DocumentSearchPlace | null {
  const texts = stored.split(SEPARATOR)
  texts.splice(PLACES.indexOf('CATEGORY'), 0, categoryName.toLowerCase())
  if (!terms.every((term) => texts.some((text) => text.includes(term)))) return null
  const place =
    PLACES.find((_, index) => terms.every((term) => texts[index]?.includes(term))) ??
    PLACES.find((_, index) => terms.some((term) => texts[index]?.includes(term)))
  return place ?? null
}

function fieldTexts(fields: readonly BodyFieldRowBody[]): string[] {
  return fields.flatMap((field) => [field.fieldName, field.exampleValue, field.description])
}

function visibleTexts(content: DocumentBodyInput): string[] {
  if (content.documentType === 'TEXT') return [withoutTags(content.content)]
  return content.documentType === 'INTERFACE' ? jsonTexts(content.content) : []
}

function withoutTags(html: string): string {
  return html
    .replace(/<[^<>]*>/g, ' ')
    .replace(/&nbsp;/g, ' ')
    .replace(/&lt;/g, '<')
    .replace(/&gt;/g, '>')
    .replace(/&quot;/g, '"')
    .replace(/&#39;/g, "'")
    .replace(/&amp;/g, '&')
}

/** The texts in a JSON value; the names of its members say nothing about the document. */
function jsonTexts(json: string): string[] {
  const texts: string[] = []
  try {
    JSON.parse(json, (key, value) => {
      if (typeof value === 'string' && key !== 'id') texts.push(value)
      return value
    })
  } catch {
    return [json]
  }
  return texts
}
