import { Plus } from 'lucide-react'
import { memo, type Ref, useState } from 'react'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { BLOCK_KINDS, TEXT_BLOCK_PALETTE } from './blockKinds.ts'
import type { TextBlockKind } from './blocks.ts'
import './AddBlockMenu.css'

interface AddBlockMenuProps {
  /** Of the button that opens it. */
  readonly ref: Ref<HTMLButtonElement>
  readonly onAdd: (kind: TextBlockKind) => void
}

/** The palette. It stays open, so that several blocks can be added in a row. */
export const AddBlockMenu = memo(function AddBlockMenu({ ref, onAdd }: AddBlockMenuProps) {
  const t = useTranslator()
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="guide-add">
      <Button
        ref={ref}
        kind="ghost"
        icon={Plus}
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      >
        {t('블록 추가')}
      </Button>
      <AnimatedCollapse open={isOpen}>
        <div className="guide-palette">
          {TEXT_BLOCK_PALETTE.map((kind) => {
            const { icon: Icon, title, summary } = BLOCK_KINDS[kind]
            return (
              <button key={kind} type="button" onClick={() => onAdd(kind)}>
                <Icon />
                <strong>{t(title)}</strong>
                <span>{t(summary)}</span>
              </button>
            )
          })}
        </div>
      </AnimatedCollapse>
    </div>
  )
})
