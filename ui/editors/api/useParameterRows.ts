import { useMemo } from 'react'
import { createParameterRow } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { isParameterType } from '../../model/records.ts'
import {
  appendPathRow,
  insertPathRowAfter,
  removePathRow,
  renamePathRow,
} from '../../model/request/pathEdits.ts'
import { makeRowId } from '../../model/rowId.ts'
import type { ParameterEditRow } from '../../model/rows.ts'
import { insertRowAfter, moveRow, patchRow } from '../../model/rowTree.ts'
import type { Change } from '../editing.ts'
import type { FieldRowActions } from '../fieldTable/EditableFieldRow.tsx'
import type { FieldValues } from '../fieldTable/fieldValues.ts'
import { useTableKeys } from '../fieldTable/tableKeys.ts'

export type ParameterKind = 'path' | 'query'

/** The edits of a parameter table. Adding after no row adds at the end. */
export function useParameterRows(kind: ParameterKind, change: Change<DocumentForm>) {
  const keys = useTableKeys()
  const { focusCell } = keys
  const actions = useMemo((): FieldRowActions => {
    const { member, insert, append, rename, remove } = LISTS[kind]
    const edit = (patchOf: (form: DocumentForm) => Partial<DocumentForm>) =>
      change((form) => ({ ...form, ...patchOf(form) }))
    return {
      edit: (id, { name, ...values }) =>
        edit((form) =>
          name === undefined
            ? { [member]: patchRow(form[member], id, toParameterPatch(values)) }
            : rename(form, id, name),
        ),
      addAfter(id, column) {
        const row = createParameterRow(kind)
        edit((form) => insert(form, id, row))
        focusCell(row.id, column)
      },
      duplicate(id) {
        const copyId = makeRowId(kind)
        edit((form) => {
          const original = form[member].find((row) => row.id === id)
          return original ? append(form, { ...original, id: copyId }) : {}
        })
      },
      remove: (id) => edit((form) => remove(form, id)),
      move: ({ movingId, targetId, side }) =>
        edit((form) => ({ [member]: moveRow(form[member], movingId, targetId, side) })),
    }
  }, [kind, change, focusCell])
  return { keys, actions }
}

type ListEdit<Details extends unknown[]> = (
  form: DocumentForm,
  ...details: Details
) => Partial<DocumentForm>

/** What the two lists do differently: the path follows its rows. */
interface ParameterList {
  readonly member: 'pathParams' | 'queryParams'
  readonly insert: ListEdit<[afterId: string, row: ParameterEditRow]>
  readonly append: ListEdit<[row: ParameterEditRow]>
  readonly rename: ListEdit<[id: string, key: string]>
  readonly remove: ListEdit<[id: string]>
}

const LISTS: Readonly<Record<ParameterKind, ParameterList>> = {
  path: {
    member: 'pathParams',
    insert: insertPathRowAfter,
    append: appendPathRow,
    rename: renamePathRow,
    remove: removePathRow,
  },
  query: {
    member: 'queryParams',
    insert: (form, id, row) => ({ queryParams: insertRowAfter(form.queryParams, id, row) }),
    append: (form, row) => ({ queryParams: [...form.queryParams, row] }),
    rename: (form, id, key) => ({ queryParams: patchRow(form.queryParams, id, { key }) }),
    remove: (form, id) => ({ queryParams: form.queryParams.filter((row) => row.id !== id) }),
  },
}

function toParameterPatch({
  desc,
  example,
  type,
  ...sameNamed
}: Partial<Omit<FieldValues, 'name'>>): Partial<ParameterEditRow> {
  return {
    ...sameNamed,
    ...(desc !== undefined && { description: desc }),
    ...(example !== undefined && { value: example }),
    ...(isParameterType(type) && { type }),
  }
}
