import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './EmptyState.css'

interface EmptyStateProps {
  /** Left out in narrow panes, where the text stands in a dashed box. */
  readonly icon?: LucideIcon
  /** What is missing. */
  readonly title: string
  /** What to do next. */
  readonly children?: ReactNode
  /** The button that does it, when the user may. */
  readonly action?: ReactNode
  /** `danger`: it should be there, but could not be loaded. */
  readonly tone?: 'default' | 'danger'
  readonly className?: string
}

export function EmptyState({
  icon: Icon,
  title,
  children,
  action,
  tone = 'default',
  className,
}: EmptyStateProps) {
  return (
    <div
      className={joinClassNames(
        'docs-empty-state',
        !Icon && 'is-narrow',
        tone === 'danger' && 'is-danger',
        className,
      )}
    >
      {Icon && <Icon />}
      <p className="docs-empty-state-title">{title}</p>
      {children && <p className="docs-empty-state-text">{children}</p>}
      {action}
    </div>
  )
}
