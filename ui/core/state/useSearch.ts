import { useMemo, useState } from 'react'
import { useSearchText } from './useSearchText.ts'

export interface Search<Found> {
  /** As it stands in the field. */
  readonly text: string
  readonly setText: (text: string) => void
  readonly setComposing: (isComposing: boolean) => void
  /** The text that `found` belongs to. */
  readonly searched: string
  readonly found: Found
}

/**
 * A search as one types; keep `find` steady. On its way to 주문 the text is 줌 and 주무, which find
 * nothing: during a composition the last result stays.
 */
export function useSearch<Found>(
  find: (text: string) => Found,
  isNothing: (found: Found) => boolean,
): Search<Found> {
  const { text, query, isComposing, setText, setComposing } = useSearchText()
  const [searched, setSearched] = useState('')
  const foundByQuery = useMemo(() => find(query), [find, query])
  const isKept = searched !== query && isComposing && isNothing(foundByQuery)
  if (searched !== query && !isKept) setSearched(query)
  const found = useMemo(
    () => (isKept ? find(searched) : foundByQuery),
    [find, searched, isKept, foundByQuery],
  )
  return { text, setText, setComposing, searched, found }
}
