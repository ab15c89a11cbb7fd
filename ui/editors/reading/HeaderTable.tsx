import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { AppliedHeaderTable } from './AppliedHeaderTable.tsx'
import { FoldingCard } from './FoldingCard.tsx'
import type { ReadingHeader } from './readingDocument.ts'

interface HeaderTableProps {
  readonly title: string
  readonly rows: readonly ReadingHeader[]
  readonly isOpenAtFirst: boolean
}

/** Stored headers in a card; nothing without any. */
export function HeaderTable({ title, rows, isOpenAtFirst }: HeaderTableProps) {
  useAppLanguage()
  if (rows.length === 0) return null
  return (
    <FoldingCard
      title={title}
      right={translate('{0}개', { 0: rows.length })}
      isOpenAtFirst={isOpenAtFirst}
    >
      <AppliedHeaderTable
        rows={rows.map((row) => ({ ...row, key: row.keyName, value: row.valueExample }))}
      />
    </FoldingCard>
  )
}
