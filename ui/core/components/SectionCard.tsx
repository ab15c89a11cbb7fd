import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { AnimatedCollapse } from './AnimatedCollapse.tsx'
import { joinClassNames } from './joinClassNames.ts'

interface SectionCardProps {
  readonly title: ReactNode
  /** Facts at the end of the header, such as a count. */
  readonly right?: ReactNode
  readonly expanded: boolean
  readonly onToggle: () => void
  readonly className?: string
  readonly children: ReactNode
}

/** A section that folds. Its host keeps the open state. */
export function SectionCard({
  title,
  right,
  expanded,
  onToggle,
  className,
  children,
}: SectionCardProps) {
  return (
    <section className={joinClassNames('app-card', className)}>
      <header className="app-card-header">
        <button
          type="button"
          className="app-card-toggle"
          aria-expanded={expanded}
          onClick={onToggle}
        >
          <ChevronRight className="ui-disclosure-icon" data-open={expanded} />
          {title}
        </button>
        {right && <div className="app-card-facts">{right}</div>}
      </header>
      <AnimatedCollapse open={expanded}>
        <div className="app-card-body">{children}</div>
      </AnimatedCollapse>
    </section>
  )
}
