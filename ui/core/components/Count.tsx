import { joinClassNames } from './joinClassNames.ts'

/** A number beside the name of what it counts; filled with the accent while something is unread. */
export function Count({
  value,
  unread = false,
}: {
  readonly value: number
  readonly unread?: boolean
}) {
  return (
    <span className={joinClassNames('app-count', unread && value > 0 && 'is-unread')}>{value}</span>
  )
}
