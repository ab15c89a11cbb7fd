import { Check, type LucideIcon } from 'lucide-react'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'

interface StatementsProps {
  readonly items: readonly {
    readonly icon?: LucideIcon
    readonly title: string
    readonly description: string
  }[]
  /** The explanation stands below its title, not beside it. */
  readonly isLong?: boolean
}

export function Statements({ items, isLong }: StatementsProps) {
  return (
    <div className={joinClassNames('qv-statements', isLong && 'is-long')}>
      {items.map(({ icon: Icon = Check, title, description }) => (
        <div key={title}>
          <Icon />
          <h3>{title}</h3>
          <p>{description}</p>
        </div>
      ))}
    </div>
  )
}
