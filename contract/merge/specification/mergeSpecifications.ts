import { isPlainObject } from '../../json/exactJson.ts'
import { mergeWhole, type Outcome, ofEach, type Sides } from '../sides.ts'
import type { WordsOf } from '../words.ts'
import { BLANK_SPECIFICATION, unsaidBefore } from './blankSpecification.ts'
import { type Members, mergeMembers, readMembers } from './members.ts'
import { withMergedNames } from './renamedMembers.ts'
import { mergeSamples } from './samples.ts'
import { isRowList, mergeSpecificationRows } from './specificationRows.ts'

/** Interface specifications are merged by member, their lists by row. One that is no JSON stays whole. */
export function mergeSpecifications(texts: Sides<string>, wordsOf: WordsOf): Outcome<string> {
  const { base, mine, theirs } = ofEach(texts, readMembers)
  if (!base || !mine || !theirs) return mergeWhole(texts, wordsOf)
  const sides = withMergedNames({ base, mine, theirs })
  const { value, hasReplaced } = mergeSaid(sides, BLANK_SPECIFICATION, wordsOf)
  const isTheirs = wordsOf(value) === wordsOf(theirs)
  return { value: isTheirs ? texts.theirs : JSON.stringify(value), hasReplaced }
}

/** Whoever leaves a member out says what a blank specification does. */
function mergeSaid(sides: Sides<Members>, blank: Members, wordsOf: WordsOf): Outcome<Members> {
  return mergeMembers(sides, (values, name) => {
    const inner = blank[name]
    const hasInner = isPlainObject(inner) && values.mine !== undefined
    const unsaid = hasInner ? {} : unsaidBefore(values.mine, inner)
    const { base = unsaid, mine, theirs = unsaid } = values
    const merged = mergeMember({ base, mine, theirs }, isPlainObject(inner) ? inner : {}, wordsOf)
    const staysUnsaid = values.theirs === undefined && wordsOf(merged.value) === wordsOf(unsaid)
    return staysUnsaid ? { ...merged, value: undefined } : merged
  })
}

function mergeMember(
  { base, mine, theirs }: Sides<unknown>,
  blank: Members,
  wordsOf: WordsOf,
): Outcome<unknown> {
  if (isPlainObject(base) && isPlainObject(mine) && isPlainObject(theirs)) {
    return mergeSaid({ base, mine, theirs }, blank, wordsOf)
  }
  if (isRowList(base) && isRowList(mine) && isRowList(theirs)) {
    return mergeSpecificationRows({ base, mine, theirs }, wordsOf)
  }
  if (typeof base === 'string' && typeof mine === 'string' && typeof theirs === 'string') {
    return mergeSamples({ base, mine, theirs }, wordsOf)
  }
  return mergeWhole({ base, mine, theirs }, wordsOf)
}
