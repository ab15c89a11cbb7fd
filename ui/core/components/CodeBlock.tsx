import type { ReactNode } from 'react'
import { scrollStop } from '../keyboard/scrollStop.ts'
import { type ClassNamePart, joinClassNames } from './joinClassNames.ts'
import './CodeBlock.css'

/** Code to read. */
export function CodeBlock({
  className,
  children,
}: {
  readonly className?: string
  readonly children: ReactNode
}) {
  return (
    <pre ref={scrollStop} className={codeClassName(className)}>
      {children}
    </pre>
  )
}

/** The same look, for a field or a box that scrolls in its own way. */
export function codeClassName(...more: readonly ClassNamePart[]): string {
  return joinClassNames('app-code', ...more)
}
