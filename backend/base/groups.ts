import { groupBy } from '../../contract/groupBy.ts'

/** In a tie the first. */
export function mostCommon<Item>(items: readonly Item[]): Item | undefined {
  const groups = [...groupBy(items, (item) => item).values()]
  return groups.sort((one, other) => other.length - one.length)[0]?.[0]
}
