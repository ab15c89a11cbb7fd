import { Plus, Trash2 } from 'lucide-react'
import type { MouseEvent, ReactNode } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'

interface EntryListProps<Entry> {
  readonly value: readonly Entry[]
  readonly onChange: (entries: readonly Entry[]) => void
  readonly create: () => Entry
  readonly fewest: number
  readonly most?: number
  /** The fields of one entry. */
  readonly children: (entry: Entry, onChange: (entry: Entry) => void, index: number) => ReactNode
}

/** The cards or steps of a block, each with the buttons that add one at the end and remove it. */
export function EntryList<Entry extends { readonly id: string }>({
  value: entries,
  onChange,
  create,
  fewest,
  most = Number.POSITIVE_INFINITY,
  children,
}: EntryListProps<Entry>) {
  const t = useTranslator()
  const add = () => {
    if (entries.length < most) onChange([...entries, create()])
  }
  const remove = (index: number, { currentTarget }: MouseEvent) => {
    const entry = currentTarget.closest('.guide-entry')
    const neighbour = entry?.nextElementSibling ?? entry?.previousElementSibling
    neighbour?.querySelector('button')?.focus()
    onChange(entries.toSpliced(index, 1))
  }
  const addButton = (
    <Button kind="ghost" icon={Plus} onClick={add}>
      {t('항목::action')}
    </Button>
  )
  return (
    <div className="guide-entries is-wide">
      {/* A stored block may come without any. */}
      {entries.length === 0 && addButton}
      {entries.map((entry, index) => (
        <div key={entry.id} className="guide-entry">
          {children(entry, (changed) => onChange(entries.with(index, changed)), index)}
          <div className="guide-entry-buttons is-wide">
            {addButton}
            <Button
              kind="ghost"
              icon={Trash2}
              disabled={entries.length <= fewest}
              onClick={(event) => remove(index, event)}
            >
              {t('삭제')}
            </Button>
          </div>
        </div>
      ))}
    </div>
  )
}
