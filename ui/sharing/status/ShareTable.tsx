import { type ReactNode, useDeferredValue } from 'react'
import type { Time } from '../../../contract/api/common.ts'
import { type Column, ColumnTable } from '../../core/components/ColumnTable.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { formatMonthDayTime } from '../../core/display/dates.ts'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import './ShareTable.css'

interface ShareTableProps<Row> {
  readonly label: string
  /** The first one names the row, and takes a press on it. */
  readonly columns: readonly Column<Row>[]
  readonly rows: readonly Row[]
  readonly keyOf: (row: Row) => string | number
  readonly onPress?: (row: Row) => void
  /** The accessible name of a row's action, where the first cell does not say it. */
  readonly actionLabel?: (row: Row) => string
  readonly isCurrent?: (row: Row) => boolean
}

/** More than a window shows; further rows follow without holding up a key in the search. */
const ROWS_AT_ONCE = 30

/** However long it is, it is one stop for the Tab key. */
export function ShareTable<Row>({
  label,
  columns: [name, ...others],
  rows,
  keyOf,
  onPress,
  actionLabel,
  isCurrent,
}: ShareTableProps<Row>) {
  const list = useRovingFocus({ items: '.share-row-button' })
  const drawnCount = Math.max(useDeferredValue(rows.length, 0), ROWS_AT_ONCE)
  const pressable = (column: Column<Row>): Column<Row> => ({
    ...column,
    cell: (row) => (
      <button
        type="button"
        className="share-row-button"
        aria-label={actionLabel?.(row)}
        aria-current={isCurrent?.(row) || undefined}
      >
        {column.cell(row)}
      </button>
    ),
  })
  return (
    <div {...list}>
      <ColumnTable
        label={label}
        className="share-table"
        columns={name ? [onPress ? pressable(name) : name, ...others] : others}
        rows={rows.slice(0, drawnCount)}
        keyOf={keyOf}
        // The whole row takes a press; the keys reach it through the button, whose click rises to here.
        rowProps={(row) => ({
          className: joinClassNames(onPress && 'is-action', isCurrent?.(row) && 'is-current'),
          onClick: onPress && (() => onPress(row)),
        })}
      />
    </div>
  )
}

interface NameOverFactProps {
  /** A method or the kind of a document. */
  readonly mark?: ReactNode
  readonly name: string
  readonly fact: string
}

export function NameOverFact({ mark, name, fact }: NameOverFactProps) {
  return (
    <span className={joinClassNames('share-name', mark !== undefined && 'has-mark')}>
      {mark}
      <RowName truncated>{name}</RowName>
      <RowFact truncated>{fact}</RowFact>
    </span>
  )
}

interface ShareTimeProps {
  readonly time: Time
  /** Above it. */
  readonly children?: ReactNode
}

export function ShareTime({ time, children }: ShareTimeProps) {
  useAppLanguage()
  return (
    <span className="share-time">
      {children}
      {formatMonthDayTime(time)}
    </span>
  )
}
