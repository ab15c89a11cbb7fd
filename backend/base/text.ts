/** Puts values into the numbered places of a message: `fill('v{0} 버전', 2)`. */
export function fill(message: string, ...values: readonly (string | number)[]): string {
  return message.replace(/\{(\d+)\}/g, (place, index) => String(values[Number(index)] ?? place))
}

/** The beginning of a text, never with half of a character at its end. */
export function cut(text: string, longest: number): string {
  return text.length > longest ? text.slice(0, longest).replace(/[\uD800-\uDBFF]$/, '') : text
}
