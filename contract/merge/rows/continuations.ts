import { gapsBetween } from './order.ts'
import { type Pairs, pairRows } from './pairRows.ts'
import { type Node, nodesBelow, type TreeReader } from './tree.ts'

/**
 * For each row of a list that has one, the earlier row that it continues, wherever that stood. Below one row, equal
 * ones are paired first, then those of one id or name; then, between the same neighbours, objects by their fields,
 * changed blocks by how they begin or end, and renamed rows by all beside their names. What is left may have moved.
 */
export function continuationsOf<Row extends object>(
  before: Node<Row>,
  now: Node<Row>,
  reader: TreeReader<Row>,
): Pairs<Node<Row>> {
  const pairs = new Map([[now, before]])
  const known = new Set([before])
  const isGone = (old: Node<Row>) => !known.has(old)
  const isFresh = (node: Node<Row>) => !pairs.has(node)
  const unchanged = unchangedSingles(before, now)
  const mayHaveChanged = ({ number }: Node<Row>) => !unchanged.has(String(number))
  const pair = (old: Node<Row>, node: Node<Row>) => {
    pairs.set(node, old)
    known.add(old)
    pairBelow(old, node)
  }
  const pairBelow = (old: Node<Row>, node: Node<Row>) => {
    const kids = [old.kids.filter(isGone), node.kids.filter(isFresh)] as const
    const below = pairSiblings(...kids, reader, mayHaveChanged)
    for (const [kid, oldKid] of below) pair(oldKid, kid)
  }
  pairBelow(before, now)

  // What is known wherever it stands has moved, if there is but one of it.
  const parents = new Map<Node<Row>, Node<Row>>()
  for (const keyOf of reader.placelessKeys) {
    const gone = singles(nodesBelow(before).filter(isGone), keyOf)
    const fresh = singles(nodesBelow(now).filter(isFresh), keyOf)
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

function pairSiblings<Row extends object>(
  before: readonly Node<Row>[],
  now: readonly Node<Row>[],
  reader: TreeReader<Row>,
  mayHaveChanged: (node: Node<Row>) => boolean,
): Pairs<Node<Row>> {
  const pairs = new Map(pairRows(before, now, reader.keys))
  if (pairs.size === before.length || pairs.size === now.length) return pairs
  const known = new Set(pairs.values())
  const gone = gapsBetween(before, (node) => (known.has(node) ? node : undefined))
  for (const [neighbour, unknown] of gapsBetween(now, (node) => pairs.get(node))) {
    const old = (gone.get(neighbour) ?? []).filter(mayHaveChanged)
    const fresh = unknown.filter(mayHaveChanged)
    const objects = pairObjects(old, fresh, reader)
    const [others, freshOthers] = [without(old, objects.values()), without(fresh, objects.keys())]
    const renamed = pairRows(others, freshOthers, reader.nearKeys)
    for (const [node, partner] of [...objects, ...renamed]) pairs.set(node, partner)
  }
  return pairs
}

/** Those with the same rows first, then in their order those with most of them in common. */
function pairObjects<Row extends object>(
  before: readonly Node<Row>[],
  now: readonly Node<Row>[],
  reader: TreeReader<Row>,
): Pairs<Node<Row>> {
  const isObject = ({ kids }: Node<Row>) => kids.length > 0
  const pairs = new Map(pairRows(before, now, reader.objectKeys))
  const gone = without(before.filter(isObject), pairs.values()).reverse()
  const fresh = without(now.filter(isObject), pairs.keys()).reverse()
  while (true) {
    const [old, node] = [gone.at(-1), fresh.at(-1)]
    if (!old || !node) return pairs
    const isSame = haveMostInCommon(old, node, reader)
    if (isSame) pairs.set(node, old)
    // Where one list has more, its first ones may be those that the other lacks.
    const surplus = gone.length - fresh.length
    if (isSame || surplus >= 0) gone.pop()
    if (isSame || surplus <= 0) fresh.pop()
  }
}

/** More than half of the fields of either stand in the other, and neither was the other's field. */
function haveMostInCommon<Row extends object>(
  old: Node<Row>,
  node: Node<Row>,
  reader: TreeReader<Row>,
): boolean {
  const counts = [old.kids.length, node.kids.length]
  const [fewer, more] = [Math.min(...counts), Math.max(...counts)]
  // One object may be compared with thousands.
  if (fewer * 2 <= more) return false
  const common = pairRows(old.kids, node.kids, reader.keys)
  if (common.size * 2 <= more) return false
  // An object often resembles the one around it, which may be what was added or taken away.
  const [gone, fresh] = [without(old.kids, common.values()), without(node.kids, common.keys())]
  return pairRows([old, ...gone], [node, ...fresh], reader.keys).size === 0
}

function without<Row>(nodes: readonly Node<Row>[], known: Iterable<Node<Row>>): Node<Row>[] {
  const taken = new Set(known)
  return nodes.filter((node) => !taken.has(node))
}

/** The numbers of what stands once in either list: wherever that went, no other row has become it. */
function unchangedSingles<Row>(before: Node<Row>, now: Node<Row>): ReadonlySet<string> {
  const numberOf = ({ number }: Node<Row>) => String(number)
  const known = singles(nodesBelow(before), numberOf)
  const still = singles(nodesBelow(now), numberOf)
  return new Set([...still.keys()].filter((number) => known.has(number)))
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
