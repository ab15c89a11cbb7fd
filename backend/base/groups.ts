import { groupBy } from '../../contract/groupBy.ts'

/** In a tie the first. */
export function mostCommon<Item>(items: readonly Item[]): Item | undefined {
  const groups = [...groupBy(items, (item) => item).values()]
  return groups.sort((one, other) => other.length - one.length)[0]?.[0]
}

/** Groups of items that share one of their keys, or are linked by others that do. */
export function groupLinked<Item>(
  items: readonly Item[],
  keysOf: (item: Item) => readonly [unknown, ...unknown[]],
): readonly (readonly [Item, ...Item[]])[] {
  const links = new Map<unknown, unknown>()
  const endOf = (key: unknown) => {
    let end = key
    while (links.has(end)) {
      const next = links.get(end)
      // Shortens the way for the next one: each of thousands may lengthen it.
      if (links.has(next)) links.set(end, links.get(next))
      end = next
    }
    return end
  }
  for (const item of items) {
    const [first, ...others] = keysOf(item).map(endOf)
    for (const other of others) if (other !== first) links.set(other, first)
  }
  return [...groupBy(items, (item) => endOf(keysOf(item)[0])).values()]
}
