import type { WordsOf } from '../words.ts'
import type { RowKind } from './kinds.ts'

/** By name. */
type Cells = Readonly<Record<string, string>>

/** A row with those below it. */
export interface Node<Row> {
  /** Null for the list itself, which lies above all rows. */
  readonly row: Row | null
  /** What each of its cells says. */
  readonly cells: Cells
  readonly kids: readonly Node<Row>[]
  /** Whether it leaves no room for rows below it. */
  readonly isPlain: boolean
  /** The same for all that say the same, rows below included. */
  readonly number: number
  parent: Node<Row> | null
}

/** Makes trees of lists, whose nodes can be compared by their numbers. */
export class TreeReader<Row extends object> {
  readonly kind: RowKind<Row>
  /** By which two rows are known to be the same one, the surest first. */
  readonly keys: readonly ((node: Node<Row>) => string | null)[]
  /** The same for rows that stand between the same neighbours. */
  readonly nearKeys: readonly ((node: Node<Row>) => string | null)[]
  /** The same for those of them that have rows below. */
  readonly objectKeys: readonly ((node: Node<Row>) => string | null)[]
  /** The same for rows that may stand anywhere. */
  readonly placelessKeys: readonly ((node: Node<Row>) => string | null)[]
  readonly #cells: readonly (readonly [string, readonly string[]])[]
  readonly #wordsOf: WordsOf
  readonly #numbers = new Map<string, number>()

  constructor(kind: RowKind<Row>, wordsOf: WordsOf) {
    this.kind = kind
    this.#cells = Object.entries(kind.cells)
    this.#wordsOf = wordsOf
    const ofNode =
      (keyOf: (row: Row) => string | null) =>
      ({ row }: Node<Row>) =>
        row && keyOf(row)
    const numberOf = ({ number }: Node<Row>) => String(number)
    this.keys = [numberOf, ...kind.keys.map(ofNode)]
    this.placelessKeys = [ofNode(kind.idOf), numberOf]
    const wordsBesideName = (node: Node<Row>) => this.#wordsBesideName(node)
    const rowsBelow = ({ kids }: Node<Row>) => kids.map(({ number }) => number).join() || null
    this.nearKeys = [...kind.nearKeys.map(ofNode), wordsBesideName]
    this.objectKeys = [(node) => rowsBelow(node) && wordsBesideName(node), rowsBelow]
  }

  /** Backwards, since rows follow the one that they lie below. */
  read(rows: readonly Row[]): Node<Row> {
    const open: { readonly depth: number; readonly node: Node<Row> }[] = []
    const takeBelow = (depth: number) => {
      const kids: Node<Row>[] = []
      for (let last = open.at(-1); last && last.depth > depth; last = open.at(-1)) {
        kids.push(last.node)
        open.pop()
      }
      return kids
    }
    for (const row of rows.toReversed()) {
      const depth = this.kind.depthOf(row)
      const kids = takeBelow(depth)
      open.push({ depth, node: this.#grow(row, this.#cellsOf(row, kids.length > 0), kids) })
    }
    return this.#grow(null, {}, takeBelow(-1))
  }

  /** What the cells would say if the row had nothing but its name and type. */
  bareCells({ row }: Node<Row>): Cells {
    return row ? this.#cellsOf(this.kind.bare(row), false) : {}
  }

  /** By which a renamed row is known; null for a bare one, which may as well be another. */
  #wordsBesideName(node: Node<Row>): string | null {
    const bare = Object.entries(this.bareCells(node))
    const isBare =
      node.kids.length === 0 && bare.every(([cell, words]) => words === node.cells[cell])
    const { name: _, ...others } = node.cells
    return isBare
      ? null
      : [...Object.values(others), ...node.kids.map(({ number }) => number)].join('\0')
  }

  #cellsOf(row: Row, hasChildren: boolean): Cells {
    const counted = this.kind.counted(row, hasChildren)
    const cells: Record<string, string> = {}
    for (const [cell, members] of this.#cells) {
      cells[cell] = members.map((member) => this.#wordsOf(Reflect.get(counted, member))).join('\0')
    }
    return cells
  }

  #grow(row: Row | null, cells: Cells, kids: readonly Node<Row>[]): Node<Row> {
    const words = [...Object.values(cells), ...kids.map((kid) => kid.number)].join('\0')
    const number = this.#numbers.get(words) ?? this.#numbers.size
    this.#numbers.set(words, number)
    const isPlain = row !== null && this.kind.isPlain(row, kids.length > 0)
    const node: Node<Row> = { row, cells, kids, isPlain, number, parent: null }
    for (const kid of kids) kid.parent = node
    return node
  }
}

/** All below a node, each before what lies below it. */
export function nodesBelow<Row>(node: Node<Row>, found: Node<Row>[] = []): readonly Node<Row>[] {
  for (const kid of node.kids) {
    found.push(kid)
    nodesBelow(kid, found)
  }
  return found
}
