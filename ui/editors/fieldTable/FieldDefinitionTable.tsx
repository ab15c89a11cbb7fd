import {
  type ComponentProps,
  type CSSProperties,
  type ReactNode,
  useDeferredValue,
  useMemo,
} from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useAppLanguage, useTranslator } from '../../core/language/useAppLanguage.ts'
import { columnWidths } from './columnWidths.ts'
import { FieldRow, type FieldRowProps } from './FieldRow.tsx'
import { fieldColumns, fieldColumnTitle } from './fieldColumns.ts'
import type { FieldTableRow } from './fieldValues.ts'
import { useFolding } from './useFolding.ts'
import { placeRows, visibleRows } from './visibleRows.ts'
import './readingTable.css'
import './FieldDefinitionTable.css'

const ROWS_AT_ONCE = 120

export interface FieldDefinitionTableProps {
  readonly rows: readonly FieldTableRow[]
  readonly includeExamples?: boolean
  readonly includeLength?: boolean
  /** `EditableFieldTable` brings it, so that readers never load what edits. */
  readonly editor?: RowEditor
}

interface RowEditor {
  readonly frame: ComponentProps<'section'>
  /** Gives the `tbody` elements. */
  readonly renderRows: (rows: readonly FieldRowProps[]) => ReactNode
}

/** From here on rows out of sight are passed over. */
const LONG_TABLE_ROWS = 200

/** Body fields or parameters, with branches that fold. */
export function FieldDefinitionTable({
  rows,
  includeExamples = true,
  includeLength = true,
  editor,
}: FieldDefinitionTableProps) {
  const t = useTranslator()
  const columns = useMemo(
    () => fieldColumns(includeLength, includeExamples),
    [includeLength, includeExamples],
  )
  const placedRows = useMemo(() => placeRows(rows), [rows])
  const language = useAppLanguage()
  const isRead = editor === undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: the headings follow the language
  const readWidths = useMemo(
    () =>
      isRead ? ({ '--columns': columnWidths(placedRows, columns) } as CSSProperties) : undefined,
    [isRead, placedRows, columns, language],
  )
  const { foldedIds, toggle } = useFolding(placedRows)
  // The head of a long list is there at once, and the rest is built without holding the window.
  const isDrawnLater = rows.length > ROWS_AT_ONCE
  const drawnCount = useDeferredValue(rows.length, isDrawnLater ? 0 : undefined) + ROWS_AT_ONCE
  const shownRows = visibleRows(placedRows, foldedIds)
    .slice(0, drawnCount)
    .map((placed) => ({ ...placed, columns, isFolded: foldedIds.has(placed.id), onToggle: toggle }))

  return (
    <section
      aria-label={t('필드 정의 표')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it sideways
      tabIndex={0}
      {...editor?.frame}
      className={joinClassNames(
        'app-table-frame spec-schema-list spec-schema-table-scroll',
        isRead ? 'spec-schema-list-read' : 'spec-schema-list-editable',
        rows.length === 0 && 'has-no-rows',
        isRead && rows.length > LONG_TABLE_ROWS && 'spec-schema-list-long',
      )}
    >
      <table
        className={joinClassNames('app-table', isRead && 'docs-reading-table')}
        style={readWidths}
        aria-busy={drawnCount < rows.length}
      >
        <thead>
          <tr>
            {columns.map((column) => (
              <th key={column} scope="col" data-column={column}>
                {fieldColumnTitle(column)}
              </th>
            ))}
            {editor && (
              <th scope="col" className="spec-field-actions">
                {t('작업')}
              </th>
            )}
          </tr>
        </thead>
        {rows.length > 0 ? (
          (editor?.renderRows ?? renderReadRows)(shownRows)
        ) : (
          <tbody>
            <tr>
              <td colSpan={columns.length + (editor ? 1 : 0)} className="app-table-empty">
                {t('등록된 필드가 없습니다.')}
              </td>
            </tr>
          </tbody>
        )}
      </table>
    </section>
  )
}

function renderReadRows(rows: readonly FieldRowProps[]) {
  return (
    <tbody>
      {rows.map((row) => (
        <FieldRow key={row.id} {...row} />
      ))}
    </tbody>
  )
}
