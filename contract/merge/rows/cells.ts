import { type Decision, decide } from '../decision.ts'
import type { Counterparts } from './counterparts.ts'
import type { Node } from './tree.ts'

/** The cell that tells what a row holds, its type included. */
export const VALUE = 1

/** Whose state of each cell stands in a row that both have. */
export function decideCells<Row extends object>(
  mine: Node<Row>,
  theirs: Node<Row>,
  counterparts: Counterparts<Row>,
): readonly Decision[] {
  const base = counterparts.cellsBefore(mine, theirs)
  return theirs.cells.map((words, cell) =>
    decide({ base: base[cell], mine: mine.cells[cell], theirs: words }),
  )
}

/** Whether the later side made a plain value of what the earlier one has with rows below it. */
export function becomesPlain<Row extends object>(
  mine: Node<Row>,
  theirs: Node<Row>,
  counterparts: Counterparts<Row>,
): boolean {
  if (!mine.isPlain || theirs.isPlain) return false
  return decideCells(mine, theirs, counterparts)[VALUE]?.from === 'mine'
}
