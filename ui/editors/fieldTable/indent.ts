import type { CSSProperties } from 'react'

/** Deeper rows would leave no room for their names. */
export const DEEPEST_INDENT = 8

/** For a row of any tree; its styles say how wide a level is. */
export function indentStyle(depth: number): CSSProperties {
  return { '--field-depth': Math.min(depth, DEEPEST_INDENT) } as CSSProperties
}
