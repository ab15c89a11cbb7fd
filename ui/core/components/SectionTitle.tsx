import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'

interface SectionTitleProps {
  readonly title: ReactNode
  /** Actions at the end of the line. */
  readonly right?: ReactNode
  readonly tone?: 'default' | 'error'
}

export function SectionTitle({ title, right, tone = 'default' }: SectionTitleProps) {
  return (
    <div className={joinClassNames('app-section-title', tone === 'error' && 'is-error')}>
      <h2>{title}</h2>
      {right}
    </div>
  )
}
