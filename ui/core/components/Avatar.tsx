import { joinClassNames } from './joinClassNames.ts'

/** The first letter of a name: round for people, square for workspaces and organisations. */
export function Avatar({
  name,
  shape = 'round',
  className,
}: {
  readonly name: string
  readonly shape?: 'round' | 'square'
  readonly className?: string
}) {
  const [letter = ''] = name.trim()
  return (
    <span
      aria-hidden="true"
      className={joinClassNames('app-avatar', shape === 'square' && 'app-avatar-square', className)}
    >
      {letter.toUpperCase()}
    </span>
  )
}
