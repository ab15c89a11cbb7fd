import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './StatusLine.css'

export type StatusTone = 'muted' | 'success' | 'error'

/** The outcome of an action, beside what it reports. Keep it mounted and empty until there is one. */
export function StatusLine({
  tone = 'muted',
  className,
  children,
}: {
  readonly tone?: StatusTone
  readonly className?: string
  readonly children?: ReactNode
}) {
  return (
    <p
      role={tone === 'error' ? 'alert' : 'status'}
      className={joinClassNames('app-status', tone !== 'muted' && `app-status-${tone}`, className)}
    >
      {children}
    </p>
  )
}
