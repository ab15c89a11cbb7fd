import { Badge } from '../../core/components/Badge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

export const DIFF_KIND_WORDS = { added: '추가::state', removed: '삭제::state' } as const

interface DiffKindChipProps {
  readonly kind: keyof typeof DIFF_KIND_WORDS
  readonly className?: string
}

/** Says in a word what the colour of a compared row says. */
export function DiffKindChip({ kind, className }: DiffKindChipProps) {
  const t = useTranslator()
  return (
    <Badge tone={kind} className={className}>
      {t(DIFF_KIND_WORDS[kind])}
    </Badge>
  )
}
