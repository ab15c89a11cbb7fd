import type { ReactNode } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'
import { methodBadgeClass } from './httpMethod.ts'
import './MethodBadge.css'

/**
 * `column` is as wide as those above and below it, `row` the same before the title of a tree row,
 * `text` as wide as its text, `detail` the tinted form of titles and dialogs.
 */
export type MethodBadgeSize = 'column' | 'row' | 'text' | 'detail'

interface MethodBadgeProps {
  readonly method: string | null | undefined
  readonly size?: MethodBadgeSize
}

export function MethodBadge({ method, size = 'column' }: MethodBadgeProps) {
  if (!method) return null
  return <span className={classesOf(size, methodBadgeClass(method))}>{method}</span>
}

/** In the place of a method, for documents without one. */
export function KindBadge({
  size = 'column',
  children,
}: {
  readonly size?: MethodBadgeSize
  readonly children: ReactNode
}) {
  return <span className={classesOf(size, 'docs-method-badge-kind')}>{children}</span>
}

function classesOf(size: MethodBadgeSize, tone: string): string {
  return joinClassNames('docs-method-badge', size !== 'column' && `docs-method-badge-${size}`, tone)
}
