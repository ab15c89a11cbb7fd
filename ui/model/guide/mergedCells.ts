/** A forged span must not keep a page busy. */
const MOST_COLUMNS = 100
const MOST_COVERED_PLACES = 10_000

/** A cell, or `null` for a place that a merged cell covers. */
export type TablePlace = HTMLTableCellElement | null

/**
 * Guides have no merged cells. This tells the places that they cover in the tables of one guide,
 * so that the cells behind them stay under their headings.
 */
export class MergedCells {
  private placesLeft: number
  /** For each column, how many more rows a cell from above covers. */
  private rowsCovered: number[] = []

  private readonly mostColumns: number

  constructor(mostColumns = MOST_COLUMNS, mostCoveredPlaces = MOST_COVERED_PLACES) {
    this.mostColumns = mostColumns
    this.placesLeft = mostCoveredPlaces
  }

  /** For a table that may stand in a cell of another, whose own merged cells go on below it. */
  apart(writeTable: () => string): string {
    const { rowsCovered } = this
    const written = writeTable()
    this.rowsCovered = rowsCovered
    return written
  }

  /** No cell reaches out of its head, body or foot. */
  beginRowGroup(): void {
    this.rowsCovered = []
  }

  placesOfRow(cells: Iterable<HTMLTableCellElement>): TablePlace[] {
    const places: TablePlace[] = []
    const coverUpTo = (column: number) => {
      for (; places.length < column && this.placesLeft > 0; this.placesLeft -= 1) places.push(null)
    }
    for (const cell of cells) {
      let column = places.length
      while (this.rowsCovered[column]) column += 1
      coverUpTo(column)
      places.push(cell)
      if (!cell.hasAttributes() || this.placesLeft === 0) continue
      const end = Math.min(column + cell.colSpan, this.mostColumns)
      for (; column < end; column += 1) this.rowsCovered[column] = cell.rowSpan || Infinity
      coverUpTo(end)
    }
    if (this.rowsCovered.length > 0) {
      coverUpTo(this.rowsCovered.findLastIndex((rows) => rows > 0) + 1)
      this.rowsCovered =
        this.placesLeft > 0 ? this.rowsCovered.map((rows) => Math.max(rows - 1, 0)) : []
    }
    return places
  }
}
