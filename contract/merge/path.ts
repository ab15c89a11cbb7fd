import type { DocumentBodyInput } from '../api/documents.ts'
import type { ParameterRowBody } from '../api/rows.ts'
import { nameKey, parameterKey } from './rows/keys.ts'
import { PARAMETERS } from './rows/kinds.ts'
import { mergeRows } from './rows/mergeRows.ts'
import { memberOf, mergeWhole, type Outcome, ofEach, type Sides } from './sides.ts'
import type { WordsOf } from './words.ts'

/** The path and its parameters count one by one, but a row goes with its place in the path. */
export function mergePath(documents: Sides<DocumentBodyInput>, wordsOf: WordsOf) {
  const endpoints = memberOf(documents, 'endpoint')
  const endpoint = mergeWhole(endpoints, wordsOf)
  const lists = memberOf(documents, 'pathParameters')
  const rows = mergeRows(lists, PARAMETERS, wordsOf)
  const { mine, theirs } = ofEach(endpoints, (path) => String(placesIn(path)))
  const fits = mine === theirs
  return {
    endpoint,
    pathParameters: fits ? rows : fitRows(placesIn(endpoint.value), rows, lists, wordsOf),
  }
}

function fitRows(
  places: readonly string[],
  { value: merged, hasReplaced }: Outcome<readonly ParameterRowBody[]>,
  lists: Sides<readonly ParameterRowBody[]>,
  wordsOf: WordsOf,
): Outcome<readonly ParameterRowBody[]> {
  const known = [...merged, ...lists.mine, ...lists.theirs]
  const value = places.flatMap((place) => {
    const index = known.findIndex((row) => parameterKey(row) === place)
    return index < 0 ? [] : known.splice(index, 1)
  })
  const { base, mine, theirs } = ofEach(
    lists,
    (rows) => new Map(rows.map((row) => [parameterKey(row), wordsOf(row)])),
  )
  const hasLostChange = merged
    .map(parameterKey)
    .filter((key) => !places.includes(key))
    .some((key) => mine.get(key) !== base.get(key) || theirs.get(key) !== base.get(key))
  return { value, hasReplaced: hasReplaced || hasLostChange }
}

/** The names between braces. */
function placesIn(path: string | null): readonly string[] {
  return Array.from((path ?? '').matchAll(/\{([^{}]*)\}/g), ([, name]) => nameKey(name))
}
