import type { ParameterRowBody } from '../../contract/api/rows.ts'

export type Parameter = Omit<ParameterRowBody, 'sortOrder'>

export const EMPTY_PARAMETER: Parameter = {
  keyName: '',
  dataType: 'STRING',
  required: true,
  exampleValue: '',
  defaultValue: '',
  enumValues: '',
  description: '',
}

/** A path as the editor writes it: it begins with one slash and has no double ones. */
export function tidyPath(path: string): string {
  return `/${path.trim()}`.replace(/\/{2,}/g, '/')
}

/** One for each place, also where a path repeats a name: so many rows the editor has. */
export function pathNames(path: string): string[] {
  return Array.from(path.matchAll(/\{([^{}]*)\}/g), ([, name = '']) => name.trim())
}
