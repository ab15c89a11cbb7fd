/*
 * Gives a row its indent as a CSS variable, 18px for each level up to `DEEPEST_INDENT`; the cast
 * is needed because `CSSProperties` does not know custom properties.
 */
import type { CSSProperties } from 'react'
import { DEEPEST_INDENT } from '../fieldTable/indent.ts'

export function xmlIndent(depth: number): CSSProperties {
  return { '--xml-indent': `${Math.min(depth, DEEPEST_INDENT) * 18}px` } as CSSProperties
}
