import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'

/** Code to read. Its parts may carry the `app-code-…` classes, its lines the `review-diff-…` ones. */
export function CodeBlock({
  className,
  children,
}: {
  readonly className?: string
  readonly children: ReactNode
}) {
  return <pre className={joinClassNames('app-code', className)}>{children}</pre>
}
