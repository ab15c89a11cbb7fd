/** A function gives a value that is a text of ours: a message that is kept asks it anew in each language. */
export type PlaceholderValues = Readonly<Record<string, string | number | (() => string)>>

/** Other braces stay: texts also hold JSON samples and path templates. */
export function fillPlaceholders(text: string, values: PlaceholderValues): string {
  return text.replace(/\{(\w+)\}/g, (written, name: string) => {
    if (!Object.hasOwn(values, name)) return written
    const value = values[name]
    return typeof value === 'function' ? value() : String(value)
  })
}
