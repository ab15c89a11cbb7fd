import type { CSSProperties, ReactNode } from 'react'
import { scrollStop } from '../keyboard/scrollStop.ts'
import { type ClassNamePart, joinClassNames } from './joinClassNames.ts'
import './Table.css'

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
  /** In place of the rows: `<tbody>` elements that hold them. */
  readonly bodies?: ReactNode
  /** Shown in place of the rows when there are none. */
  readonly emptyText?: string | false
  /** Inside a card, which has a frame already. */
  readonly isFrameless?: boolean
  readonly className?: string
  readonly frameClassName?: string
  /** Of the frame. */
  readonly style?: CSSProperties
}

export function Table({
  label,
  columns,
  children,
  bodies,
  emptyText,
  isFrameless = false,
  className,
  frameClassName,
  style,
}: TableProps) {
  const givesWay = columns.some(({ shownFrom }) => shownFrom !== undefined)
  return (
    <div
      ref={scrollStop}
      className={tableFrameClassName(
        isFrameless && 'is-frameless',
        givesWay && 'gives-way',
        frameClassName,
      )}
      style={style}
    >
      <table aria-label={label} className={tableClassName(className)}>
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
        {bodies ?? (
          <tbody>
            {emptyText ? <EmptyRow columnCount={columns.length}>{emptyText}</EmptyRow> : children}
          </tbody>
        )}
      </table>
    </div>
  )
}

interface EmptyRowProps {
  readonly columnCount: number
  readonly children: string
}

/** In place of the rows when there are none. */
export function EmptyRow({ columnCount, children }: EmptyRowProps) {
  return (
    <tr>
      <td colSpan={columnCount} className="app-table-empty">
        {children}
      </td>
    </tr>
  )
}

/** Of the element around a table, for one that draws its parts itself. */
export function tableFrameClassName(...more: readonly ClassNamePart[]): string {
  return joinClassNames('app-table-frame', ...more)
}

export function tableClassName(...more: readonly ClassNamePart[]): string {
  return joinClassNames('app-table', ...more)
}
