import { makeRowId } from '../../model/rowId.ts'
import type { HeaderEditRow } from '../../model/rows.ts'
import { insertRowAfter, moveRow, patchRow } from '../../model/rowTree.ts'
import type { Change } from '../editing.ts'
import type { RowMove } from './rowDrag.ts'
import { type TableKeys, useTableKeys } from './tableKeys.ts'

export interface HeaderRowsEditing {
  readonly keys: TableKeys
  /** At the end, unless a row is named. The new row gets the focus. */
  readonly add: (afterId?: string, column?: string) => void
  readonly edit: (id: string, patch: Partial<HeaderEditRow>) => void
  readonly duplicate: (row: HeaderEditRow) => void
  readonly remove: (id: string) => void
  readonly move: (move: RowMove) => void
}

/** The edits of an `EditableHeaderTable`. Its host holds them, because the button that adds is the host's. */
export function useHeaderRows(
  change: Change<readonly HeaderEditRow[]>,
  idPrefix: 'header' | 'category-header',
): HeaderRowsEditing {
  const keys = useTableKeys()
  return {
    keys,
    add(afterId = '', column = 'key') {
      const row = { id: makeRowId(idPrefix), key: '', value: '', description: '' }
      change((rows) => insertRowAfter(rows, afterId, row))
      keys.focusCell(row.id, column)
    },
    edit: (id, patch) => change((rows) => patchRow(rows, id, patch)),
    duplicate(row) {
      const copy = { ...row, id: makeRowId(idPrefix) }
      change((rows) => [...rows, copy])
    },
    remove: (id) => change((rows) => rows.filter((row) => row.id !== id)),
    move: ({ movingId, targetId, side }) =>
      change((rows) => moveRow(rows, movingId, targetId, side)),
  }
}
