import { useRef, useState } from 'react'
import { applyBulkText, rowsToBulkText } from '../address/bulkText.ts'
import type { EndpointHeaderRow } from '../requests/records.ts'
import type { RowKind } from './rowKinds.ts'

/** The rows as a text, which they follow at each key. */
interface Bulk<Row> {
  readonly text: string
  /** What the text is read against: the rows as it found them. */
  readonly former: readonly Row[]
  readonly rows: readonly Row[]
}

export type RowEditing = ReturnType<typeof useRowEditing<EndpointHeaderRow>>

/** What can be done to a list of rows: one by one, or all at once as a text. */
export function useRowEditing<Row extends EndpointHeaderRow>(
  { syntax, words }: RowKind<Row>,
  rows: readonly Row[],
  setRows: (rows: readonly Row[]) => void,
) {
  const [begun, setBulk] = useState<Bulk<Row> | null>(null)
  const begin = () => ({ text: rowsToBulkText(rows, syntax), former: rows, rows })
  // The address field writes parameters, too.
  const bulk = begun && begun.rows !== rows ? begin() : begun
  const addedId = useRef<string>(null)
  const bulkButton = useRef<HTMLButtonElement>(null)
  return {
    words,
    rows,
    /** Null while the rows are shown. */
    bulkText: bulk?.text ?? null,
    bulkButton,
    openBulk: () => setBulk(begin()),
    closeBulk: () => setBulk(null),
    changeBulk(text: string) {
      if (!bulk) return
      const changed = applyBulkText(text, bulk.former, syntax)
      setBulk({ ...bulk, text, rows: changed })
      setRows(changed)
    },
    undoBulk() {
      if (bulk) setRows(bulk.former)
      setBulk(null)
    },
    add() {
      const row = syntax.createRow()
      addedId.current = row.id
      setRows([...rows, row])
    },
    /** For the first field of every row: that of a new one takes the focus. */
    focusIfAdded(id: string, field: HTMLElement | null) {
      if (!field || id !== addedId.current) return
      addedId.current = null
      field.focus()
    },
    patch: (id: string, changes: Partial<EndpointHeaderRow>) =>
      setRows(rows.map((row) => (row.id === id ? { ...row, ...changes } : row))),
    remove: (id: string) => setRows(rows.filter((row) => row.id !== id)),
  }
}
