import type { ComponentProps, Key, ReactNode } from 'react'
import { Table, type TableColumn, type TableProps } from './Table.tsx'

export interface Column<Row> extends TableColumn {
  readonly cell: (row: Row) => ReactNode
}

interface ColumnTableProps<Row> extends Omit<TableProps, 'columns' | 'children'> {
  readonly columns: readonly Column<Row>[]
  readonly rows: readonly Row[]
  readonly keyOf: (row: Row) => Key
  readonly rowProps?: (row: Row) => ComponentProps<'tr'>
}

/** A table whose columns say all that there is to say about them. */
export function ColumnTable<Row>({
  columns,
  rows,
  keyOf,
  rowProps,
  ...table
}: ColumnTableProps<Row>) {
  return (
    <Table {...table} columns={columns}>
      {rows.map((row) => (
        <tr key={keyOf(row)} {...rowProps?.(row)}>
          {columns.map(({ key, width, shownFrom, cell }) => (
            <td key={key} data-shown-from={shownFrom} style={{ width }}>
              {cell(row)}
            </td>
          ))}
        </tr>
      ))}
    </Table>
  )
}
