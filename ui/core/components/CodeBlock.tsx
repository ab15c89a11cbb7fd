import type { ReactNode } from 'react'
import { scrollStop } from '../keyboard/scrollStop.ts'
import { joinClassNames } from './joinClassNames.ts'

/** Code to read. Its parts may carry the `app-code-…` classes, its lines the `review-diff-…` ones. */
export function CodeBlock({
  className,
  children,
}: {
  readonly className?: string
  readonly children: ReactNode
}) {
  return (
    <pre ref={scrollStop} className={joinClassNames('app-code', className)}>
      {children}
    </pre>
  )
}
