import type { CSSProperties } from 'react'

/** Deeper rows would leave no room for their names. */
export const DEEPEST_INDENT = 8

/** For a row of any tree; its styles say how wide a level is. */
export function indentStyle(depth: number): CSSProperties {
  return { '--field-depth': Math.min(depth, DEEPEST_INDENT) } as CSSProperties
}

/** In pixels, as are the widths below. */
export const INDENT = 20
/** What a name keeps of a narrow column. */
const NAME_ROOM = 90

interface NamedRow {
  readonly depth: number
  /** Of its name, with the marks beside it. */
  readonly width: number
}

/**
 * How wide a level is in a column that may be narrow, whose own width is 100%. All are alike: a name
 * without room narrows every level, or its row would begin where its parent does.
 */
export function levelWidth(rows: readonly NamedRow[]): string {
  const rooms = Array.from({ length: DEEPEST_INDENT + 1 }, () => 0)
  for (const { depth, width } of rows) {
    const level = Math.min(depth, DEEPEST_INDENT)
    rooms[level] = Math.max(rooms[level] ?? 0, Math.min(width, NAME_ROOM))
  }
  const limits = rooms.flatMap((room, level) =>
    level > 0 && room > Math.max(0, ...rooms.slice(level + 1))
      ? [`(100% - ${room}px) / ${level}`]
      : [],
  )
  return `min(${[`${INDENT}px`, ...limits].join(', ')})`
}
