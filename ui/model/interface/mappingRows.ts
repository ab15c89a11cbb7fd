import { translate } from '../../core/language/translate.ts'
import { DEFAULT_RULE, type InterfaceField, type InterfaceMappingRow } from './content.ts'

export type MappingSide = 'source' | 'target'

export function isContainerInterfaceField({ type }: InterfaceField): boolean {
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

/** The dotted path to a row's field, lists marked with "[]", unnamed fields by their numbers. */
export function mappingFieldPath(
  rows: readonly InterfaceMappingRow[],
  index: number,
  side: MappingSide,
  numbers: readonly string[],
): string {
  const nameAt = (at: number, field?: InterfaceField) =>
    field?.name.trim() || translate('{0}번 필드', { 0: numbers[at] ?? '' })
  const names = [nameAt(index, rows[index]?.[side])]
  let parentDepth = (rows[index]?.depth ?? 0) - 1
  for (let at = index - 1; at >= 0 && parentDepth >= 0; at -= 1) {
    const row = rows[at]
    if (row?.depth !== parentDepth) continue
    const field = row[side]
    names.unshift(`${nameAt(at, field)}${field.type === 'ARRAY' ? '[]' : ''}`)
    parentDepth -= 1
  }
  return names.join('.')
}
