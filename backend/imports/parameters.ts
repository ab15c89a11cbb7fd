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

export function pathNames(path: string): string[] {
  return [...new Set([...path.matchAll(/\{([^{}]+)\}/g)].map((match) => (match[1] ?? '').trim()))]
}
