import { keepList } from '../keepList.ts'
import { createParameterRow } from '../newRows.ts'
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

// These three find a placeholder by its position among the others: two may have the same name.

export function insertPathParamAfter(path: string, index: number): string {
  const [before, placeholder, after] = cutAtPathParam(path, index)
  return normalizeEndpointPath(`${before}${placeholder}/${pathPlaceholder('')}${after}`)
}

export function removePathParam(path: string, index: number): string {
  const [before, , after] = cutAtPathParam(path, index)
  return normalizeEndpointPath(`${before.replace(/\/$/, '')}${after}`)
}

export function renamePathParam(path: string, index: number, name: string): string {
  const [before, , after] = cutAtPathParam(path, index)
  return `${before}${pathPlaceholder(name)}${after}`
}

function cutAtPathParam(path: string, index: number): readonly [string, string, string] {
  const found = Array.from(path.matchAll(PLACEHOLDER))[index]
  if (!found) return [path, '', '']
  return [path.slice(0, found.index), found[0], path.slice(found.index + found[0].length)]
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
    const row = named[index] ?? freeRows.shift() ?? createParameterRow('path', key)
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
