import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './SectionTitle.css'

interface SectionTitleProps {
  readonly title: ReactNode
  /** A sentence beside the title. */
  readonly note?: string
  /** Actions at the end of the line. */
  readonly right?: ReactNode
  readonly tone?: 'default' | 'error'
}

export function SectionTitle({ title, note, right, tone = 'default' }: SectionTitleProps) {
  return (
    <div
      className={joinClassNames(
        'app-section-title',
        tone === 'error' && 'is-error',
        note && 'has-note',
      )}
    >
      <h2>{title}</h2>
      {note && <p>{note}</p>}
      {right}
    </div>
  )
}
