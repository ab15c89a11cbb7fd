import { type Pairs, pairRows } from './pairRows.ts'
import { type Node, nodesBelow, type TreeReader } from './tree.ts'

/** For each row of a list that has one, the earlier row that it continues, wherever that stood. */
export function continuationsOf<Row extends object>(
  before: Node<Row>,
  now: Node<Row>,
  reader: TreeReader<Row>,
): Pairs<Node<Row>> {
  const pairs = new Map([[now, before]])
  const known = new Set([before])
  const isGone = (old: Node<Row>) => !known.has(old)
  const isFresh = (node: Node<Row>) => !pairs.has(node)
  const pair = (old: Node<Row>, node: Node<Row>) => {
    pairs.set(node, old)
    known.add(old)
    pairBelow(old, node)
  }
  const pairBelow = (old: Node<Row>, node: Node<Row>) => {
    const below = pairSiblings(old.kids.filter(isGone), node.kids.filter(isFresh), reader)
    for (const [kid, oldKid] of below) pair(oldKid, kid)
  }
  pairBelow(before, now)

  // What is known wherever it stands has moved, if there is but one of it.
  const parents = new Map<Node<Row>, Node<Row>>()
  for (const keyOf of reader.placelessKeys) {
    const gone = singles([...nodesBelow(before)].filter(isGone), keyOf)
    const fresh = singles([...nodesBelow(now)].filter(isFresh), keyOf)
    for (const [key, node] of fresh) {
      const old = gone.get(key)
      // It may have moved already, with a row above it.
      if (!old || !isGone(old) || !isFresh(node)) continue
      pair(old, node)
      if (old.parent && node.parent) parents.set(old.parent, node.parent)
    }
  }

  // So has what lay beside it, though it was changed on the way.
  for (const [old, node] of parents) pairBelow(old, node)
  return pairs
}

/** Equal rows first, then those of one key, then renamed ones, which stand between the same neighbours. */
function pairSiblings<Row extends object>(
  before: readonly Node<Row>[],
  now: readonly Node<Row>[],
  reader: TreeReader<Row>,
): Pairs<Node<Row>> {
  const pairs = pairRows(before, now, reader.keys)
  if (pairs.size === before.length || pairs.size === now.length) return pairs
  const places = new Map(before.map((node, place) => [node, place]))
  const known = new Set(pairs.values())
  const gaps = new Map([
    ...gapsBetween(before, (node) => (known.has(node) ? places.get(node) : undefined)),
    ...gapsBetween(now, (node) => places.get(pairs.get(node) ?? node)),
  ])
  const isOpen = (node: Node<Row>) => gaps.has(node)
  const renamed = pairRows(
    before.filter(isOpen),
    now.filter(isOpen),
    reader.nearKeys.map((keyOf) => (node) => {
      const key = keyOf(node)
      return key === null ? null : `${gaps.get(node)}\0${key}`
    }),
  )
  return new Map([...pairs, ...renamed])
}

/** Each row without a place of its own, with the place of the last one above it. */
function gapsBetween<Row>(
  nodes: readonly Node<Row>[],
  placeOf: (node: Node<Row>) => number | undefined,
): readonly (readonly [Node<Row>, number])[] {
  let last = -1
  return nodes.flatMap((node) => {
    const place = placeOf(node)
    if (place === undefined) return [[node, last] as const]
    last = place
    return []
  })
}

/** By key, the nodes of which there is only one. */
function singles<Row>(
  nodes: readonly Node<Row>[],
  keyOf: (node: Node<Row>) => string | null,
): ReadonlyMap<string, Node<Row>> {
  const found = new Map<string, Node<Row>>()
  const repeated = new Set<string>()
  for (const node of nodes) {
    const key = keyOf(node)
    if (key === null) continue
    if (found.has(key)) repeated.add(key)
    found.set(key, node)
  }
  for (const key of repeated) found.delete(key)
  return found
}
