import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { type BodyTarget, changeBody, fieldIdPrefixOf } from '../../model/formBodies.ts'
import { isWrittenIn } from '../../model/isWrittenIn.ts'
import { listRowOf } from '../../model/listRow.ts'
import { createFieldRow } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { isContainerFieldType } from '../../model/records.ts'
import type { FieldEditRow } from '../../model/rows.ts'
import {
  descendantsOf,
  insertFieldRow,
  moveFieldSubtree,
  patchRow,
  removeFieldRow,
} from '../../model/rowTree.ts'
import type { XmlNode } from '../../model/xml/xmlNode.ts'
import type { Change } from '../editing.ts'
import type { FieldRowActions } from '../fieldTable/EditableFieldRow.tsx'
import { type TableKeys, useTableKeys } from '../fieldTable/tableKeys.ts'

/** The edits of one body. Its section holds them, because buttons above and below the table add rows. */
export interface BodyEditing {
  readonly fields: readonly FieldEditRow[]
  readonly selectedId: string | undefined
  readonly keys: TableKeys
  readonly actions: FieldRowActions
  /** After the selected row. */
  readonly addField: () => void
  /** At the end of the body, on its first level. */
  readonly addLastField: () => void
  readonly changeXml: Change<readonly XmlNode[]>
}

/** `target` must keep its identity. */
export function useBodyEditing(
  target: BodyTarget,
  fields: readonly FieldEditRow[],
  change: Change<DocumentForm>,
): BodyEditing {
  const keys = useTableKeys()
  const { focusCell } = keys
  const [chosenId, select] = useState('')
  const selectedId = (fields.find(({ id }) => id === chosenId) ?? fields[0])?.id

  const remove = useRemoval()
  const latestFields = useRef(fields)
  useLayoutEffect(() => {
    latestFields.current = fields
  })

  const edits = useMemo(() => {
    const changeFields: Change<readonly FieldEditRow[]> = (update) =>
      change((form) => changeBody(form, target, (body) => ({ fields: update(body.fields) })))
    const changeXml: Change<readonly XmlNode[]> = (update) =>
      change((form) => changeBody(form, target, (body) => ({ xmlNodes: update(body.xmlNodes) })))

    const actions: FieldRowActions = {
      select,
      edit(id, patch) {
        const becomesContainer = patch.type && isContainerFieldType(patch.type)
        changeFields((rows) =>
          patchRow(rows, id, becomesContainer ? { ...patch, example: '' } : patch),
        )
      },
      addAfter(id, column) {
        const row = createFieldRow(fieldIdPrefixOf(target))
        changeFields((rows) => insertFieldRow(rows, id, row))
        select(row.id)
        focusCell(row.id, column)
      },
      remove: (id) =>
        remove(nameIfFilledBelow(latestFields.current, id), () =>
          changeFields((rows) => removeFieldRow(rows, id)),
        ),
      ...(target.type !== 'errorResponse' && {
        move: ({ movingId, targetId, side }) =>
          changeFields((rows) => moveFieldSubtree(rows, movingId, targetId, side)),
      }),
    }
    return { actions, changeXml }
  }, [target, change, focusCell, remove])

  const addField = () => edits.actions.addAfter(selectedId ?? '', 'name')
  const addLastField = () => edits.actions.addAfter(listRowOf(fields)?.id ?? '', 'name')
  return { ...edits, fields, selectedId, keys, addField, addLastField }
}

function nameIfFilledBelow(rows: readonly FieldEditRow[], id: string): string | null {
  const added = createFieldRow('body')
  const isFilled = descendantsOf(rows, id).some((row) => isWrittenIn(row, added))
  return isFilled ? rows.find((row) => row.id === id)?.name.trim() || '-' : null
}
