import type { DocumentBodyInput } from '../api/documents.ts'
import { jsonExample } from '../api/jsonExample.ts'
import type { BodyFieldRowBody, BodyFormat, HeaderRowBody } from '../api/rows.ts'
import { comparableFields, comparableXml } from './comparable.ts'
import { comparableBodies, mergeErrorResponses, withoutBody } from './errorResponses.ts'
import { headerKey } from './rows/keys.ts'
import { FIELDS, HEADERS } from './rows/kinds.ts'
import { mergeRows } from './rows/mergeRows.ts'
import { decide, memberOf, type Outcome, ofEach, type Sides } from './sides.ts'
import { withoutMixture } from './wholeBody.ts'
import type { WordsOf } from './words.ts'

export function mergeRequest(documents: Sides<DocumentBodyInput>, wordsOf: WordsOf) {
  const { format, raw, fields, wholeFrom } = mergeBody(
    ofEach(documents, (document) => ({
      format: document.requestBodyFormat,
      raw: document.requestBodyRaw,
      fields: document.requestFields,
      others: document.headers.filter(isContentType),
    })),
    wordsOf,
  )
  const headers = memberOf(documents, 'headers')
  const untyped = ofEach(headers, (rows) => rows.filter((row) => !isContentType(row)))
  return {
    requestBodyFormat: format,
    requestBodyRaw: raw,
    requestFields: fields,
    headers: mergeRows(onlyFrom(wholeFrom, headers, untyped), HEADERS, wordsOf),
  }
}

export function mergeResponse(documents: Sides<DocumentBodyInput>, wordsOf: WordsOf) {
  const { format, raw, fields, wholeFrom } = mergeBody(
    ofEach(documents, (document) => ({
      format: document.responseBodyFormat,
      raw: document.responseBodyRaw,
      fields: document.responseFields,
      others: comparableBodies(document.errorResponses),
    })),
    wordsOf,
  )
  const responses = memberOf(documents, 'errorResponses')
  const bodiless = ofEach(responses, (list) => list.map(withoutBody))
  return {
    responseBodyFormat: format,
    // The example of a JSON response is never stored.
    responseBodyRaw: format.value === 'JSON' ? { ...raw, value: '' } : raw,
    responseFields: fields,
    errorResponses: mergeErrorResponses(onlyFrom(wholeFrom, responses, bodiless), wordsOf),
  }
}

interface Body {
  readonly format: BodyFormat
  readonly raw: string
  readonly fields: readonly BodyFieldRowBody[]
  /** What else depends on the format. */
  readonly others: readonly unknown[]
}

interface MergedBody {
  readonly format: Outcome<BodyFormat>
  readonly raw: Outcome<string>
  readonly fields: Outcome<readonly BodyFieldRowBody[]>
  /** The side whose format stands, where the two differ: what depends on it is taken from there alone. */
  readonly wholeFrom?: 'mine' | 'theirs'
}

/** Fields are merged row by row. XML and bodies of two formats stay whole: layout and notes would mix. */
function mergeBody(bodies: Sides<Body>, wordsOf: WordsOf): MergedBody {
  const { mine, theirs } = bodies
  const hasOneFormat = mine.format === theirs.format
  if (hasOneFormat && mine.format === 'JSON') {
    const lists = memberOf(bodies, 'fields')
    const fields = withoutMixture(mergeRows(lists, FIELDS, wordsOf), lists)
    const writer = [theirs, mine].find((body) => body.fields === fields.value)
    const raw = writer?.raw ?? jsonExample(fields.value)
    return { format: untouched(mine.format), raw: untouched(raw), fields }
  }
  const { from, hasReplaced } = decide(
    ofEach(bodies, ({ format, raw, fields, others }) =>
      wordsOf([
        format,
        format === 'XML' && comparableXml(raw),
        format === 'JSON' && comparableFields(fields),
        hasOneFormat || others,
      ]),
    ),
  )
  const { format, raw, fields } = bodies[from]
  return {
    format: untouched(format),
    raw: { value: raw, hasReplaced },
    fields: untouched(fields),
    ...(!hasOneFormat && { wholeFrom: from }),
  }
}

const untouched = <Value>(value: Value): Outcome<Value> => ({ value, hasReplaced: false })

const isContentType = (row: HeaderRowBody) => headerKey(row) === 'content-type'

/** With a side given, the others count without what depends on the format. */
function onlyFrom<Value>(
  side: MergedBody['wholeFrom'],
  values: Sides<Value>,
  independent: Sides<Value>,
): Sides<Value> {
  return side ? { ...independent, [side]: values[side] } : values
}
