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

export function pathNames(path: string): string[] {
  return [...new Set([...path.matchAll(/\{([^{}]+)\}/g)].map((match) => (match[1] ?? '').trim()))]
}
