import { useMemo, useState } from 'react'
import { filterCategoryTree, isEmptyTree, type SearchHits, type TreeContent } from './search.ts'

/**
 * What the search leaves of the tree. On its way to 주문 the text is 줌 and 주무, which find nothing:
 * while the word `isUnfinished`, what was found last stays in the place of nothing.
 */
export function useFoundTree(
  { roots, uncategorized }: TreeContent,
  query: string,
  hits: SearchHits,
  isUnfinished: boolean,
): TreeContent {
  const found = useMemo(
    () => filterCategoryTree({ roots, uncategorized }, query, hits),
    [roots, uncategorized, query, hits],
  )
  const [former, setFormer] = useState<TreeContent | null>(null)
  if (isUnfinished && isEmptyTree(found)) return former ?? found
  // The whole tree is no result: a search would open all of it.
  const result = found.roots === roots ? null : found
  if (result !== former) setFormer(result)
  return found
}
