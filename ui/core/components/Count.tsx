import { joinClassNames } from './joinClassNames.ts'
import './Count.css'

/** A number beside the name of what it counts; filled with the accent while something is unread. */
export function Count({
  value,
  unread = false,
  most = Infinity,
  id,
  className,
}: {
  readonly value: number
  readonly unread?: boolean
  /** A larger number is shown as this one and a plus. */
  readonly most?: number
  readonly id?: string
  readonly className?: string
}) {
  return (
    <span
      id={id}
      className={joinClassNames('app-count', unread && value > 0 && 'is-unread', className)}
    >
      {value > most ? `${most}+` : value}
    </span>
  )
}
