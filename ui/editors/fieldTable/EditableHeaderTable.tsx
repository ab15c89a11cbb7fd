import { Copy } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { EmptyRow, tableClassName, tableFrameClassName } from '../../core/components/Table.tsx'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { HeaderEditRow } from '../../model/rows.ts'
import { CellInput, CellTextArea, DragHandle, RemoveRowButton } from './cells.tsx'
import { useRowDrag } from './rowDrag.ts'
import { cellAt } from './tableKeys.ts'
import type { HeaderRowsEditing } from './useHeaderRows.ts'
import './EditableHeaderTable.css'

const COLUMNS = ['key', 'value', 'description'] as const

interface EditableHeaderTableProps {
  /** A document's rows can also be dragged and duplicated; a category's table stands in a card. */
  readonly owner: 'document' | 'category'
  readonly rows: readonly HeaderEditRow[]
  readonly editing: HeaderRowsEditing
  /** What a category gets from its parents: shown first, and not to be changed here. */
  readonly inheritedRows?: readonly HeaderEditRow[]
  readonly readOnly?: boolean
}

export function EditableHeaderTable({
  owner,
  rows,
  editing,
  inheritedRows = [],
  readOnly = false,
}: EditableHeaderTableProps) {
  const t = useTranslator()
  const drag = useRowDrag({ onMove: editing.move })
  const texts = textsOf(owner)
  const isOfDocument = owner === 'document'
  const current = rows.find(({ id }) => id === editing.keys.currentId) ?? rows[0]
  // Of the rows at the beginning: no column moves while one types.
  const [widths] = useState(() => (isOfDocument ? widthsFor(rows) : undefined))
  // What is only read is seen whole.
  const Cell = readOnly ? CellTextArea : CellInput

  return (
    <div
      tabIndex={-1}
      {...(!readOnly && editing.keys.frame(editing.add))}
      {...drag.frame}
      className={tableFrameClassName(
        'spec-header-table',
        !isOfDocument && 'is-frameless',
        readOnly && 'is-reading',
      )}
    >
      <table className={tableClassName()} aria-label={texts.label}>
        <thead>
          <tr>
            {isOfDocument && <td className="spec-header-handle" />}
            {COLUMNS.map((column) => (
              <th key={column} scope="col" style={{ width: widths?.[column] }}>
                {texts.titles[column]}
              </th>
            ))}
            <th scope="col" className="spec-header-actions">
              {t('작업')}
            </th>
          </tr>
        </thead>
        <tbody>
          {inheritedRows.map((row) => (
            <InheritedRow key={row.key} row={row} />
          ))}
          {rows.map((row) => (
            <tr
              key={row.id}
              data-row-id={row.id}
              className={joinClassNames('spec-own-row', drag.dropClassOf(row.id))}
            >
              {isOfDocument && (
                <td className="spec-header-handle">
                  <DragHandle label={t('행 이동')} title={t('행 이동')} />
                </td>
              )}
              {COLUMNS.map((column) => (
                <td key={column}>
                  <Cell
                    {...cellAt(row.id, column)}
                    tabIndex={!readOnly && row === current && column === 'key' ? 0 : -1}
                    isCode={column !== 'description'}
                    label={texts.titles[column]}
                    placeholder={readOnly ? '-' : texts.placeholders[column]}
                    readOnly={readOnly}
                    value={row[column]}
                    onChange={(text) => editing.edit(row.id, { [column]: text })}
                  />
                </td>
              ))}
              <td className="spec-header-actions">
                {isOfDocument && (
                  <IconButton
                    icon={Copy}
                    size="xs"
                    className="spec-copy-row"
                    tabIndex={-1}
                    label={t('헤더 복제')}
                    onClick={() => editing.duplicate(row)}
                  />
                )}
                <RemoveRowButton
                  tabIndex={-1}
                  label={texts.remove}
                  disabled={readOnly}
                  onRemove={() => editing.remove(row.id)}
                />
              </td>
            </tr>
          ))}
          {rows.length + inheritedRows.length === 0 && (
            <EmptyRow columnCount={isOfDocument ? 5 : 4}>{texts.empty}</EmptyRow>
          )}
        </tbody>
      </table>
    </div>
  )
}

/** Long keys and values get more than their third; the description has what they leave. */
function widthsFor(rows: readonly HeaderEditRow[]): Partial<Record<keyof HeaderEditRow, string>> {
  const longest = (column: 'key' | 'value') => Math.max(0, ...rows.map((row) => row[column].length))
  const key = Math.min(Math.max(18, longest('key')), 36)
  const value = Math.min(Math.max(18, longest('value')), 34)
  const share = 86 / (key + value + 24)
  return { key: `${key * share}%`, value: `${value * share}%` }
}

function InheritedRow({ row }: { readonly row: HeaderEditRow }) {
  const t = useTranslator()
  return (
    <tr className="spec-inherited-row">
      <td>
        <code>{row.key}</code> <Badge className="spec-inherited-mark">{t('부모 상속')}</Badge>
      </td>
      <td>
        <code>{row.value || '-'}</code>
      </td>
      <td>{row.description || '-'}</td>
      <td className="spec-header-actions">-</td>
    </tr>
  )
}

function textsOf(owner: EditableHeaderTableProps['owner']) {
  const [key, description] = [translate('키'), translate('설명')]
  if (owner === 'document') {
    return {
      label: translate('문서 전용 헤더'),
      titles: { key, value: translate('값'), description },
      placeholders: {
        key: 'Header-Name',
        value: translate('헤더 값'),
        description: translate('헤더 설명...'),
      },
      remove: translate('헤더 삭제'),
      empty: translate('문서 전용 헤더가 없습니다.'),
    }
  }
  return {
    label: translate('요청 헤더'),
    titles: { key, value: translate('예시 값'), description },
    placeholders: {
      key: 'Authorization',
      value: 'Bearer {{token}}',
      description: translate('공통 인증 헤더'),
    },
    remove: translate('카테고리 헤더 삭제'),
    empty: translate('아직 등록된 카테고리 공통 헤더가 없습니다.'),
  }
}
