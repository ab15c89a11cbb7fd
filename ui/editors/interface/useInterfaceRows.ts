import { useMemo, useRef } from 'react'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import {
  createInterfaceHeader,
  createMappingRow,
  type InterfaceSpecContent,
} from '../../model/interface/content.ts'
import {
  type ListRow,
  subtreeRange,
  withFirstChild,
  withoutSubtree,
  withSibling,
} from '../../model/interface/rowLists.ts'
import { patchRow } from '../../model/rowTree.ts'
import type { Change } from '../editing.ts'
import { ROW_CONTROLS } from '../fieldTable/rowControls.ts'
import { useTableKeys } from '../fieldTable/tableKeys.ts'
import type { RowsEditing } from './interfaceEditing.ts'

const LISTS = {
  requestHeaders: { create: () => createInterfaceHeader('request-header'), firstColumn: 'name' },
  requestMappings: { create: () => createMappingRow('request'), firstColumn: 'source' },
  responseMappings: { create: () => createMappingRow('response'), firstColumn: 'source' },
} as const

type RowList = keyof typeof LISTS

export interface PendingInterfaceDeletion {
  readonly list: RowList
  readonly id: string
  readonly carryOut: (content: InterfaceSpecContent) => void
}

/** Adding, changing and deleting in one list of the content; the focus follows. */
export function useInterfaceRows<List extends RowList>(
  list: List,
  change: Change<InterfaceSpecContent>,
  askToDelete: (deletion: PendingInterfaceDeletion) => void,
): RowsEditing<InterfaceSpecContent[List][number]> {
  const { frame, focusCell } = useTableKeys()
  const { ref } = useRovingFocus({ items: ROW_CONTROLS })
  const addButton = useRef<HTMLButtonElement>(null)
  return useMemo(() => {
    const { create, firstColumn } = LISTS[list]
    const changeRows: Change<readonly ListRow[]> = (update) =>
      change((content) => ({ ...content, [list]: update(content[list]) }))

    function add(place: (rows: readonly ListRow[], row: ListRow) => ListRow[], column?: string) {
      const row = create()
      changeRows((rows) => place(rows, row))
      focusCell(row.id, column ?? firstColumn)
    }

    function remove(rows: readonly ListRow[], id: string) {
      const next = rows[subtreeRange(rows, id).end]
      changeRows((current) => withoutSubtree(current, id))
      if (next) focusCell(next.id, firstColumn)
      else addButton.current?.focus()
    }

    return {
      frame: {
        ref,
        ...frame((id, column) => add((rows, row) => withSibling(rows, id, row), column)),
      },
      addButton,
      append: () => add((rows, row) => [...rows, row]),
      addChild: (id) => add((rows, row) => withFirstChild(rows, id, row)),
      edit: (id, changes) => changeRows((rows) => patchRow(rows, id, changes)),
      askToRemove: (id) =>
        askToDelete({ list, id, carryOut: (content) => remove(content[list], id) }),
    }
  }, [list, change, askToDelete, ref, frame, focusCell])
}
