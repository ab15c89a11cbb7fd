import type { Sides } from '../decision.ts'
import { continuationsOf } from './continuations.ts'
import { pairRows } from './pairRows.ts'
import { type Node, nodesBelow, type TreeReader } from './tree.ts'

/** Which rows of three lists are one and the same. */
export class Counterparts<Row extends object> {
  readonly #reader: TreeReader<Row>
  readonly #bases: ReadonlyMap<Node<Row>, Node<Row>>
  readonly #mine = new Map<Node<Row>, Node<Row>>()
  readonly #theirs = new Map<Node<Row>, Node<Row>>()

  constructor({ base, mine, theirs }: Sides<Node<Row>>, reader: TreeReader<Row>) {
    this.#reader = reader
    const theirPairs = continuationsOf(base, theirs, reader)
    this.#bases = new Map([...continuationsOf(base, mine, reader), ...theirPairs])
    const theirsByBase = new Map([...theirPairs].map(([node, old]) => [old, node]))
    for (const node of [mine, ...nodesBelow(mine)]) {
      const old = this.baseOf(node)
      // Of rows that both inserted, those of one name are the same, and so are the ones below them.
      const partner = old ? theirsByBase.get(old) : this.theirsOf(node)
      if (!partner) continue
      this.#join(node, partner)
      const isNew = (kid: Node<Row>) => !this.baseOf(kid)
      const twins = pairRows(partner.kids.filter(isNew), node.kids.filter(isNew), reader.keys)
      for (const [kid, twin] of twins) this.#join(kid, twin)
    }
  }

  /** The row that this one continues; nothing for a new one. */
  baseOf(node: Node<Row>): Node<Row> | undefined {
    return this.#bases.get(node)
  }

  /** The same row of the later side, for one of the earlier side. */
  mineOf(theirs: Node<Row>): Node<Row> | undefined {
    return this.#mine.get(theirs)
  }

  theirsOf(mine: Node<Row>): Node<Row> | undefined {
    return this.#theirs.get(mine)
  }

  /** Whether it was taken to another row than it lay below. */
  hasMoved(node: Node<Row>): boolean {
    const old = this.baseOf(node)
    return node.parent !== null && old !== undefined && this.baseOf(node.parent) !== old.parent
  }

  /** What the cells of a row said before either side changed it. */
  cellsBefore(mine: Node<Row>, theirs: Node<Row>): readonly (string | undefined)[] {
    const base = this.baseOf(mine)
    if (base) return base.cells
    // Both inserted it: what a row of that name and type says by itself is nobody's change.
    const [one, other] = [mine, theirs].map((node) => this.#reader.bareCells(node))
    return mine.cells.map((_, cell) => (one?.[cell] === other?.[cell] ? one?.[cell] : undefined))
  }

  #join(mine: Node<Row>, theirs: Node<Row>) {
    this.#mine.set(theirs, mine)
    this.#theirs.set(mine, theirs)
  }
}
