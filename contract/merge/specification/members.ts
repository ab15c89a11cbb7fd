import { isPlainObject } from '../../json/exactJson.ts'
import { isDeeperThan } from '../../json/levels.ts'
import { type Outcome, ofEach, type Sides } from '../sides.ts'

/** What JSON has between braces. */
export type Members = Readonly<Record<string, unknown>>

/** Null for a text that is anything else. */
export function readMembers(json: string): Members | null {
  const value = readJson(json)
  return isPlainObject(value) ? value : null
}

/** Members or a list; null for a text that is neither, or has more levels than anybody writes. */
export function readJson(json: string): object | null {
  try {
    const value: unknown = JSON.parse(json.trim() || '{}')
    return typeof value === 'object' && !isDeeperThan(MOST_LEVELS, value) ? value : null
  } catch {
    return null
  }
}

const MOST_LEVELS = 100

/** Each member by itself; one that a side leaves out is undefined. */
export function mergeMembers(
  sides: Sides<Members>,
  mergeMember: (values: Sides<unknown>, name: string) => Outcome<unknown>,
): Outcome<Members> {
  const names = new Set([sides.theirs, sides.mine].flatMap(Object.keys))
  const merged = [...names].map((name) => {
    const values = ofEach(sides, (members) =>
      Object.hasOwn(members, name) ? members[name] : undefined,
    )
    return [name, mergeMember(values, name)] as const
  })
  const kept = merged.filter(([, { value }]) => value !== undefined)
  return {
    value: Object.fromEntries(kept.map(([name, { value }]) => [name, value])),
    hasReplaced: merged.some(([, { hasReplaced }]) => hasReplaced),
  }
}
