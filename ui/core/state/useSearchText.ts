import { useDeferredValue, useState } from 'react'

/** A Korean letter that is no syllable yet, and so is found in no word. */
const HALF_SYLLABLE = /[\u3131-\u318e]$/

/**
 * The `text` of a search field, and the `query` to filter by, for which typing never waits. Where
 * one function finds everything, `useSearch` also keeps the result while a syllable is composed.
 */
export function useSearchText() {
  const [text, setText] = useState('')
  const [isComposing, setComposing] = useState(false)
  const query = useDeferredValue(isComposing ? text.replace(HALF_SYLLABLE, '') : text)
  return { text, query, isComposing, setText, setComposing }
}
