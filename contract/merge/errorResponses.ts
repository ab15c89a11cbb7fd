import type { BodyFieldRowBody, ErrorResponseBody } from '../api/rows.ts'
import { groupBy } from '../groupBy.ts'
import { comparableFields, comparableXml } from './comparable.ts'
import { titledErrorResponseKey } from './rows/keys.ts'
import { ERROR_LINES, type ErrorLine, isField } from './rows/kinds.ts'
import { mergeRows } from './rows/mergeRows.ts'
import { type Outcome, ofEach, type Sides } from './sides.ts'
import { withoutMixture } from './wholeBody.ts'
import type { WordsOf } from './words.ts'

/** By status code, and their fields row by row: each response is followed by its fields, in one list. */
export function mergeErrorResponses(
  lists: Sides<readonly ErrorResponseBody[]>,
  wordsOf: WordsOf,
): Outcome<readonly ErrorResponseBody[]> {
  const lines = ofEach(lists, (responses) =>
    responses.flatMap((response): readonly ErrorLine[] => [
      { ...response, fields: [] },
      ...response.fields,
    ]),
  )
  const { value, hasReplaced } = mergeRows(lines, ERROR_LINES, wordsOf)
  const responsesByKey = ofEach(lists, (list) => groupBy(list, titledErrorResponseKey))
  const merged = toResponses(value).map((response) => {
    const key = titledErrorResponseKey(response)
    const sides = ofEach(responsesByKey, (known) => known.get(key)?.[0].fields ?? response.fields)
    const fields = withoutMixture({ value: response.fields, hasReplaced }, sides)
    return { response: { ...response, fields: fields.value }, hasReplaced: fields.hasReplaced }
  })
  return {
    value: merged.map(({ response }) => response),
    hasReplaced: hasReplaced || merged.some((one) => one.hasReplaced),
  }
}

export function withoutBody(response: ErrorResponseBody): ErrorResponseBody {
  return { ...response, fields: [], bodyRaw: '' }
}

/** What the responses say in the format of the document's response. */
export function comparableBodies(responses: readonly ErrorResponseBody[]): readonly unknown[] {
  return responses
    .filter(({ fields, bodyRaw }) => fields.length > 0 || bodyRaw !== '')
    .map(({ fields, bodyRaw }) => [comparableFields(fields), comparableXml(bodyRaw)])
}

function toResponses(lines: readonly ErrorLine[]): readonly ErrorResponseBody[] {
  const responses: (ErrorResponseBody & { readonly fields: BodyFieldRowBody[] })[] = []
  for (const line of lines) {
    const fields = responses.at(-1)?.fields
    if (!isField(line)) responses.push({ ...line, fields: [], sortOrder: responses.length })
    else fields?.push({ ...line, sortOrder: fields.length })
  }
  return responses
}
