import { LIST_ROW } from '../../../../contract/api/jsonExample.ts'
import { parseExactJson } from '../../../../contract/json/exactJson.ts'
import { fieldRowsToJson, isJsonSample, jsonToFieldRows } from '../../../model/bodyFields.ts'
import { onlyTopRow } from '../../../model/listRow.ts'
import { isContainerFieldType } from '../../../model/records.ts'
import type { FieldEditRow } from '../../../model/rows.ts'
import { descendantsOf } from '../../../model/rowTree.ts'

/**
 * A sample tells names, types and examples: the rest stays with the field to which the same names
 * lead. Null tells no type, and what is empty tells nothing of the fields below.
 */
export function keepUnsaid(
  rows: readonly FieldEditRow[],
  former: readonly FieldEditRow[],
): FieldEditRow[] {
  const list = rows[0]?.name === LIST_ROW ? onlyTopRow(former) : undefined
  const named = former.map((row) => {
    const name = row.name.trim()
    // So a list is called in older documents.
    return { ...row, name: row === list && name === 'items' ? LIST_ROW : name }
  })
  const formerAt = byPlace(named)
  const shownAt = byPlace(rowsOfExample(named))
  return placesOf(rows).flatMap(([row, place], index) => {
    const old = formerAt.get(place)
    if (!old) return row
    const hasRowsBelow = (rows[index + 1]?.depth ?? 0) > row.depth
    const below = hasRowsBelow || !isEmpty(row) ? [] : descendantsOf(named, old.id)
    if (below.length > 0) return [old, ...below]
    const { example } = row
    const type = example === 'null' ? old.type : row.type
    const shown = shownAt.get(place)
    if (shown?.type === type && shown.example === example) return old
    const { id, required, desc } = old
    return type === old.type ? { ...old, example } : { ...row, id, required, desc }
  })
}

/** Of a list the first item counts. */
function isEmpty({ type, example }: FieldEditRow): boolean {
  return example === 'null' || (isContainerFieldType(type) && /^(?:$|\[+(?:null|\]))/.test(example))
}

/** What the table's own example says of its rows. */
function rowsOfExample(rows: readonly FieldEditRow[]): readonly FieldEditRow[] {
  const { hasField, pretty } = fieldRowsToJson(rows)
  const example = hasField ? parseExactJson(pretty) : null
  return isJsonSample(example) ? jsonToFieldRows(example, 'body') : []
}

/** Of equal places the last one counts, as in the example. */
function byPlace(rows: readonly FieldEditRow[]): ReadonlyMap<string, FieldEditRow> {
  return new Map(placesOf(rows).map(([row, place]) => [place, row]))
}

/** Each row with the names that lead to it. */
function placesOf(rows: readonly FieldEditRow[]): [row: FieldEditRow, place: string][] {
  const names: string[] = []
  return rows.map((row) => {
    names.length = row.depth
    names[row.depth] = row.name
    return [row, JSON.stringify(names)]
  })
}
