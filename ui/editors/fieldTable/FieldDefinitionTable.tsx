import { useLayoutEffect, useMemo, useRef } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { FieldRow } from './FieldRow.tsx'
import { FieldTableFrame } from './FieldTableFrame.tsx'
import { fieldRoom } from './fieldRoom.ts'
import type { FieldTableRow } from './fieldValues.ts'
import { RowBlock } from './RowBlock.tsx'
import { useFieldRows } from './useFieldRows.ts'
import './readingTable.css'

/** More than a window full. */
const BLOCK_ROWS = 50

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
  const table = useRef<HTMLTableElement>(null)
  const blocks = Array.from({ length: Math.ceil(shownRows.length / BLOCK_ROWS) }, (_, index) =>
    shownRows.slice(index * BLOCK_ROWS, (index + 1) * BLOCK_ROWS),
  )
  const isLong = blocks.length > 1

  // Until they are drawn, rows take as much room as those at the top do on average.
  useLayoutEffect(() => {
    const [top] = table.current?.tBodies ?? []
    if (!isLong || !top) return
    const observer = new ResizeObserver(() => {
      const height = top.offsetHeight / top.rows.length
      if (height > 0) table.current?.style.setProperty('--row-height', `${height}px`)
    })
    observer.observe(top)
    return () => observer.disconnect()
  }, [isLong])

  return (
    <div className="docs-reading-room">
      <FieldTableFrame
        columns={columns}
        className="spec-schema-list-read docs-reading-frame"
        style={room}
        table={{
          ref: table,
          className: 'docs-reading-table',
          'aria-rowcount': shownRows.length + 1,
        }}
      >
        {rows.length > 0 &&
          blocks.map((block, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a block is its place, whatever is folded
            <RowBlock key={index} rows={block} isDrawnAtOnce={index === 0}>
              {(row, place) => (
                <FieldRow key={row.id} {...propsOf(row)} place={index * BLOCK_ROWS + place} />
              )}
            </RowBlock>
          ))}
      </FieldTableFrame>
    </div>
  )
}
