import { type ReactNode, useDeferredValue } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { Table } from '../../core/components/Table.tsx'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import './ShareTable.css'

interface ShareTableProps {
  readonly label: string
  readonly heads: readonly string[]
  /** Chooses the widths of the columns. */
  readonly of: 'deliveries' | 'links'
  readonly children: readonly ReactNode[]
}

/** More than a window shows; further rows follow without holding up a key in the search. */
const ROWS_AT_ONCE = 30

/** A table of `ShareRow`s; however long, it is one stop for the Tab key. */
export function ShareTable({ label, heads, of, children }: ShareTableProps) {
  const rows = useRovingFocus({ items: '.share-row-button' })
  const drawnCount = Math.max(useDeferredValue(children.length, 0), ROWS_AT_ONCE)
  return (
    <div {...rows}>
      <Table
        label={label}
        columns={heads.map((title) => ({ key: title, title }))}
        className={`share-table share-${of}`}
      >
        {children.slice(0, drawnCount)}
      </Table>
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
      className={joinClassNames(onPress && 'is-action', isCurrent && 'is-current')}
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
