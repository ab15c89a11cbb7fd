/** The allowed values of a comma-separated text, each once, in the order written. */
export function splitEnumValues(text: string | null | undefined): string[] {
  const values = (text ?? '').split(',').map((value) => value.trim())
  return [...new Set(values)].filter((value) => value !== '')
}

export function normalizeEnumText(text: string | null | undefined): string {
  return splitEnumValues(text).join(', ')
}

/** What previews and examples show for a row. */
export function sampleValueOf(example: string, defaultValue: string, enumText: string): string {
  return example.trim() || defaultValue.trim() || (splitEnumValues(enumText)[0] ?? '')
}
