import { useDeferredValue, useState } from 'react'
import { SearchField } from './SearchField.tsx'
import './TreeSearchBox.css'

export type TreeSearch = ReturnType<typeof useTreeSearch>

/** A Korean letter that is no syllable yet, and so is found in no word. */
const HALF_SYLLABLE = /[\u3131-\u318e]$/

/** The `text` of a search field, and the `query` to filter by, for which typing never waits. */
export function useTreeSearch() {
  const [text, setText] = useState('')
  const [isComposing, setComposing] = useState(false)
  const query = useDeferredValue(isComposing ? text.replace(HALF_SYLLABLE, '') : text)
  return { text, query, isComposing, setText, setComposing }
}

interface TreeSearchBoxProps {
  readonly search: TreeSearch
  readonly label: string
  readonly placeholder?: string
  /** What was found. */
  readonly caption: string
}

export function TreeSearchBox({ search, label, placeholder = label, caption }: TreeSearchBoxProps) {
  return (
    <div className="app-tree-search">
      <SearchField
        label={label}
        placeholder={placeholder}
        value={search.text}
        onChange={search.setText}
        onCompositionStart={() => search.setComposing(true)}
        onCompositionEnd={() => search.setComposing(false)}
      />
      <p aria-live="polite">{caption}</p>
    </div>
  )
}
