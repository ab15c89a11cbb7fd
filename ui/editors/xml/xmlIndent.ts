import type { CSSProperties } from 'react'

/** Deeper rows would leave no room for their names. */
const DEEPEST_INDENT = 8

export function xmlIndent(depth: number): CSSProperties {
  return { '--xml-indent': `${Math.min(depth, DEEPEST_INDENT) * 18}px` } as CSSProperties
}
