import type { ReactNode } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { Table, type TableColumn } from '../../core/components/Table.tsx'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import './ShareTable.css'

interface ShareTableProps {
  readonly label: string
  readonly columns: readonly TableColumn[]
  readonly className?: string
  readonly children: ReactNode
}

/** A table of `ShareRow`s; however long, it is one stop for the Tab key. */
export function ShareTable({ className, ...table }: ShareTableProps) {
  const rows = useRovingFocus({ items: '.share-row-button' })
  return (
    <div {...rows}>
      <Table {...table} className={joinClassNames('share-table', className)} />
    </div>
  )
}

interface ShareRowProps {
  /** The first cell. */
  readonly name: ReactNode
  /** The accessible name of the row's action, where the first cell does not say it. */
  readonly label?: string
  readonly isCurrent?: boolean
  readonly onPress?: () => void
  /** The other cells. */
  readonly children: ReactNode
}

export function ShareRow({ name, label, isCurrent, onPress, children }: ShareRowProps) {
  return (
    // The whole row takes a press; the keys reach it through the button, whose click rises to here.
    <tr
      className={joinClassNames('is-two-line', onPress && 'is-action', isCurrent && 'is-current')}
      onClick={onPress}
    >
      <td>
        {onPress ? (
          <button
            type="button"
            className="share-row-button"
            aria-label={label}
            aria-current={isCurrent || undefined}
          >
            {name}
          </button>
        ) : (
          name
        )}
      </td>
      {children}
    </tr>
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
      <span className="app-row-name ui-truncate" title={name}>
        {name}
      </span>
      <span className="app-row-fact ui-truncate" title={fact}>
        {fact}
      </span>
    </span>
  )
}
