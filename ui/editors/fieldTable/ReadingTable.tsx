import type { ReactNode } from 'react'
import { NameText, UrlText } from '../../core/components/BreakingText.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { Table } from '../../core/components/Table.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { type ColumnContent, columnRoom } from './columnRoom.ts'
import './RequiredMark.css'
import './readingTable.css'

interface ReadingTableProps {
  readonly label: string
  readonly columns: readonly ColumnContent[]
  readonly className?: string
  /** The rows, whose cells have a `data-column`. */
  readonly children?: ReactNode
  /** In place of the rows, where they may be many: `RowBlocks`. */
  readonly bodies?: ReactNode
}

/** A structure to read, whose columns follow from what they show. */
export function ReadingTable({ label, columns, className, children, bodies }: ReadingTableProps) {
  return (
    <div className="docs-reading-room">
      <Table
        label={label}
        className={joinClassNames('docs-reading-table', className)}
        frameClassName="docs-reading-frame"
        style={columnRoom(columns)}
        columns={columns.map(({ heading }) => ({ key: heading, title: heading }))}
        bodies={bodies}
      >
        {children}
      </Table>
    </div>
  )
}

interface TextCellProps {
  readonly column: 'example' | 'desc'
  readonly label: string
  readonly text: string
}

export function TextCell({ column, label, text }: TextCellProps) {
  if (!text) return <td className="is-empty">-</td>
  return (
    <td data-column={column} data-label={label}>
      {column === 'desc' ? (
        <UrlText text={text} />
      ) : (
        <code>
          <NameText name={text} />
        </code>
      )}
    </td>
  )
}

/** The word has a column of its own. Where rows have none, the heading stands in its place. */
export function RequiredCell() {
  const t = useTranslator()
  return (
    <td data-column="required" data-label={t('필수')} className="docs-required">
      <span>{t('예')}</span>
    </td>
  )
}
