/** Puts values into the numbered places of a message: `fill('v{0} 버전', 2)`. */
export function fill(message: string, ...values: readonly (string | number)[]): string {
  return message.replace(/\{(\d+)\}/g, (place, index) => String(values[Number(index)] ?? place))
}
