import { Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import type { RowsEditing } from './interfaceEditing.ts'
import './InterfacePanel.css'

interface InterfacePanelProps {
  readonly badge: string
  readonly title: string
  readonly note: ReactNode
  readonly count: string
  readonly addLabel: string
  readonly editing?: RowsEditing<never>
  /** The table. */
  readonly children: ReactNode
}

/** The frame of a table of headers or mappings. */
export function InterfacePanel({
  badge,
  title,
  note,
  count,
  addLabel,
  editing,
  children,
}: InterfacePanelProps) {
  return (
    <section className="spec-panel" aria-label={title}>
      <header className="spec-panel-head">
        <Badge>{badge}</Badge>
        <h3>{title}</h3>
        <p>{note}</p>
        <span className="spec-panel-count">{count}</span>
      </header>
      <div {...editing?.frame}>{children}</div>
      {editing && (
        <footer className="spec-panel-foot">
          <Button ref={editing.addButton} kind="ghost" icon={Plus} onClick={editing.append}>
            {addLabel}
          </Button>
        </footer>
      )}
    </section>
  )
}
