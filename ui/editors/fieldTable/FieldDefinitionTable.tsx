import { useMemo } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { FieldRow } from './FieldRow.tsx'
import { FieldTableFrame } from './FieldTableFrame.tsx'
import { fieldRoom } from './fieldRoom.ts'
import { type FieldTableRow, fieldValuesOf } from './fieldValues.ts'
import { RowBlocks } from './RowBlocks.tsx'
import { useFieldRows } from './useFieldRows.ts'
import type { PlacedRow } from './visibleRows.ts'
import './readingTable.css'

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

  return (
    <div className="docs-reading-room">
      <FieldTableFrame
        columns={columns}
        className="spec-schema-list-read docs-reading-frame"
        style={room}
        table={{
          className: 'docs-reading-table',
          'aria-rowcount': shownRows.length + 1,
        }}
      >
        {rows.length > 0 && (
          <RowBlocks rows={shownRows} textOf={textOf}>
            {(row, place) => <FieldRow key={row.id} {...propsOf(row)} place={place} />}
          </RowBlocks>
        )}
      </FieldTableFrame>
    </div>
  )
}

function textOf({ row }: PlacedRow): string {
  const { name, desc } = fieldValuesOf(row)
  return `${name} ${desc}`
}
