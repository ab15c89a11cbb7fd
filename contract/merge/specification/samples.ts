import { formatJson, isPlainObject, parseExactJson } from '../../json/exactJson.ts'
import { mergeWhole, type Outcome, ofEach, type Sides } from '../sides.ts'
import type { WordsOf } from '../words.ts'
import { mergeMembers, readJson } from './members.ts'

/** Samples are merged by member if all three are JSON; any other text stays whole. */
export function mergeSamples(texts: Sides<string>, wordsOf: WordsOf): Outcome<string> {
  const whole = mergeWhole(texts, wordsOf)
  if (!whole.hasReplaced) return whole
  const { base, mine, theirs } = ofEach(
    texts,
    (text) => readJson(text) && parseExactJson(text.trim() || '{}'),
  )
  if (!base || !mine || !theirs) return whole
  const { value, hasReplaced } = mergeJson({ base, mine, theirs })
  return { value: formatJson(value), hasReplaced }
}

/** By member where both sides have members, and by place in lists of one length. */
function mergeJson(values: Sides<unknown>): Outcome<unknown> {
  const whole = mergeWhole(values, (value) => (value === undefined ? '' : formatJson(value, 0)))
  if (!whole.hasReplaced) return whole
  const { base, mine, theirs } = values
  if (isPlainObject(mine) && isPlainObject(theirs)) {
    return mergeMembers({ base: isPlainObject(base) ? base : {}, mine, theirs }, mergeJson)
  }
  const lists = [base, mine, theirs].filter((value) => Array.isArray(value))
  if (lists.length < 3 || new Set(lists.map((list) => list.length)).size > 1) return whole
  const { value, hasReplaced } = mergeMembers(
    ofEach(values, (list) => ({ ...(Array.isArray(list) && list) })),
    mergeJson,
  )
  return { value: Object.values(value), hasReplaced }
}
