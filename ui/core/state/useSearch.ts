import { useMemo, useState } from 'react'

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
  const [text, setText] = useState('')
  const [isComposing, setComposing] = useState(false)
  const [searched, setSearched] = useState('')
  const foundByText = useMemo(() => find(text), [find, text])
  const isKept = searched !== text && isComposing && isNothing(foundByText)
  if (searched !== text && !isKept) setSearched(text)
  const found = useMemo(
    () => (isKept ? find(searched) : foundByText),
    [find, searched, isKept, foundByText],
  )
  return { text, setText, setComposing, searched, found }
}
