import { joinClassNames } from '../components/joinClassNames.ts'
import { methodBadgeClass } from './httpMethod.ts'

interface MethodBadgeProps {
  readonly method: string | null | undefined
  /** `detail` is the tinted form of titles and dialogs. */
  readonly size?: 'compact' | 'detail'
}

export function MethodBadge({ method, size = 'compact' }: MethodBadgeProps) {
  if (!method) return null
  return (
    <span
      className={joinClassNames(
        'docs-method-badge',
        size === 'detail' && 'docs-method-badge-detail',
        methodBadgeClass(method),
      )}
    >
      {method}
    </span>
  )
}
