import { ArrowRight, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Figures.css'

interface FiguresProps {
  /** `xs` is one low strip; `sm` are loose tiles, two in a line; the others stand joined in one frame. */
  readonly size?: 'xs' | 'sm' | 'md' | 'lg'
  readonly children: ReactNode
}

/** A few `Figure`s side by side. */
export function Figures({ size = 'md', children }: FiguresProps) {
  return <dl className={`app-figures app-figures-${size}`}>{children}</dl>
}

interface FigureProps {
  readonly label: string
  readonly icon?: LucideIcon
  /** A `<small>` in it is the unit. */
  readonly value: ReactNode
  readonly note?: string | false
  /** `attention` puts a dot before the label; `quiet` is for a value that asks for nothing. */
  readonly tone?: 'attention' | 'quiet'
  /** Makes the whole tile a button. */
  readonly onOpen?: () => void
}

export function Figure({ label, icon: Icon, value, note, tone, onOpen }: FigureProps) {
  return (
    <div className={joinClassNames('app-figure', tone && `is-${tone}`)}>
      <dt>
        {Icon && <Icon />}
        {onOpen ? (
          <button type="button" onClick={onOpen}>
            {label}
            <ArrowRight />
          </button>
        ) : (
          label
        )}
      </dt>
      <dd className="app-figure-value">{value}</dd>
      {note && <dd className="app-figure-note">{note}</dd>}
    </div>
  )
}
