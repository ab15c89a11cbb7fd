export type PlaceholderValues = Readonly<Record<string, string | number>>

/** The text of a Korean source text in the current language, its placeholders filled. */
export function translate(text: string, values: PlaceholderValues = {}): string {
  return text.replace(/\{(\w+)\}/g, (written, name: string) => String(values[name] ?? written))
}

/** The Korean source of a text that `translate` gave. */
export function toSourceText(text: string): string {
  return text
}
