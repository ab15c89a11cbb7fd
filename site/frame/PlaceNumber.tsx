import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'

/** "01" for the first of a list. */
export function PlaceNumber({
  index,
  className,
}: {
  readonly index: number
  readonly className?: string
}) {
  return (
    <span className={joinClassNames('qv-number', className)}>
      {String(index + 1).padStart(2, '0')}
    </span>
  )
}
