import { useRef, useState } from 'react'
import { applyBulkText, rowsToBulkText } from '../address/bulkText.ts'
import type { EndpointHeaderRow } from '../requests/records.ts'
import type { RowKind } from './rowKinds.ts'

export type RowEditing = ReturnType<typeof useRowEditing<EndpointHeaderRow>>

/** What can be done to a list of rows: one by one, or all at once as a text. */
export function useRowEditing<Row extends EndpointHeaderRow>(
  { syntax, words }: RowKind<Row>,
  rows: readonly Row[],
  setRows: (rows: readonly Row[]) => void,
) {
  /** Null while the rows are shown. */
  const [bulkText, setBulkText] = useState<string | null>(null)
  const addedId = useRef<string>(null)
  const bulkButton = useRef<HTMLButtonElement>(null)
  return {
    words,
    rows,
    bulkText,
    setBulkText,
    /** The rows can take the place of the text, and nothing is lost. */
    isBulkTextUntouched: bulkText !== null && bulkText === rowsToBulkText(rows, syntax),
    bulkButton,
    toggleBulk: () => setBulkText(bulkText === null ? rowsToBulkText(rows, syntax) : null),
    applyBulk() {
      if (bulkText !== null) setRows(applyBulkText(bulkText, rows, syntax))
      setBulkText(null)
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
