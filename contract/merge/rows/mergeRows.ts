import { decide, type Outcome, ofEach, type Sides } from '../decision.ts'
import type { WordsOf } from '../words.ts'
import { becomesPlain, decideCells, VALUE } from './cells.ts'
import { Counterparts } from './counterparts.ts'
import type { RowKind } from './kinds.ts'
import { findMoves } from './moves.ts'
import { differInOrder, isReordered, mergeOrders } from './order.ts'
import { type Node, TreeReader } from './tree.ts'

/** Row by row, and in a row that both changed cell by cell. */
export function mergeRows<Row extends object>(
  lists: Sides<readonly Row[]>,
  kind: RowKind<Row>,
  wordsOf: WordsOf,
): Outcome<readonly Row[]> {
  const texts = ofEach(lists, (rows) => JSON.stringify(rows))
  // Most lists are as they were, which a text tells much sooner than a tree.
  if (texts.mine === texts.base || texts.mine === texts.theirs) {
    return { value: lists.theirs, hasReplaced: false }
  }
  const reader = new TreeReader(kind, wordsOf)
  const trees = ofEach(lists, (rows) => reader.read(rows))
  const { from, hasReplaced } = decide(ofEach(trees, ({ number }) => String(number)))
  // Only one of them changed anything.
  if (!hasReplaced) return { value: lists[from], hasReplaced }
  const merged = new RowMerge(trees, reader).run()
  // A list that says the same as one that was there is that one.
  const { number } = reader.read(merged.value)
  if (number === trees.theirs.number) return { ...merged, value: lists.theirs }
  if (number === trees.mine.number) return { ...merged, value: lists.mine }
  return merged
}

class RowMerge<Row extends object> {
  readonly #trees: Sides<Node<Row>>
  readonly #kind: RowKind<Row>
  readonly #counterparts: Counterparts<Row>
  /** The rows of the later side that stand where the earlier one took them. */
  readonly #followed: ReadonlySet<Node<Row>>
  readonly #merged: Row[] = []
  #hasReplaced: boolean

  constructor(trees: Sides<Node<Row>>, reader: TreeReader<Row>) {
    this.#trees = trees
    this.#kind = reader.kind
    this.#counterparts = new Counterparts(trees, reader)
    const { followed, hasReplaced } = findMoves(trees.theirs, this.#counterparts)
    this.#followed = followed
    this.#hasReplaced = hasReplaced
  }

  run(): Outcome<readonly Row[]> {
    this.#mergeBelow(this.#trees.mine, this.#trees.theirs, 0)
    return { value: this.#merged, hasReplaced: this.#hasReplaced }
  }

  /** The rows below one that both have, or that one side alone keeps or inserted. */
  #mergeBelow(mine: Node<Row> | null, theirs: Node<Row> | null, depth: number) {
    const later = mine ? this.#takeMine(mine, theirs) : []
    const earlier = theirs ? this.#takeTheirs(theirs, mine) : []
    const leader = this.#findLeader(mine, theirs, later, earlier)
    const isLater = new Set(later)
    for (const node of mergeOrders({ mine: later, theirs: earlier }, leader)) {
      const counterpart = this.#counterparts.theirsOf(node) ?? null
      const row = counterpart ? this.#mergeCells(node, counterpart) : node.row
      if (row) this.#merged.push(this.#kind.placed(row, depth, this.#merged.length))
      if (counterpart || isLater.has(node)) this.#mergeBelow(node, counterpart, depth + 1)
      else this.#mergeBelow(null, node, depth + 1)
    }
  }

  #takeMine(mine: Node<Row>, theirs: Node<Row> | null): readonly Node<Row>[] {
    const isKept = theirs ? this.#keepsRows(mine, theirs) : this.#counterparts.baseOf(mine)
    return mine.kids.filter((kid) => {
      if (this.#counterparts.theirsOf(kid)) return !this.#followed.has(kid)
      if (!this.#counterparts.baseOf(kid)) return true
      // The earlier side deleted it.
      const isChanged = this.#isChanged(kid)
      this.#hasReplaced ||= isChanged
      return isChanged || isKept
    })
  }

  /** Rows that both have are named by the later side. */
  #takeTheirs(theirs: Node<Row>, mine: Node<Row> | null): readonly Node<Row>[] {
    const isClosed = mine !== null && becomesPlain(mine, theirs, this.#counterparts)
    return theirs.kids.flatMap((kid) => {
      const counterpart = this.#counterparts.mineOf(kid)
      if (counterpart) {
        const standsHere = counterpart.parent === mine || this.#followed.has(counterpart)
        return standsHere ? counterpart : []
      }
      if (!isClosed && !this.#counterparts.baseOf(kid)) return kid
      // The later side deleted it, or made a plain value of what it lies in.
      this.#hasReplaced ||= this.#isChanged(kid)
      return []
    })
  }

  /** Whether something would be lost with a row that only one side still has. */
  #isChanged(node: Node<Row>): boolean {
    const base = this.#counterparts.baseOf(node)
    return (
      !base ||
      this.#counterparts.hasMoved(node) ||
      node.cells.some((words, cell) => words !== base.cells[cell]) ||
      this.#isChangedBelow(node)
    )
  }

  #isChangedBelow(node: Node<Row>): boolean {
    return node.kids.some((kid) => {
      if (this.#counterparts.theirsOf(kid)) return !this.#followed.has(kid)
      return !this.#counterparts.mineOf(kid) && this.#isChanged(kid)
    })
  }

  /** What the earlier side made a plain value keeps its rows if the later side changed any of it. */
  #keepsRows(mine: Node<Row>, theirs: Node<Row>): boolean {
    if (mine.isPlain || !theirs.isPlain) return false
    const value = decideCells(mine, theirs, this.#counterparts)[VALUE]
    return value?.from === 'mine' || this.#isChangedBelow(mine)
  }

  #mergeCells(mine: Node<Row>, theirs: Node<Row>): Row | null {
    const decisions = decideCells(mine, theirs, this.#counterparts)
    const keepsRows = this.#keepsRows(mine, theirs)
    const members = this.#kind.cells.filter((_, cell) => {
      const { from, hasReplaced } = decisions[cell] ?? {}
      const isKept = cell === VALUE && keepsRows
      this.#hasReplaced ||= hasReplaced === true || (isKept && from === 'theirs')
      return isKept || from === 'mine'
    })
    if (members.length === 0) return theirs.row
    const own = Object.entries(mine.row ?? {}).filter(([name]) => members.flat().includes(name))
    return theirs.row && { ...theirs.row, ...Object.fromEntries(own) }
  }

  /** The order is that of the side that moved rows, of the later one if both did. */
  #findLeader(
    mine: Node<Row> | null,
    theirs: Node<Row> | null,
    later: readonly Node<Row>[],
    earlier: readonly Node<Row>[],
  ): 'mine' | 'theirs' {
    if (!mine || !theirs || !this.#hasReordered(mine)) return 'theirs'
    this.#hasReplaced ||= this.#hasReordered(theirs) && differInOrder(later, earlier)
    return 'mine'
  }

  #hasReordered(node: Node<Row>): boolean {
    const { kids } = this.#counterparts.baseOf(node) ?? { kids: [] }
    return isReordered(
      kids,
      node.kids.map((kid) => this.#counterparts.baseOf(kid)),
    )
  }
}
