import type { ComponentProps, ReactNode } from 'react'
import { EmptyRow, tableClassName, tableFrameClassName } from '../../core/components/Table.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { fieldColumnTitle } from './fieldColumns.ts'
import type { FieldColumn } from './fieldValues.ts'
import './FieldDefinitionTable.css'

interface FieldTableFrameProps extends ComponentProps<'section'> {
  readonly columns: readonly FieldColumn[]
  /** A last column, for buttons. */
  readonly hasActions?: boolean
  readonly table: ComponentProps<'table'>
  /** The `tbody`, or nothing where there are no fields. */
  readonly children: ReactNode
}

/** A field table without its rows: what is read and what is edited have this in common. */
export function FieldTableFrame({
  columns,
  hasActions = false,
  table,
  className,
  children,
  ...frame
}: FieldTableFrameProps) {
  const t = useTranslator()
  return (
    <section
      aria-label={t('필드 정의 표')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it sideways
      tabIndex={0}
      {...frame}
      className={tableFrameClassName(
        'spec-schema-list spec-schema-table-scroll',
        !children && 'has-no-rows',
        className,
      )}
    >
      <table {...table} className={tableClassName(table.className)}>
        <thead>
          <tr>
            {columns.map((column) => (
              <th key={column} scope="col" data-column={column}>
                {fieldColumnTitle(column)}
              </th>
            ))}
            {hasActions && (
              <th scope="col" className="spec-field-actions">
                {t('작업')}
              </th>
            )}
          </tr>
        </thead>
        {children || (
          <tbody>
            <EmptyRow columnCount={columns.length + (hasActions ? 1 : 0)}>
              {t('등록된 필드가 없습니다.')}
            </EmptyRow>
          </tbody>
        )}
      </table>
    </section>
  )
}
