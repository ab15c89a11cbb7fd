import { translate } from '../../core/language/translate.ts'
import { DEFAULT_RULE, type InterfaceField, type InterfaceMappingRow } from './content.ts'

export type MappingSide = 'source' | 'target'

export function isContainerInterfaceField({ type }: Pick<InterfaceField, 'type'>): boolean {
  return type === 'OBJECT' || type === 'ARRAY'
}

/** Whether a rule says more than that the value is passed on as it is. */
export function convertsValue(rule: string): boolean {
  return !['', DEFAULT_RULE].includes(rule.trim())
}

/** Outline numbers such as "2-1", one for each row. */
export function mappingRowNumbers(rows: readonly Pick<InterfaceMappingRow, 'depth'>[]): string[] {
  const counters: number[] = []
  return rows.map(({ depth }) => {
    counters.length = Math.min(counters.length, depth + 1)
    while (counters.length <= depth) counters.push(0)
    counters[depth] = (counters[depth] ?? 0) + 1
    return counters.join('-')
  })
}

/** The dotted path to each row's field, lists marked with "[]", unnamed fields by their numbers. */
export function mappingFieldPaths(
  rows: readonly InterfaceMappingRow[],
  side: MappingSide,
): string[] {
  const numbers = mappingRowNumbers(rows)
  const prefixAtDepth: string[] = []
  return rows.map(({ depth, [side]: field }, index) => {
    const name = field.name.trim() || translate('{0}번 필드', { 0: numbers[index] ?? '' })
    const path = `${prefixAtDepth[depth] ?? ''}${name}`
    prefixAtDepth[depth + 1] = `${path}${field.type === 'ARRAY' ? '[]' : ''}.`
    return path
  })
}
