import type { Sides } from '../sides.ts'
import { continuationsOf } from './continuations.ts'
import { pairRows } from './pairRows.ts'
import { type Node, nodesBelow, type TreeReader } from './tree.ts'

/** One row as each of the three lists has it, if it does. */
export type Line<Row> = Sides<Node<Row> | undefined>

/** The line of every row, and that of the lists themselves, which lies above all. */
export function lineUp<Row extends object>(
  lists: Sides<Node<Row>>,
  reader: TreeReader<Row>,
): ReadonlyMap<Node<Row>, Line<Row>> {
  const { base, mine, theirs } = lists
  const lines = new Map<Node<Row>, Line<Row>>()
  const add = (line: Line<Row>) => {
    for (const node of [line.base, line.mine, line.theirs]) if (node) lines.set(node, line)
  }
  const isNew = (node: Node<Row>) => !lines.has(node)
  const later = swap(continuationsOf(base, mine, reader))
  const earlier = swap(continuationsOf(base, theirs, reader))
  add(lists)
  for (const old of nodesBelow(base)) {
    add({ base: old, mine: later.get(old), theirs: earlier.get(old) })
  }
  for (const node of [mine, ...nodesBelow(mine)]) {
    if (isNew(node)) add({ base: undefined, mine: node, theirs: undefined })
    // Of rows that both inserted below the same one, those of one name are the same.
    const inserted = lines.get(node)?.theirs?.kids.filter(isNew) ?? []
    const twins = pairRows(inserted, node.kids.filter(isNew), reader.keys)
    for (const [kid, twin] of twins) add({ base: undefined, mine: kid, theirs: twin })
  }
  for (const node of nodesBelow(theirs)) {
    if (isNew(node)) add({ base: undefined, mine: undefined, theirs: node })
  }
  return lines
}

function swap<One, Other>(pairs: ReadonlyMap<One, Other>): ReadonlyMap<Other, One> {
  return new Map([...pairs].map(([one, other]) => [other, one]))
}
