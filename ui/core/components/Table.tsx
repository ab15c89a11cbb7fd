import type { CSSProperties, ReactNode } from 'react'
import { scrollStop } from '../keyboard/scrollStop.ts'
import { joinClassNames } from './joinClassNames.ts'

export interface TableColumn {
  readonly key: string
  readonly title: ReactNode
  /** A CSS length; columns without one share what is left. */
  readonly width?: string
  /** In a table that is narrower than so many pixels the column is left out. */
  readonly shownFrom?: 480 | 560 | 640
}

export interface TableProps {
  readonly label: string
  readonly columns: readonly TableColumn[]
  /** The rows, `<tr>` elements. */
  readonly children?: ReactNode
  /** Shown in place of the rows when there are none. */
  readonly emptyText?: string | false
  /** Inside a card, which has a frame already. */
  readonly isFrameless?: boolean
  readonly className?: string
  /** Of the frame. */
  readonly style?: CSSProperties
}

export function Table({
  label,
  columns,
  children,
  emptyText,
  isFrameless = false,
  className,
  style,
}: TableProps) {
  const givesWay = columns.some(({ shownFrom }) => shownFrom !== undefined)
  return (
    <div
      ref={scrollStop}
      className={joinClassNames(
        'app-table-frame',
        isFrameless && 'is-frameless',
        givesWay && 'gives-way',
      )}
      style={style}
    >
      <table aria-label={label} className={joinClassNames('app-table', className)}>
        <thead>
          <tr>
            {columns.map((column) => (
              <th
                key={column.key}
                scope="col"
                data-shown-from={column.shownFrom}
                style={{ width: column.width }}
              >
                {column.title}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {emptyText ? (
            <tr>
              <td colSpan={columns.length} className="app-table-empty">
                {emptyText}
              </td>
            </tr>
          ) : (
            children
          )}
        </tbody>
      </table>
    </div>
  )
}
