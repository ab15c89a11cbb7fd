import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

/** Says in a word what the colour of a compared row says. */
export function DiffKindChip({ kind }: { readonly kind: 'added' | 'removed' }) {
  const t = useTranslator()
  return <Badge tone={kind}>{t(kind === 'added' ? '추가::state' : '삭제::state')}</Badge>
}
