import type { FieldSize } from '../../core/components/Field.tsx'
import { TreeSearchBox } from '../../core/components/TreeSearchBox.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { TreeSearch } from './useTreeSearch.ts'

interface TreeSearchFieldProps {
  readonly search: TreeSearch
  readonly label: string
  readonly placeholder?: string
  readonly size?: FieldSize
  readonly className?: string
}

/** The field of a `TreeSearch`, and under it how many documents it finds. */
export function TreeSearchField(props: TreeSearchFieldProps) {
  const t = useTranslator()
  const { isSearching, foundCount } = props.search
  const found =
    foundCount > 0 ? t('검색된 문서 {0}건', { 0: foundCount }) : t('검색 결과가 없습니다.')
  return <TreeSearchBox {...props} caption={isSearching ? found : ''} />
}
