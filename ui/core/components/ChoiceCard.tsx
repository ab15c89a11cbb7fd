import type { LucideIcon } from 'lucide-react'
import { joinClassNames } from './joinClassNames.ts'
import './ChoiceCard.css'

interface ChoiceCardProps {
  readonly icon?: LucideIcon
  /** A word over the title. */
  readonly eyebrow?: string
  readonly title: string
  readonly description?: string
  /** What follows from the choice. */
  readonly note?: string
  /** Whether this one is chosen; leave it out where a press acts at once. */
  readonly isChosen?: boolean
  readonly onSelect: () => void
  /** `sm` is for several in one line, without icons. */
  readonly size?: 'sm' | 'md'
  readonly className?: string
}

/** One of a few things to choose from, such as the type of a new document. */
export function ChoiceCard({
  icon: Icon,
  eyebrow,
  title,
  description,
  note,
  isChosen,
  onSelect,
  size = 'md',
  className,
}: ChoiceCardProps) {
  return (
    <button
      type="button"
      className={joinClassNames('app-choice', size === 'sm' && 'app-choice-sm', className)}
      aria-pressed={isChosen}
      onClick={onSelect}
    >
      {Icon && <Icon />}
      {eyebrow && <span className="app-choice-note app-choice-eyebrow">{eyebrow}</span>}
      <span className="app-choice-title">{title}</span>
      {description && <span>{description}</span>}
      {note && <span className="app-choice-note">{note}</span>}
    </button>
  )
}
