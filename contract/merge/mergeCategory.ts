import type { CategoryContent } from '../api/categories.ts'
import { mergeGuides } from './guide.ts'
import { type Merged, together } from './merged.ts'
import { HEADERS } from './rows/kinds.ts'
import { mergeRows } from './rows/mergeRows.ts'
import { memberOf, mergeWhole } from './sides.ts'
import { wordsWithout } from './words.ts'

/** As `mergeDocument`, for what a category says itself. */
export function mergeCategory(
  base: CategoryContent,
  mine: CategoryContent,
  theirs: CategoryContent,
): Merged<CategoryContent> {
  const sides = { base, mine, theirs }
  const wordsOf = wordsWithout('AROUND')
  return together(theirs, {
    name: mergeWhole(memberOf(sides, 'name'), wordsOf),
    baseUrl: mergeWhole(memberOf(sides, 'baseUrl'), wordsOf),
    headers: mergeRows(memberOf(sides, 'headers'), HEADERS, wordsOf),
    guideContent: mergeGuides(memberOf(sides, 'guideContent'), wordsOf),
  })
}
