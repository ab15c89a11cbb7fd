import { becomesPlain } from './cells.ts'
import type { Counterparts } from './counterparts.ts'
import { type Node, nodesBelow } from './tree.ts'

interface Moves<Row> {
  /** The rows of the later side that go where the earlier side took them; all others stand where they are. */
  readonly followed: ReadonlySet<Node<Row>>
  /** Whether a move of the earlier side was undone. */
  readonly hasReplaced: boolean
}

export function findMoves<Row extends object>(
  theirs: Node<Row>,
  counterparts: Counterparts<Row>,
): Moves<Row> {
  const followed = new Set<Node<Row>>()
  let hasReplaced = false
  for (const node of nodesBelow(theirs)) {
    const mine = counterparts.mineOf(node)
    if (!mine?.parent || !node.parent || !counterparts.hasMoved(node)) continue
    if (counterparts.hasMoved(mine)) {
      hasReplaced ||= counterparts.theirsOf(mine.parent) !== node.parent
    } else if (willStand(node.parent) && !liesBelow(mine, node.parent)) {
      followed.add(mine)
    } else {
      hasReplaced = true
    }
  }
  return { followed, hasReplaced }

  function willStand(node: Node<Row>): boolean {
    const mine = counterparts.mineOf(node)
    if (mine) return !becomesPlain(mine, node, counterparts)
    return !counterparts.baseOf(node) && node.parent !== null && willStand(node.parent)
  }

  /** Whether a row lies, as things stand, below one of the later side. */
  function liesBelow(above: Node<Row>, node: Node<Row>): boolean {
    for (let at: Node<Row> | null = node; at; ) {
      const row: Node<Row> = counterparts.mineOf(at) ?? at
      if (row === above) return true
      at = ((followed.has(row) && counterparts.theirsOf(row)) || row).parent
    }
    return false
  }
}
