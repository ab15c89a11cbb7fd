const USUAL_GROUP_SIZE = 32

export interface RowGroup<Row> {
  readonly key: string
  readonly rows: Row[]
}

/**
 * Runs of rows that the browser can pass over as one while they are out of sight. The ids say where
 * a run begins, not the positions: one new row would move a row of every later run, and build it anew.
 */
export function groupRows<Row extends { readonly id: string }>(
  rows: readonly Row[],
): RowGroup<Row>[] {
  const groups: RowGroup<Row>[] = [{ key: '', rows: [] }]
  for (const row of rows) {
    if (beginsGroup(row.id)) groups.push({ key: row.id, rows: [] })
    groups.at(-1)?.rows.push(row)
  }
  return groups.filter((group) => group.rows.length > 0)
}

function beginsGroup(id: string): boolean {
  let sum = 0
  for (let index = 0; index < id.length; index += 1) sum = (sum * 37 + id.charCodeAt(index)) | 0
  return sum % USUAL_GROUP_SIZE === 0
}
