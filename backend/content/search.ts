import {
  type DocumentBodyInput,
  type DocumentSearchPlace,
  DOCUMENT_SEARCH_PLACES as PLACES,
} from '../../contract/api/documents.ts'
import type {
  BodyFieldRowBody,
  ErrorResponseBody,
  HeaderRowBody,
  ParameterRowBody,
} from '../../contract/api/rows.ts'
import { cut } from '../base/text.ts'

// Never part of a search term, because those are split at white space.
const SEPARATOR = '\f'

/** Everything that can be found in a document, in lower case, one part for each place. */
export function searchText(content: DocumentBodyInput): string {
  const members = Object.values(textsByMember(content))
  return PLACES.filter((place) => place !== 'CATEGORY')
    .map((place) => joined(members.map(([foundAt, text]) => (foundAt === place ? text : ''))))
    .map((text) => text.replace(/\s+/g, ' ').toLowerCase())
    .join(SEPARATOR)
}

/** Each of them is looked for in every text of the workspace. */
const MOST_TERMS = 32
const LONGEST_QUERY = 1000

/** What lies beyond the limits doesn't count, so that somebody who pastes a paragraph still finds it. */
export function searchTerms(query: string): string[] {
  const words = cut(query, LONGEST_QUERY).toLowerCase().split(/\s+/).filter(Boolean)
  return [...new Set(words)].slice(0, MOST_TERMS)
}

/** Where a document holds the terms: the first place with all of them, else the first with any. */
export function findPlace(
  stored: Uint8Array,
  categoryName: string,
  terms: readonly Buffer[],
): DocumentSearchPlace | null {
  const texts = splitPlaces(stored)
  texts.splice(PLACES.indexOf('CATEGORY'), 0, Buffer.from(categoryName.toLowerCase()))
  // Each text is searched once for each term, since it may be megabytes long.
  const found: (readonly boolean[])[] = []
  for (const term of terms) {
    const places = texts.map((text) => text.length >= term.length && text.includes(term))
    if (!places.includes(true)) return null
    found.push(places)
  }
  const place =
    PLACES.find((_, index) => found.every((places) => places[index])) ??
    PLACES.find((_, index) => found.some((places) => places[index]))
  return place ?? null
}

/** As bytes: to make strings of the texts would take most of the time of a search. */
function splitPlaces({ buffer, byteOffset, byteLength }: Uint8Array): Buffer[] {
  const stored = Buffer.from(buffer, byteOffset, byteLength)
  const texts: Buffer[] = []
  for (let start = 0; start <= stored.length; ) {
    const found = stored.indexOf(SEPARATOR.charCodeAt(0), start)
    const end = found < 0 ? stored.length : found
    texts.push(stored.subarray(start, end))
    start = end + 1
  }
  return texts
}

const NOT_SEARCHED = [null, ''] as const

/** What each member says, and where a match in it is reported. */
function textsByMember(
  content: DocumentBodyInput,
): Readonly<Record<keyof DocumentBodyInput, readonly [DocumentSearchPlace | null, string]>> {
  const { requestBodyFormat, requestBodyRaw } = content
  return {
    title: ['TITLE', content.title],
    method: ['ENDPOINT', content.method ?? ''],
    endpoint: ['ENDPOINT', content.endpoint ?? ''],
    description: ['CONTENT', content.description],
    content: ['CONTENT', visibleText(content)],
    pathParameters: ['REQUEST', parameterTexts(content.pathParameters)],
    queryParameters: ['REQUEST', parameterTexts(content.queryParameters)],
    headers: ['REQUEST', headerTexts(content.headers)],
    requestFields: ['REQUEST', fieldTexts(content.requestFields)],
    requestBodyRaw: ['REQUEST', requestBodyFormat === 'XML' ? requestBodyRaw : ''],
    responseFields: ['RESPONSE', fieldTexts(content.responseFields)],
    responseBodyRaw: ['RESPONSE', content.responseBodyRaw],
    errorResponses: ['ERROR', joined(content.errorResponses.map(errorText))],
    documentType: NOT_SEARCHED,
    requestBodyFormat: NOT_SEARCHED,
    responseBodyFormat: NOT_SEARCHED,
  }
}

const parameterTexts = textsOf<ParameterRowBody>({
  keyName: true,
  exampleValue: true,
  description: true,
  dataType: false,
  required: false,
  defaultValue: false,
  enumValues: false,
  sortOrder: false,
})

const headerTexts = textsOf<HeaderRowBody>({
  keyName: true,
  valueExample: true,
  description: true,
  sortOrder: false,
})

const fieldTexts = textsOf<BodyFieldRowBody>({
  fieldName: true,
  exampleValue: true,
  description: true,
  type: false,
  required: false,
  defaultValue: false,
  enumValues: false,
  length: false,
  depth: false,
  sortOrder: false,
})

/** `searched` says which members of a row somebody may look for. */
function textsOf<Row extends object>(searched: Readonly<Record<keyof Row, boolean>>) {
  const names = Object.keys(searched).filter((name) => Reflect.get(searched, name))
  return (rows: readonly Row[]): string =>
    joined(rows.flatMap((row) => names.map((name) => String(Reflect.get(row, name)))))
}

function errorText(response: ErrorResponseBody): string {
  const texts: Readonly<Record<keyof ErrorResponseBody, string>> = {
    statusCode: String(response.statusCode ?? ''),
    title: response.title,
    description: response.description,
    fields: fieldTexts(response.fields),
    bodyRaw: response.bodyRaw,
    sortOrder: '',
  }
  return joined(Object.values(texts))
}

function joined(texts: readonly string[]): string {
  return texts.filter(Boolean).join(' ')
}

function visibleText({ documentType, content }: DocumentBodyInput): string {
  switch (documentType) {
    case 'TEXT':
      return withoutTags(content)
    case 'INTERFACE':
      return joined(jsonTexts(content))
    case 'API':
      return ''
  }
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
