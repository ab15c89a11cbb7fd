import { type CSSProperties, useMemo, useState } from 'react'
import { FIELD_TYPES, type FieldType } from '../../../contract/api/rows.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { FieldEditRow, ParameterEditRow } from '../../model/rows.ts'
import { EditableFieldRow, type FieldRowActions } from './EditableFieldRow.tsx'
import { FieldTableFrame } from './FieldTableFrame.tsx'
import { fieldValuesOf } from './fieldValues.ts'
import { DEEPEST_INDENT } from './indent.ts'
import { rowBeside } from './rowBeside.ts'
import { type RowMove, useRowDrag } from './rowDrag.ts'
import { type DrawnRow, drawnRows, ROW_HEIGHT } from './rowsInView.ts'
import type { TableKeys } from './tableKeys.ts'
import { useFieldRows } from './useFieldRows.ts'
import { useRowsInView } from './useRowsInView.ts'
import { useTypedRows } from './useTypedRows.ts'
import type { PlacedRow } from './visibleRows.ts'
import './EditableFieldTable.css'

/** The backend refuses deeper rows. */
const MAX_STORED_DEPTH = 100

interface EditableFieldTableProps {
  readonly rows: readonly (FieldEditRow | ParameterEditRow)[]
  /** Must keep its identity, or every row is drawn at every key. */
  readonly actions: FieldRowActions
  readonly keys: TableKeys
  readonly types?: readonly FieldType[]
  readonly includeLength?: boolean
  readonly selectedId?: string
  readonly acceptsMove?: (move: RowMove) => boolean
}

/**
 * The field table with controls in its cells. Rows out of sight are not drawn: whoever looks for one by its element
 * scrolls there first.
 */
export function EditableFieldTable({
  rows,
  actions,
  keys,
  types = FIELD_TYPES,
  includeLength,
  selectedId,
  acceptsMove,
}: EditableFieldTableProps) {
  const t = useTranslator()
  const { columns, shownRows, propsOf } = useFieldRows(rows, { includeLength })
  const [holder, span] = useRowsInView()
  const { typedIds, onInput } = useTypedRows()
  const drag = useRowDrag({ accepts: acceptsMove, onMove: (move) => actions.move?.(move) })
  const deepest = useMemo(
    () => rows.reduce((most, row) => Math.max(most, 'depth' in row ? row.depth : 0), 0),
    [rows],
  )
  // Of the rows at the beginning: no column moves while a name is typed.
  const [longestName] = useState(() => Math.max(0, ...rows.map(nameWidth)))
  const style = {
    '--deepest-indent': Math.min(deepest, DEEPEST_INDENT),
    '--longest-name': `${longestName}px`,
    '--action-count': actions.duplicate ? 3 : 2,
  } as CSSProperties

  const placeOf = (id: string | undefined) => shownRows.findIndex((row) => row.id === id)
  const currentPlace = [keys.currentId, selectedId].map(placeOf).find((place) => place >= 0) ?? 0

  const isKept = ({ row, place }: DrawnRow<PlacedRow>) =>
    place === currentPlace || typedIds.has(row.id)

  return (
    <>
      <FieldTableFrame
        columns={columns}
        hasActions
        className="spec-schema-list-editable"
        style={style}
        tabIndex={rows.length > 0 ? -1 : 0}
        table={{ 'aria-rowcount': shownRows.length + 1 }}
        {...keys.frame(actions.addAfter, (...from) => rowBeside(shownRows, ...from))}
        {...drag.frame}
        onInput={onInput}
      >
        {rows.length > 0 && (
          <tbody ref={holder} style={{ height: shownRows.length * ROW_HEIGHT - 1 }}>
            {drawnRows(shownRows, span, isKept).map(({ row, place }) => (
              <EditableFieldRow
                key={row.id}
                {...propsOf(row)}
                place={place}
                types={types}
                actions={actions}
                isCurrent={place === currentPlace}
                isSelected={row.id === selectedId}
                dropClass={drag.dropClassOf(row.id)}
              />
            ))}
          </tbody>
        )}
      </FieldTableFrame>
      {deepest > MAX_STORED_DEPTH && (
        <p role="alert" className="spec-schema-error">
          {t('필드는 {0}단계 아래까지만 저장할 수 있습니다. 더 깊은 필드를 삭제해 주세요.', {
            0: MAX_STORED_DEPTH,
          })}
        </p>
      )}
    </>
  )
}

/** With all that stands beside it in its cell. */
function nameWidth(row: FieldEditRow | ParameterEditRow): number {
  const indent = 'depth' in row ? 20 * Math.min(row.depth, DEEPEST_INDENT) : 0
  return 60 + indent + fieldValuesOf(row).name.length * 6.9
}
