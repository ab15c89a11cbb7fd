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

/**
 * One row for each placeholder, in the order of the path; rows keep what the author wrote. Names count
 * first, also those of `fallenRows`, which left the path earlier: half of a retyped brace is no deletion.
 * What is left of `rows` then goes to the other placeholders, which is how one is renamed.
 */
export function syncPathParamRows(
  path: string,
  rows: readonly ParameterEditRow[],
  fallenRows: readonly ParameterEditRow[] = [],
): readonly ParameterEditRow[] {
  const names = pathParamNames(path)
  const [freeRows, freeFallenRows] = [[...rows], [...fallenRows]]
  const named = names.map((name) => takeNamed(freeRows, name) ?? takeNamed(freeFallenRows, name))
  const pathRows = names.map((key, index) => {
    const row = named[index] ?? freeRows.shift() ?? newPathParamRow(key)
    return row.key === key ? row : { ...row, key }
  })
  return keepList(rows, pathRows)
}

function takeNamed(rows: ParameterEditRow[], name: string): ParameterEditRow | undefined {
  const index = rows.findIndex((row) => row.key.trim() === name)
  return index < 0 ? undefined : rows.splice(index, 1)[0]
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
