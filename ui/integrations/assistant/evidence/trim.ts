import { translate } from '../../../core/language/translate.ts'

/** With less room than this, no further item or property is begun. */
const LEAST_ROOM = 100
const ROOM_FOR_MARK = 30
/** Quotes, colon and comma. */
const PROPERTY_OVERHEAD = 4

/** The leading part of a value whose JSON text has about `budget` characters. */
export function trimToBudget(
  value: unknown,
  budget: number,
): { data: unknown; truncated: boolean } {
  let room = budget
  let truncated = false

  function trim(part: unknown): unknown {
    const length = jsonLength(part)
    if (length <= room) {
      room -= length
      return part
    }
    truncated = true
    if (Array.isArray(part)) return trimList(part)
    if (typeof part === 'object' && part !== null) return trimRecord(part)
    const kept = Math.max(0, room - ROOM_FOR_MARK)
    room = 0
    return typeof part === 'string'
      ? translate('{0}…[일부 생략]', { 0: part.slice(0, kept) })
      : null
  }

  function trimList(items: readonly unknown[]): unknown[] {
    const kept: unknown[] = []
    for (const item of items) {
      if (room < LEAST_ROOM) break
      kept.push(trim(item))
    }
    return kept
  }

  function trimRecord(record: object): object {
    const kept: Record<string, unknown> = {}
    for (const [name, member] of Object.entries(record)) {
      if (room < name.length + LEAST_ROOM) break
      room -= name.length + PROPERTY_OVERHEAD
      kept[name] = trim(member)
    }
    return kept
  }

  return { data: trim(value), truncated }
}

export function jsonLength(value: unknown): number {
  return JSON.stringify(value ?? null).length
}
