/**
 * The allowed values in the text of a row, each once, in the order written. Commas stand between them; a value
 * with a comma of its own stands in quotation marks: `name, "score,desc"`.
 */
export function splitEnumValues(text: string | null | undefined): string[] {
  // Most rows have none, and thousands are asked at once.
  if (!text) return []
  const values = Array.from(text.matchAll(VALUE), ([, quoted, plain = '']) =>
    // Quotation marks around anything else belong to the value.
    quoted?.includes(',')
      ? quoted.replaceAll('""', '"')
      : (quoted === undefined ? plain : `"${quoted}"`).trim(),
  )
  return [...new Set(values)].filter((value) => value !== '')
}

export function joinEnumValues(values: readonly string[]): string {
  return values
    .map((value) => (value.includes(',') ? `"${value.replaceAll('"', '""')}"` : value))
    .join(', ')
}

const VALUE = /\s*(?:"([^"]*(?:""[^"]*)*)"\s*(?=,|$)|([^,]*))(?:,|$)/gy
