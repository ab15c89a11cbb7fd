import { Plus, Trash2 } from 'lucide-react'
import type { MouseEvent, ReactNode } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useRemoval } from '../../../core/dialogs/useRemoval.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { Titled } from '../blocks.ts'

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
export function EntryList<Entry extends Titled & { readonly id: string }>({
  value: entries,
  onChange,
  create,
  fewest,
  most = Number.POSITIVE_INFINITY,
  children,
}: EntryListProps<Entry>) {
  const t = useTranslator()
  const askToRemove = useRemoval()
  const add = () => {
    if (entries.length < most) onChange([...entries, create()])
  }
  const remove = (entry: Entry, { currentTarget }: MouseEvent) => {
    const card = currentTarget.closest('.guide-entry')
    const isDescribed = entry.description.trim() && entry.description !== create().description
    void askToRemove(isDescribed ? entry.title.trim() || '-' : null, () => {
      const neighbour = card?.nextElementSibling ?? card?.previousElementSibling
      neighbour?.querySelector('button')?.focus()
      onChange(entries.filter(({ id }) => id !== entry.id))
    })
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
              onClick={(event) => remove(entry, event)}
            >
              {t('삭제')}
            </Button>
          </div>
        </div>
      ))}
    </div>
  )
}
