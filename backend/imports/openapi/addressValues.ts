import type { FieldType } from '../../../contract/api/rows.ts'
import { listOf, textOf, type Value } from '../values.ts'
import { parsed } from './keywords.ts'

interface Described {
  readonly type: FieldType
  readonly example: unknown
  readonly defaultValue: string
}

/** The example and the default of a parameter as they are sent. */
export function sentValues(parameter: Value, { type, example, defaultValue }: Described) {
  const [own, usual] = [example, defaultValue].map((value) =>
    type === 'ARRAY' ? parsed(value) : value,
  )
  const sent = { exampleValue: joined(own, parameter), defaultValue: joined(usual, parameter) }
  if (!isRepeated(parameter)) return sent
  // One row is one value.
  const [first, second] = listOf(sent.exampleValue ? own : usual)
  return second === undefined ? sent : { ...sent, exampleValue: textOf(first) }
}

function joined(value: unknown, { content, style, collectionFormat }: Value): string {
  // What has a media type travels as the text of that type.
  if (!Array.isArray(value) || content) return textOf(value)
  const separator = SEPARATORS[textOf(style ?? collectionFormat)] ?? ','
  return value.map(textOf).join(separator)
}

/** In place of a comma, in OpenAPI 3 and Swagger 2.0. */
const SEPARATORS: Readonly<Record<string, string>> = {
  spaceDelimited: ' ',
  pipeDelimited: '|',
  ssv: ' ',
  tsv: '\t',
  pipes: '|',
}

/** Whether each value of a list has the name before it: `ids=1&ids=2`. */
function isRepeated(parameter: Value): boolean {
  if (parameter.in !== 'query') return false
  const { schema, style = 'form', explode = style === 'form', collectionFormat } = parameter
  return schema ? explode === true : collectionFormat === 'multi'
}
