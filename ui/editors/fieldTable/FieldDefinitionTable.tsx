import { useDeferredValue, useMemo } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { FieldRow } from './FieldRow.tsx'
import { FieldTableFrame } from './FieldTableFrame.tsx'
import { fieldRoom } from './fieldRoom.ts'
import type { FieldTableRow } from './fieldValues.ts'
import { useFieldRows } from './useFieldRows.ts'
import './readingTable.css'

const ROWS_AT_ONCE = 120

/** From here on rows out of sight are passed over. */
const LONG_TABLE_ROWS = 200

export interface FieldDefinitionTableProps {
  readonly rows: readonly FieldTableRow[]
  readonly includeExamples?: boolean
  readonly includeLength?: boolean
}

/** Body fields or parameters to be read, with branches that fold. */
export function FieldDefinitionTable({ rows, ...choice }: FieldDefinitionTableProps) {
  const language = useAppLanguage()
  const { columns, placedRows, shownRows, propsOf } = useFieldRows(rows, choice)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the headings follow the language
  const room = useMemo(() => fieldRoom(placedRows, columns), [placedRows, columns, language])
  // The head of a long list is there at once, and the rest is built without holding the window.
  const isDrawnLater = rows.length > ROWS_AT_ONCE
  const drawnCount = useDeferredValue(rows.length, isDrawnLater ? 0 : undefined) + ROWS_AT_ONCE

  return (
    <FieldTableFrame
      columns={columns}
      className={
        rows.length > LONG_TABLE_ROWS
          ? 'spec-schema-list-read spec-schema-list-long'
          : 'spec-schema-list-read'
      }
      style={room}
      table={{ className: 'docs-reading-table', 'aria-busy': drawnCount < rows.length }}
    >
      {rows.length > 0 && (
        <tbody>
          {shownRows.slice(0, drawnCount).map((row) => (
            <FieldRow key={row.id} {...propsOf(row)} />
          ))}
        </tbody>
      )}
    </FieldTableFrame>
  )
}
