import type { Decision, Sides } from '../sides.ts'

/**
 * The rows of one parent in the order of the side that leads. What only the other side has follows the row that it
 * follows there; of new rows in one place, those of the earlier side come first.
 */
export function mergeOrders<Row>(
  sides: Omit<Sides<readonly Row[]>, 'base'>,
  leader: Decision['from'],
): readonly Row[] {
  const leading = sides[leader]
  const other = sides[leader === 'mine' ? 'theirs' : 'mine']
  const shared = new Set(leading)
  const followers = gapsBetween(other, (row) => (shared.has(row) ? row : undefined))
  const known = new Set(other)
  let waiting = followers.get(null) ?? []
  const merged = leading.flatMap((row) => {
    const isShared = known.has(row)
    const before = isShared || leader === 'mine' ? waiting : []
    if (isShared) waiting = followers.get(row) ?? []
    else if (leader === 'mine') waiting = []
    return [...before, row]
  })
  return [...merged, ...waiting]
}

/** Rows without a partner, by the partner of the last row above them that has one. */
export function gapsBetween<Row>(
  rows: readonly Row[],
  partnerOf: (row: Row) => Row | undefined,
): ReadonlyMap<Row | null, readonly Row[]> {
  let gap: Row[] = []
  const gaps = new Map<Row | null, readonly Row[]>([[null, gap]])
  for (const row of rows) {
    const partner = partnerOf(row)
    if (partner === undefined) {
      gap.push(row)
      continue
    }
    gap = []
    gaps.set(partner, gap)
  }
  return gaps
}

/** Whether rows that were there before change places among each other. */
export function isReordered<Row>(
  before: readonly Row[],
  now: readonly (Row | undefined)[],
): boolean {
  const places = new Map(before.map((row, place) => [row, place]))
  let last = -1
  return now.some((row) => {
    const place = row && places.get(row)
    if (place === undefined) return false
    const isBack = place < last
    last = place
    return isBack
  })
}

/** Whether two lists have the rows that stand in both in another order. */
export function differInOrder<Row>(one: readonly Row[], other: readonly Row[]): boolean {
  const shared = new Set(one)
  return isReordered(
    one,
    other.filter((row) => shared.has(row)),
  )
}
