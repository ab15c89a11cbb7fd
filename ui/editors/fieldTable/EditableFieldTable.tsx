import { type CSSProperties, useMemo } from 'react'
import { FIELD_TYPES, type FieldType } from '../../../contract/api/rows.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { FieldEditRow, ParameterEditRow } from '../../model/rows.ts'
import { EditableFieldRow, type FieldRowActions } from './EditableFieldRow.tsx'
import { FieldDefinitionTable } from './FieldDefinitionTable.tsx'
import type { FieldRowProps } from './FieldRow.tsx'
import { DEEPEST_INDENT } from './indent.ts'
import { type RowMove, useRowDrag } from './rowDrag.ts'
import { groupRows, type RowGroup } from './rowGroups.ts'
import type { TableKeys } from './tableKeys.ts'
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

/** The field table with controls in its cells. */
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
  const drag = useRowDrag({ accepts: acceptsMove, onMove: (move) => actions.move?.(move) })
  const deepest = useMemo(
    () => rows.reduce((most, row) => Math.max(most, 'depth' in row ? row.depth : 0), 0),
    [rows],
  )
  const style = {
    '--deepest-indent': Math.min(deepest, DEEPEST_INDENT),
    '--action-count': actions.duplicate ? 3 : 2,
  } as CSSProperties

  const renderGroup = (group: RowGroup<FieldRowProps>) => (
    <tbody key={group.key} style={{ '--row-count': group.rows.length } as CSSProperties}>
      {group.rows.map((row) => (
        <EditableFieldRow
          key={row.id}
          {...row}
          types={types}
          actions={actions}
          isSelected={row.id === selectedId}
          dropClass={drag.dropClassOf(row.id)}
        />
      ))}
    </tbody>
  )

  return (
    <>
      <FieldDefinitionTable
        rows={rows}
        includeLength={includeLength}
        editor={{
          frame: { ...keys.frame(actions.addAfter), ...drag.frame, style },
          renderRows: (shownRows) => groupRows(shownRows).map(renderGroup),
        }}
      />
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
