import { LIST_ROW } from '../../../../contract/api/jsonExample.ts'
import { parseExactJson } from '../../../../contract/json/exactJson.ts'
import { readJsonNumber } from '../../../../contract/json/exactNumber.ts'
import { fieldRowsToJson, isJsonSample, jsonToFieldRows } from '../../../model/bodyFields.ts'
import { onlyTopRow } from '../../../model/listRow.ts'
import type { FieldEditRow } from '../../../model/rows.ts'

/** A sample tells names, types and examples: the rest stays with the field to which the same names lead. */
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
  return placesOf(rows).map(([row, place]) => {
    const old = formerAt.get(place)
    if (!old) return row
    const { type, example } = row
    const shown = shownAt.get(place)
    if (shown?.type === type && shown.example === example) return old
    const { id, required, desc } = old
    return type === old.type ? { ...old, example } : { ...row, id, required, desc }
  })
}

/** What the table's own example says of its rows. */
function rowsOfExample(rows: readonly FieldEditRow[]): readonly FieldEditRow[] {
  const { hasField, pretty } = fieldRowsToJson(rows)
  const example = hasField ? parseExactJson(pretty, readJsonNumber) : null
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
