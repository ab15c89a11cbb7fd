import { useDeferredValue, useState } from 'react'
import type { FieldSize } from './Field.tsx'
import { SearchField } from './SearchField.tsx'
import './TreeSearchBox.css'

/** A Korean letter that is no syllable yet, and so is found in no word. */
const HALF_SYLLABLE = /[\u3131-\u318e]$/

/** The `text` of a search field, and the `query` to filter by, for which typing never waits. */
export function useSearchText() {
  const [text, setText] = useState('')
  const [isComposing, setComposing] = useState(false)
  const query = useDeferredValue(isComposing ? text.replace(HALF_SYLLABLE, '') : text)
  return { text, query, isComposing, setText, setComposing }
}

interface TreeSearchBoxProps {
  readonly search: {
    readonly text: string
    readonly setText: (text: string) => void
    readonly setComposing: (isComposing: boolean) => void
  }
  readonly label: string
  readonly placeholder?: string
  readonly size?: FieldSize
  /** What was found. */
  readonly caption: string
}

export function TreeSearchBox({
  search,
  label,
  placeholder = label,
  size,
  caption,
}: TreeSearchBoxProps) {
  return (
    <div className="app-tree-search">
      <SearchField
        {...{ label, placeholder, size }}
        title={label}
        value={search.text}
        onChange={search.setText}
        onCompositionStart={() => search.setComposing(true)}
        onCompositionEnd={() => search.setComposing(false)}
      />
      <p role="status">{caption}</p>
    </div>
  )
}
