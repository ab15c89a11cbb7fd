/**
 * The ticks that differ from what was loaded, by row. Only these are put into what is stored at the
 * time of a save, so that nothing a colleague has granted meanwhile is taken back.
 */
export type Changes<Row, Right extends string> = ReadonlyMap<Row, Ticks<Right>>

export type Ticks<Right extends string> = Readonly<Partial<Record<Right, boolean>>>

export function withTicks<Row, Right extends string>(
  changes: Changes<Row, Right>,
  row: Row,
  loaded: Readonly<Record<Right, boolean>>,
  ticks: Ticks<Right>,
): Changes<Row, Right> {
  const differing = Object.entries({ ...changes.get(row), ...ticks }).filter(
    ([right, isTicked]) => isTicked !== loaded[right as Right],
  )
  const next = new Map(changes)
  if (differing.length > 0) next.set(row, Object.fromEntries(differing) as Ticks<Right>)
  else next.delete(row)
  return next
}
