import type { FieldSize } from './Field.tsx'
import { joinClassNames } from './joinClassNames.ts'
import { SearchField } from './SearchField.tsx'
import './TreeSearchBox.css'

interface TreeSearchBoxProps {
  readonly search: {
    readonly text: string
    readonly setText: (text: string) => void
    readonly setComposing: (isComposing: boolean) => void
  }
  readonly label: string
  readonly placeholder?: string
  readonly size?: FieldSize
  readonly className?: string
  /** What was found. */
  readonly caption: string
}

export function TreeSearchBox({
  search,
  label,
  placeholder = label,
  size,
  className,
  caption,
}: TreeSearchBoxProps) {
  return (
    <div className={joinClassNames('app-tree-search', className)}>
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
