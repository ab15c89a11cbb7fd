import { joinEnumValues, splitEnumValues } from '../../contract/api/enumValues.ts'

export function normalizeEnumText(text: string | null | undefined): string {
  return joinEnumValues(splitEnumValues(text))
}

/** What previews and examples show for a row. */
export function sampleValueOf(example: string, defaultValue: string, enumText: string): string {
  return example.trim() || defaultValue.trim() || (splitEnumValues(enumText)[0] ?? '')
}
