/** Of every row of an editable field table, with the line below it: only the table's place is ever measured. */
export const ROW_HEIGHT = 33

/** The rows from `start` up to, but without, `end`. */
export interface RowSpan {
  readonly start: number
  readonly end: number
}

export const NO_ROWS: RowSpan = { start: 0, end: 0 }

/**
 * Drawn beyond each edge of the view, for scrolling is painted before it is told. Few: their cells that stay in
 * place are layers, and what those cost at every key grows with the square of their number.
 */
const SPARE_ROWS = 8

/** Both ends move by so many rows at once: a short way of scrolling draws nothing. */
const STEP = 4

/** `top` says how far the view begins below the top of the first row. What is hidden has no height. */
export function rowsInView(top: number, height: number): RowSpan {
  const start = Math.floor((top / ROW_HEIGHT - SPARE_ROWS) / STEP) * STEP
  const end = Math.ceil(((top + height) / ROW_HEIGHT + SPARE_ROWS) / STEP) * STEP
  return height > 0 && end > 0 ? { start: Math.max(start, 0), end } : NO_ROWS
}

export interface DrawnRow<Row> {
  readonly row: Row
  /** Among all rows. */
  readonly place: number
}

/** The rows of the span, and those that are always drawn, in their order. */
export function drawnRows<Row>(
  rows: readonly Row[],
  { start, end }: RowSpan,
  isKept: (drawn: DrawnRow<Row>) => boolean,
): DrawnRow<Row>[] {
  return rows
    .map((row, place) => ({ row, place }))
    .filter((drawn) => (drawn.place >= start && drawn.place < end) || isKept(drawn))
}
