import type { FieldSize } from '../../core/components/Field.tsx'
import { SearchField } from '../../core/components/SearchField.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { TreeSearch } from './useTreeSearch.ts'
import './PublishedTree.css'

interface TreeSearchFieldProps {
  readonly search: TreeSearch
  readonly label: string
  readonly placeholder?: string
  readonly size?: FieldSize
}

/** The field of a `TreeSearch`, and under it how many documents it finds. */
export function TreeSearchField({
  search,
  label,
  placeholder = label,
  size,
}: TreeSearchFieldProps) {
  const t = useTranslator()
  const { text, setText, setComposing, isSearching, foundCount } = search
  return (
    <div className="docs-tree-search">
      <SearchField
        {...{ label, placeholder, size }}
        title={label}
        value={text}
        onChange={setText}
        onCompositionStart={() => setComposing(true)}
        onCompositionEnd={() => setComposing(false)}
      />
      <p role="status" className="docs-tree-found">
        {isSearching &&
          (foundCount > 0 ? t('검색된 문서 {0}건', { 0: foundCount }) : t('검색 결과가 없습니다.'))}
      </p>
    </div>
  )
}
