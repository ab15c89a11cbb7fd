import { type Body, jsonBody, NO_BODY } from '../bodies.ts'
import { listOf, member, objectOf, textOf, type Value } from '../values.ts'
import { exampleOf, parsed } from './keywords.ts'
import type { References } from './references.ts'
import type { Schemas } from './schemas.ts'

const isJson = (type: string) => /^(application\/json|[^;]*\+json|\*\/\*)\s*(;|$)/i.test(type)
const isXml = (type: string) => /^(application\/xml|text\/xml|[^;]*\+xml)\s*(;|$)/i.test(type)
const isForm = (type: string) =>
  /^(application\/x-www-form-urlencoded|multipart\/form-data)\s*(;|$)/i.test(type)

/** What is sent without a header that names it. A charset makes no other type, and nobody can send a "*". */
const isUsual = (type: string) =>
  type.includes('*') || /^application\/(json|xml)\s*(;\s*charset=[^;]*)?$/i.test(type)

/** Reads the `content` of OpenAPI 3: JSON is preferred to XML, and XML to a form. */
export function readBody(
  content: unknown,
  side: 'REQUEST' | 'RESPONSE',
  schemas: Schemas,
  references: References,
): Body {
  const byType = references.members(content)
  const types = Object.keys(byType).sort(
    (one, other) => Number(isUsual(other)) - Number(isUsual(one)),
  )
  const type = types.find(isJson) ?? types.find(isXml) ?? types.find(isForm)
  if (type === undefined) {
    const named = types.find((one) => !isUsual(one)) || null
    return { ...NO_BODY, type: named, unsupported: types.length > 0 }
  }
  const media = references.members(byType[type])
  const outerBefore = references.outerCount
  const example = mediaExample(media, references)
  const hasOuterExample = references.outerCount > outerBefore
  const named = { type: isUsual(type) ? null : type, isForm: isForm(type) }
  if (isXml(type)) {
    const xml = xmlText(example)
    const read = xml ? { xml } : schemas.xml(media.schema, example, side)
    return { ...NO_BODY, ...named, ...read, format: 'XML' }
  }
  const formSide = /^multipart/i.test(type) ? 'PARTS' : 'PAIRS'
  const sentSide = side === 'REQUEST' && isForm(type) ? formSide : side
  const pairs = isForm(type) && sentSide !== 'PARTS' ? formPairs(example) : null
  const schema = pairs && schemas.shape(media.schema)?.type !== 'OBJECT' ? undefined : media.schema
  const fields = schemas.fields(schema, pairs ?? example, sentSide)
  if (!hasOuterExample) return { ...jsonBody(fields), ...named }
  // Others without an example may have the same list.
  const rows = [...fields.rows]
  schemas.unread.add(rows)
  return { ...jsonBody({ ...fields, rows }), ...named }
}

/** Puts the body of Swagger 2.0, which says once for all what is consumed and produced, in that form. */
export function contentOf(schema: unknown, types: unknown, examples: unknown): Value {
  const named = Object.keys(objectOf(examples))
  const known = [...new Set([...listOf(types).map(textOf), ...named])]
  const offered = known.length > 0 ? known : ['application/json']
  return Object.fromEntries(
    offered.map((type) => [type, { schema, example: member(examples, type) }]),
  )
}

function mediaExample(media: Value, references: References): unknown {
  const [first] = Object.values(references.members(media.examples))
  return parsed(
    media.example ??
      references.resolve(first)?.value ??
      exampleOf(references.resolve(media.schema) ?? {}),
  )
}

/** Some describe a form only by the line that is sent. */
function formPairs(example: unknown): Value | null {
  const isLine = typeof example === 'string' && example.includes('=')
  return isLine ? Object.fromEntries(new URLSearchParams(example)) : null
}

function xmlText(example: unknown): string {
  return typeof example === 'string' && example.trim().startsWith('<') ? example.trim() : ''
}
