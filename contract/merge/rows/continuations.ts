import { type Pairs, pairRows } from './pairRows.ts'
import { type Node, nodesBelow, type TreeReader } from './tree.ts'

/** For each row of a list that has one, the earlier row that it continues, wherever that stood. */
export function continuationsOf<Row extends object>(
  before: Node<Row>,
  now: Node<Row>,
  reader: TreeReader<Row>,
): Pairs<Node<Row>> {
  const pairs = new Map([[now, before]])
  const pairBelow = (old: Node<Row>, node: Node<Row>) => {
    for (const [kid, oldKid] of pairSiblings(old.kids, node.kids, reader)) {
      pairs.set(kid, oldKid)
      pairBelow(oldKid, kid)
    }
  }
  pairBelow(before, now)

  // What stands unchanged elsewhere has moved, if there is but one of it.
  const known = new Set(pairs.values())
  const gone = singles([...nodesBelow(before)].filter((node) => !known.has(node)))
  const fresh = singles([...nodesBelow(now)].filter((node) => !pairs.has(node)))
  for (const [number, node] of fresh) {
    const old = gone.get(number)
    // It may have moved already, with a row above it.
    if (!old || pairs.has(node)) continue
    pairs.set(node, old)
    pairBelow(old, node)
  }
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
  const renamed = pairRows(before.filter(isOpen), now.filter(isOpen), [
    (node) => {
      const words = reader.wordsBesideName(node)
      return words === null ? null : `${gaps.get(node)}\0${words}`
    },
  ])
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

/** By number, the nodes of which there is only one. */
function singles<Row>(nodes: readonly Node<Row>[]): ReadonlyMap<number, Node<Row>> {
  const found = new Map<number, Node<Row>>()
  const repeated = new Set<number>()
  for (const node of nodes) {
    if (found.has(node.number)) repeated.add(node.number)
    found.set(node.number, node)
  }
  for (const number of repeated) found.delete(number)
  return found
}
