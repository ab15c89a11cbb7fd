import { keepList } from '../keepList.ts'
import { makeRowId } from '../rowId.ts'
import type { ParameterEditRow } from '../rows.ts'

/** One leading slash and no double ones; a trailing slash stays. */
export function normalizeEndpointPath(path: string): string {
  return `/${path}`.replace(/\/{2,}/g, '/')
}

/** The names between braces in their order, blank and repeated ones included. */
export function pathParamNames(path: string): string[] {
  return Array.from(path.matchAll(PLACEHOLDER), ([, name = '']) => name.trim())
}

/** The path with each placeholder replaced by what `textOf` gives for its name. */
export function replacePathParams(path: string, textOf: (name: string) => string): string {
  return path.replace(PLACEHOLDER, (_, name: string) => textOf(name.trim()))
}

export function appendPathParam(path: string, name = ''): string {
  return `${path}${path.endsWith('/') ? '' : '/'}${pathPlaceholder(name)}`
}

/** Puts a placeholder after an existing one, or at the end when that isn't in the path. */
export function insertPathParamAfter(path: string, existingName: string, name = ''): string {
  const existing = pathPlaceholder(existingName)
  if (!path.includes(existing)) return appendPathParam(path, name)
  return normalizeEndpointPath(path.replace(existing, () => `${existing}/${pathPlaceholder(name)}`))
}

export function removePathParam(path: string, name: string): string {
  const placeholder = pathPlaceholder(name)
  if (!path.includes(placeholder)) return path
  const segment = `/${placeholder}`
  return normalizeEndpointPath(path.replace(path.includes(segment) ? segment : placeholder, ''))
}

/** Renames the first placeholder of that name. */
export function renamePathParam(path: string, oldName: string, newName: string): string {
  return path.replace(pathPlaceholder(oldName), () => pathPlaceholder(newName))
}

/** One row for each placeholder, in the order of the path; rows keep what the author wrote. */
export function syncPathParamRows(
  path: string,
  rows: readonly ParameterEditRow[],
): readonly ParameterEditRow[] {
  const freeRows = [...rows]
  const pathRows = pathParamNames(path).map((key) => {
    const sameKey = freeRows.findIndex((row) => row.key.trim() === key)
    const [row = newPathParamRow(key)] = freeRows.splice(Math.max(sameKey, 0), 1)
    return row.key === key ? row : { ...row, key }
  })
  return keepList(rows, pathRows)
}

const PLACEHOLDER = /\{([^{}]*)\}/g

export function pathPlaceholder(name: string): string {
  return `{${name.trim()}}`
}

function newPathParamRow(key: string): ParameterEditRow {
  return {
    id: makeRowId('path'),
    key,
    type: 'STRING',
    required: false,
    value: '',
    defaultValue: '',
    enumValues: '',
    description: '',
  }
}
