import { decideCell, withMark } from '../deprecation.ts'
import { type Decision, decide, type Outcome, ofEach, type Sides } from '../sides.ts'
import { type Line, lineUp } from './lines.ts'
import { differInOrder, isReordered, mergeOrders } from './order.ts'
import { type Node, nodesBelow, type TreeReader } from './tree.ts'

/** What becomes of each row, and whether a change of the earlier side gave way to one of the later side. */
export class Decisions<Row extends object> {
  readonly #lines: ReadonlyMap<Node<Row>, Line<Row>>
  readonly #reader: TreeReader<Row>
  /** Where rows go that only the earlier side took elsewhere; all others stand where the later side has them. */
  readonly #taken = new Map<Line<Row>, Line<Row>>()
  /** The names of rows that only the earlier side has, and has where there is no room for them. */
  readonly #leftOut = new Set<string | undefined>()

  constructor(trees: Sides<Node<Row>>, reader: TreeReader<Row>) {
    this.#lines = lineUp(trees, reader)
    this.#reader = reader
    for (const line of this.#linesOf(nodesBelow(trees.theirs))) {
      const place = line.theirs && this.#above(line.theirs)
      if (place && this.#isTakenTo(place, line)) this.#taken.set(line, place)
      else if (place && !line.base && !line.mine && !this.#hasRoom(place)) {
        this.#leftOut.add(line.theirs?.cells.name)
      }
    }
  }

  /** The rows below one, in the order of the side that moved some, of the later one if both did. */
  below(line: Line<Row>): Outcome<readonly Line<Row>[]> {
    const { base, mine, theirs } = ofEach(line, (node) => this.#linesOf(node?.kids))
    const [keepsRows, hasNoRoom] = [this.#keepsRows(line), this.#becomesPlain(line)]
    const stands = (kid: Line<Row>) => {
      if (kid.mine && kid.theirs) return this.#placeOf(kid) === line
      if (kid.theirs) return !kid.base && !hasNoRoom
      // What the earlier side took elsewhere and changed looks deleted here.
      return (
        !kid.base || keepsRows || this.#isChanged(kid) || this.#leftOut.has(kid.mine?.cells.name)
      )
    }
    const gaveWay = (kid: Line<Row>) => {
      if (kid.mine && kid.theirs) return stands(kid) && this.#isTakenFrom(line, kid)
      return kid.base ? this.#isChanged(kid) : !kid.mine && hasNoRoom
    }
    const standing = { mine: mine.filter(stands), theirs: theirs.filter(stands) }
    const isLed = line.theirs !== undefined && isReordered(base, mine)
    const isOrderLost =
      isLed && isReordered(base, theirs) && differInOrder(standing.mine, standing.theirs)
    return {
      value: mergeOrders(standing, isLed ? 'mine' : 'theirs'),
      hasReplaced: isOrderLost || [...mine, ...theirs].some(gaveWay),
    }
  }

  /** A row that both have takes from the later side the cells that this one changed. */
  rowOf(line: Line<Row>): Outcome<Row | null> {
    const { mine, theirs } = line
    if (!mine || !theirs || mine.number === theirs.number) {
      return { value: (theirs ?? mine)?.row ?? null, hasReplaced: false }
    }
    const keepsRows = this.#keepsRows(line)
    const cells = this.#cellsOf(line)
    const own = Object.entries(cells).filter(
      ([cell, { from }]) => from === 'mine' || (cell === 'value' && keepsRows),
    )
    const members = own.flatMap(([cell]) => this.#reader.kind.cells[cell] ?? [])
    const written = Object.entries(mine.row ?? {}).filter(([member]) => members.includes(member))
    const row = theirs.row && { ...theirs.row, ...Object.fromEntries(written) }
    return {
      value: row && withMark(row, cells.description?.isMarked),
      hasReplaced: own.some(([, { from, hasReplaced }]) => hasReplaced || from === 'theirs'),
    }
  }

  #cellsOf({ base, mine, theirs }: Line<Row>): Readonly<Record<string, Decision>> {
    if (!mine || !theirs) return {}
    // Both inserted it: what a row of that name and type says by itself is nobody's change.
    const [one, other] = base
      ? [base.cells, base.cells]
      : [this.#reader.bareCells(mine), this.#reader.bareCells(theirs)]
    const decisions = Object.entries(theirs.cells).map(([cell, words]) => {
      const before = one[cell] === other[cell] ? one[cell] : undefined
      const sides = { base: before, mine: mine.cells[cell], theirs: words }
      return [cell, decideCell(cell, sides)] as const
    })
    return Object.fromEntries(decisions)
  }

  /** Whether a row that only one side has, or one below it, says what the other side never knew. */
  #isChanged(line: Line<Row>): boolean {
    const { base, mine, theirs } = line
    const node = mine ?? theirs
    if (!base || !node || this.#above(node) !== this.#above(base)) return true
    const hasChangedCell = Object.keys(node.cells).some(
      (cell) => decide(ofEach(line, (side) => side?.cells[cell])).hasReplaced,
    )
    return hasChangedCell || this.#isChangedBelow(line)
  }

  #isChangedBelow(line: Line<Row>): boolean {
    return this.#linesOf((line.mine ?? line.theirs)?.kids).some((kid) =>
      kid.mine && kid.theirs ? this.#placeOf(kid) === line : this.#isChanged(kid),
    )
  }

  /** What the earlier side deleted or made a plain value keeps its rows if the later side changed any of it. */
  #keepsRows(line: Line<Row>): boolean {
    if (!line.mine || !line.theirs) return line.base !== undefined
    if (line.mine.isPlain || !line.theirs.isPlain) return false
    return this.#cellsOf(line).value?.from === 'mine' || this.#isChangedBelow(line)
  }

  /** Whether the later side made a plain value or whole list of what the earlier one has with rows below it. */
  #becomesPlain(line: Line<Row>): boolean {
    const only = line.mine?.kids[0]
    const isWhole = only?.row && this.#reader.kind.isWhole?.(only.row)
    if (isWhole && !this.#lines.get(only)?.base) return true
    if (!line.mine?.isPlain || line.theirs?.isPlain !== false) return false
    return this.#cellsOf(line).value?.from === 'mine'
  }

  /** Whether the earlier side took a row from where it stands. */
  #isTakenFrom(place: Line<Row>, { base, theirs }: Line<Row>): boolean {
    const above = theirs && this.#above(theirs)
    return base !== undefined && above !== this.#above(base) && above !== place
  }

  /** Whether only the earlier side took a row elsewhere, and to where there is still room for it. */
  #isTakenTo(place: Line<Row>, line: Line<Row>): boolean {
    const { base, mine } = line
    if (!base || !mine || this.#above(mine) !== this.#above(base)) return false
    if (place === this.#above(base) || !this.#hasRoom(place)) return false
    for (let at: Line<Row> | undefined = place; at; at = this.#placeOf(at)) {
      if (at === line) return false
    }
    return true
  }

  #hasRoom(line: Line<Row>): boolean {
    if (line.mine) return !this.#becomesPlain(line)
    const above = this.#placeOf(line)
    return !line.base && above !== undefined && this.#hasRoom(above)
  }

  #placeOf(line: Line<Row>): Line<Row> | undefined {
    const node = line.mine ?? line.theirs
    return this.#taken.get(line) ?? (node && this.#above(node))
  }

  #above({ parent }: Node<Row>): Line<Row> | undefined {
    return parent ? this.#lines.get(parent) : undefined
  }

  #linesOf(nodes: readonly Node<Row>[] = []): readonly Line<Row>[] {
    return nodes.flatMap((node) => this.#lines.get(node) ?? [])
  }
}
