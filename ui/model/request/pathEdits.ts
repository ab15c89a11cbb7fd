// A path and its parameter rows mirror each other, so every edit gives both.
import type { DocumentForm } from '../payload.ts'
import type { ParameterEditRow } from '../rows.ts'
import {
  appendPathParam,
  insertPathParamAfter,
  removePathParam,
  renamePathParam,
  syncPathParamRows,
} from './pathTemplate.ts'
import { trimBaseUrl } from './requestUrl.ts'

export type EditedPath = Pick<DocumentForm, 'endpointTemplate' | 'pathParams'>

/**
 * The rows for a path as it was typed. `fallenRows` have left the path earlier and come back with
 * their name; the answer holds those that are out of it now.
 */
export function typePath(
  { pathParams: rows }: EditedPath,
  endpointTemplate: string,
  fallenRows: readonly ParameterEditRow[],
): { readonly path: EditedPath; readonly fallenRows: readonly ParameterEditRow[] } {
  const pathParams = syncPathParamRows(endpointTemplate, rows, fallenRows)
  const keptIds = new Set(pathParams.map(({ id }) => id))
  return {
    path: { endpointTemplate, pathParams },
    // A blank one would only push a documented row aside that is renamed past its name.
    fallenRows: [...rows, ...fallenRows].filter((row) => !keptIds.has(row.id) && isDocumented(row)),
  }
}

/** Of a whole address that somebody typed or pasted, what follows the base URL, else what follows its host. */
export function pathBehind(baseUrl: string | null, text: string): string {
  const address = text.trim()
  if (!SCHEME.test(address)) return text
  const place = address.replace(SCHEME, '')
  const base = trimBaseUrl(baseUrl).replace(SCHEME, '')
  if (base && `${place}/`.startsWith(`${base}/`)) return place.slice(base.length)
  // It may still become the base URL.
  const start = base.startsWith(place) ? -1 : place.indexOf('/')
  return start < 0 ? text : place.slice(start)
}

const SCHEME = /^https?:\/\//i

export function appendPathRow(path: EditedPath, row: ParameterEditRow): EditedPath {
  return inStep(appendPathParam(path.endpointTemplate, row.key), [...inPathOrder(path), row])
}

export function insertPathRowAfter(
  path: EditedPath,
  id: string,
  row: ParameterEditRow,
): EditedPath {
  const [rows, index] = placeOf(path, id)
  if (index < 0) return appendPathRow(path, row)
  const template = insertPathParamAfter(path.endpointTemplate, index)
  return inStep(template, rows.toSpliced(index + 1, 0, row))
}

export function removePathRow(path: EditedPath, id: string): EditedPath {
  const [rows, index] = placeOf(path, id)
  if (index < 0) return path
  return inStep(removePathParam(path.endpointTemplate, index), rows.toSpliced(index, 1))
}

export function renamePathRow(path: EditedPath, id: string, typedKey: string): EditedPath {
  const [rows, index] = placeOf(path, id)
  const row = rows[index]
  if (!row) return path
  // A brace would end the placeholder, and the row with it.
  const key = typedKey.replace(/[{}]/g, '')
  return {
    endpointTemplate: renamePathParam(path.endpointTemplate, index, key),
    pathParams: rows.with(index, { ...row, key }),
  }
}

function placeOf(path: EditedPath, id: string): readonly [readonly ParameterEditRow[], number] {
  const rows = inPathOrder(path)
  return [rows, rows.findIndex((row) => row.id === id)]
}

/** Dragging changes the order of the rows alone. */
function inPathOrder({ endpointTemplate, pathParams }: EditedPath): readonly ParameterEditRow[] {
  return syncPathParamRows(endpointTemplate, pathParams)
}

function inStep(endpointTemplate: string, rows: readonly ParameterEditRow[]): EditedPath {
  return { endpointTemplate, pathParams: syncPathParamRows(endpointTemplate, rows) }
}

function isDocumented(row: ParameterEditRow): boolean {
  const texts = [row.description, row.value, row.defaultValue, row.enumValues]
  return row.required || row.type !== 'STRING' || texts.some(Boolean)
}
