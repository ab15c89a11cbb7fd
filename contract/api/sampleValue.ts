import { splitEnumValues } from './enumValues.ts'
import type { ParameterRowBody } from './rows.ts'

/** What examples show for a row: empty when nobody wrote a value. */
export function sampleValueOf({
  exampleValue,
  defaultValue,
  enumValues,
}: Pick<ParameterRowBody, 'exampleValue' | 'defaultValue' | 'enumValues'>): string {
  return exampleValue.trim() || defaultValue.trim() || (splitEnumValues(enumValues)[0] ?? '')
}
