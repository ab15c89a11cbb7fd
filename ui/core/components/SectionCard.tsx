import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { AnimatedCollapse } from './AnimatedCollapse.tsx'
import { joinClassNames } from './joinClassNames.ts'
import './SectionCard.css'

interface SectionCardProps {
  readonly title: ReactNode
  /** Facts at the end of the header, such as a count. */
  readonly right?: ReactNode
  /** The facts are cut off before the title is, and stand under it where there is little room. */
  readonly hasLongFacts?: boolean
  readonly expanded: boolean
  readonly onToggle: () => void
  readonly className?: string
  readonly children: ReactNode
}

/** A section that folds. Its host keeps the open state. */
export function SectionCard({
  title,
  right,
  hasLongFacts = false,
  expanded,
  onToggle,
  className,
  children,
}: SectionCardProps) {
  return (
    <section className={cardClassName(className)}>
      <header className={joinClassNames('app-card-header', hasLongFacts && 'has-long-facts')}>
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

/** The frame of a card, for whatever else stands in one. */
export function cardClassName(className?: string): string {
  return joinClassNames('app-card', className)
}
