export type PlaceholderValues = Readonly<Record<string, string | number>>

/** Other braces stay: texts also hold JSON samples and path templates. */
export function fillPlaceholders(text: string, values: PlaceholderValues): string {
  return text.replace(/\{(\w+)\}/g, (written, name: string) =>
    Object.hasOwn(values, name) ? String(values[name]) : written,
  )
}
